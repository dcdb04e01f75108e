namespace Cloudlift.Game.Library;

static class ReadingTables
{
    /// Hands out each record of a table. Whatever goes wrong with one leaves as an error that names it.
    public static void EachRecord(this Json document, string table, Action<Json> read)
    {
        var records = document[table];
        if (!records.IsAbsentOrNull && !records.IsArray)
            throw new LibraryException(table, "", "a list of records is expected");

        var index = 0;
        foreach (var record in records.Elements)
        {
            try
            {
                record.RequireObject();
                read(record);
            }
            catch (Exception failure)
            {
                throw new LibraryException(table, RecordName.Of(record, index), failure.Message, failure);
            }
            index++;
        }
    }
}
