namespace Cloudlift.Engine.Assets;

/// The file behind an address, as a reader gets it.
public readonly record struct AssetFile(Folder Folder, string Name, string Address)
{
    /// The name in square brackets at the end of an address: one picture of a sheet.
    public string? Part => Address.EndsWith(']') ? Address[(Address.LastIndexOf('[') + 1)..^1] : null;

    /// "board/Box" for the part "Box" of a sheet in the folder "board".
    public string Picture => Part is { } part ? Name[..(Name.LastIndexOf('/') + 1)] + part : Path.ChangeExtension(Name, null);

    public string FullPath => Folder.Resolve(Name);
    public byte[] Bytes() => Folder.Read(Name);
    public string Text() => Folder.ReadText(Name);
}
