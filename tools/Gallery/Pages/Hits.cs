using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Gallery.Pages;

/// What is seen when an obstacle is hit, each kind on a cell of its own, again and again.
sealed class Hits : IGalleryPage
{
    [Inject] readonly Stage stage = null!;

    public float SecondsToPicture => 1.1f;

    public IEnumerable<SceneObject> Build()
    {
        stage.Random.Restart(8);
        return [.. BoardScene.Build(new LevelLoader("plain")), new SceneObject("Player", new LevelStart(), new Hitter())];
    }

    sealed class Hitter : Component, IUpdated
    {
        [Inject] readonly Board board = null!;
        float left = 1;

        public void Update()
        {
            left -= Time.Delta;
            if (left > 0)
                return;
            left = 1;
            var at = 0;
            foreach (var look in EffectLook.Table)
                if (look.CellsHighlight is null && look.ForceExplosion is null)
                {
                    board.Views.Effects.RunAnimation(new(look.Id, board.Positions.GetCellCenterPosition(new Cell(at % 4 * 2, at / 4 * 2), 0)));
                    at++;
                }
        }
    }
}
