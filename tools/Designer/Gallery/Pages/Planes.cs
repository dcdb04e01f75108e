/*
 * Launches three planes, each with another load, when the board has been calm for half a second,
 * and then starts counting again.
 */
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery.Pages;

/// Three planes with different bombs whenever the board has come to rest.
sealed class Planes() : LevelPage("plain", seed: 8)
{
    public override float SecondsToPicture => 1.2f;

    protected override Component Player() => new Launcher();

    sealed class Launcher : Component, IUpdated
    {
        [Inject] readonly Board board = null!;
        float calm;

        public void Update()
        {
            // Time adds up only while some entity has an IdleComponent; a single frame without one
            // sets it back to zero.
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
