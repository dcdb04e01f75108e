using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Pages;

/// A bomb that goes off whenever the board has come to rest, or two that are swapped with each other.
/// `Designer page --film DIR ComboRainbows` shows how it goes on.
abstract class BombPage(VisualTags bomb, VisualTags partner = VisualTags.None, string level = "plain") : LevelPage(level, seed: 8)
{
    public override float SecondsToPicture => 0.95f;

    protected override Component Player() => new Fuse(bomb, partner);

    sealed class Fuse(VisualTags bomb, VisualTags partner) : Component, IUpdated
    {
        static readonly Cell At = new(2, 3);

        [Inject] readonly Board board = null!;
        M3TestAdapter adapter = null!;
        float calm;

        protected override void Created() => adapter = new(board);

        public void Update()
        {
            calm = board.World.Query<IdleComponent>().IsEmpty ? 0 : calm + Time.Delta;
            if (calm < 0.5f)
                return;
            calm = 0;
            adapter.PutItem(bomb, At);
            if (partner == VisualTags.None)
                adapter.MakeDoubleClick(At);
            else
            {
                adapter.PutItem(partner, At + Cell.Right);
                adapter.MakeSwipe(At, Cell.Right);
            }
        }
    }
}

sealed class BombArea() : BombPage(VisualTags.Bomb) { public override float SecondsToPicture => 0.83f; }
sealed class BombRocket() : BombPage(VisualTags.RocketHorizontal);
sealed class BombPlane() : BombPage(VisualTags.Boomerang);
sealed class BombRainbow() : BombPage(VisualTags.Rainbow) { public override float SecondsToPicture => 1.6f; }

sealed class ComboBombs() : BombPage(VisualTags.Bomb, VisualTags.Bomb);
sealed class ComboRocketBomb() : BombPage(VisualTags.RocketVertical, VisualTags.Bomb);
sealed class ComboRockets() : BombPage(VisualTags.RocketVertical, VisualTags.RocketHorizontal);
sealed class ComboPlaneBomb() : BombPage(VisualTags.Boomerang, VisualTags.Bomb);
sealed class ComboPlanes() : BombPage(VisualTags.Boomerang, VisualTags.Boomerang);
sealed class ComboPlaneRocket() : BombPage(VisualTags.Boomerang, VisualTags.RocketHorizontal);
sealed class ComboRainbowBomb() : BombPage(VisualTags.Rainbow, VisualTags.RocketHorizontal) { public override float SecondsToPicture => 1.7f; }
sealed class ComboRainbows() : BombPage(VisualTags.Rainbow, VisualTags.Rainbow) { public override float SecondsToPicture => 2.25f; }
