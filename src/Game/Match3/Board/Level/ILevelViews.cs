namespace Cloudlift.Game.Match3;

/// Gets the pictures of a level ready before it is built.
public interface ILevelViews
{
    void Preload(LevelXml level);
}
