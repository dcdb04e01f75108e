using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Pages;

/// What is seen when an obstacle is hit, each kind on a cell of its own, again and again.
sealed class Hits() : LevelPage("plain", seed: 8)
{
    public override float SecondsToPicture => 1.1f;

    protected override Component Player() => new Hitter();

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
            foreach (var look in M3AnimationHelper.Looks)
                if (look.CellsHighlight is null && look.ForceExplosion is null)
                {
                    board.Views.Effects.RunAnimation(new(look.Id, board.Positions.GetCellCenterPosition(new Cell(at % 4 * 2, at / 4 * 2), 0)));
                    at++;
                }
        }
    }
}
