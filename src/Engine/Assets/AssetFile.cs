namespace Cloudlift.Engine.Assets;

/// The file that an address names, as a reader gets it. Some readers find several things in one.
public readonly record struct AssetFile(Folder Folder, string Name)
{
    public string FullPath => Folder.Resolve(Name);
    public byte[] Bytes() => Folder.Read(Name);
    public string Text() => Folder.ReadText(Name);
}
