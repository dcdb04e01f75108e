using SQLitePCL;
using static SQLitePCL.raw;

// Makes the empty save database from its schema. The build of the game runs it:
//     SeedDatabase Schema.sql DataStorage.bytes.db
var (schema, target) = (args[0], args[1]);
var beside = target + ".new";

Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(target))!);
File.Delete(beside);
Batteries_V2.Init();
string? complaint = null;
if (sqlite3_open(beside, out var database) != SQLITE_OK || sqlite3_exec(database, $"begin; {File.ReadAllText(schema)}; commit", out complaint) != SQLITE_OK)
{
    Console.Error.WriteLine($"{schema}: error: {complaint ?? sqlite3_errmsg(database).utf8_to_string()}");
    return 1;
}
database.Dispose();
File.Move(beside, target, overwrite: true);
return 0;
