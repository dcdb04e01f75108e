using Microsoft.Data.Sqlite;

// Makes the empty save database from its schema. The build of the game runs it:
//     SeedDatabase Schema.sql DataStorage.bytes.db
var (schema, target) = (args[0], args[1]);
var beside = target + ".new";

Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(target))!);
File.Delete(beside);
using (var connection = new SqliteConnection($"Data Source={beside};Pooling=False"))
{
    connection.Open();
    using var command = connection.CreateCommand();
    command.CommandText = $"begin; {File.ReadAllText(schema)}; commit";
    command.ExecuteNonQuery();
}
File.Move(beside, target, overwrite: true);
