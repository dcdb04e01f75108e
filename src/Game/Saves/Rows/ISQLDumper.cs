namespace Cloudlift.Game.Saves.Rows;

/// A row that can be part of a save text.
public interface ISQLDumper
{
    /// The values in the order of the columns, as they stand between the brackets of an insert.
    string ToDump();
}
