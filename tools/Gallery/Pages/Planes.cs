using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Gallery.Pages;

/// Three planes with different bombs whenever the board has come to rest.
sealed class Planes : IGalleryPage
{
    [Inject] readonly Stage stage = null!;

    public float SecondsToPicture => 1.2f;

    public IEnumerable<SceneObject> Build()
    {
        stage.Random.Restart(8);
        return [.. BoardScene.Build(new LevelLoader("plain")), new SceneObject("Player", new LevelStart(), new Launcher())];
    }

    sealed class Launcher : Component, IUpdated
    {
        [Inject] readonly Board board = null!;
        float calm;

        public void Update()
        {
            calm = board.World.Query<IdleComponent>().IsEmpty ? 0 : calm + Time.Delta;
            if (calm < 0.5f)
                return;
            calm = 0;
            PlaneHelper.BolideIniter(board, new(1, 2), VisualTags.PointBomb, hasCarpet: false);
            PlaneHelper.BolideIniter(board, new(6, 2), VisualTags.Bomb, hasCarpet: false);
            PlaneHelper.BolideIniter(board, new(3, 6), VisualTags.RocketHorizontal, hasCarpet: false);
        }
    }
}
