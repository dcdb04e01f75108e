namespace Cloudlift.Game.Match3;

/// The loader, for what waits for the level.
public interface IFinite
{
    event Action? OnLoadFinish;
    LevelXml XmlLevel { get; }
}
