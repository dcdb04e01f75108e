using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Gallery.Pages;

/// A bomb that goes off whenever the board has come to rest, or two that are swapped with each other.
/// `gallery --film DIR ComboRainbows` shows how it goes on.
abstract class BombPage(VisualTags bomb, VisualTags partner = VisualTags.None) : IGalleryPage
{
    [Inject] readonly Stage stage = null!;

    public virtual float SecondsToPicture => 0.95f;

    public IEnumerable<SceneObject> Build()
    {
        stage.Random.Restart(8);
        return [.. BoardScene.Build(new LevelLoader("plain")), new SceneObject("Player", new LevelStart(), new Fuse(bomb, partner))];
    }

    sealed class Fuse(VisualTags bomb, VisualTags partner) : Component, IUpdated
    {
        static readonly Cell At = new(2, 3);

        [Inject] readonly Board board = null!;
        float calm;

        public void Update()
        {
            calm = board.World.Query<IdleComponent>().IsEmpty ? 0 : calm + Time.Delta;
            if (calm < 0.5f)
                return;
            calm = 0;
            Put(bomb, At);
            if (partner == VisualTags.None)
                board.World.System<InputProcessSystem>().AddClick(At);
            else
            {
                Put(partner, At + Cell.Right);
                board.World.System<InputProcessSystem>().AddSwipe(At, Cell.Right);
            }
        }

        void Put(VisualTags tag, Cell cell)
        {
            foreach (var item in board.World.Query<FieldItemComponent, PositionComponent, IItemView>())
                if (board.World.Get<PositionComponent>(item).Position == cell)
                {
                    board.World.Get<IItemView>(item).ReturnToPool();
                    board.World.Destroy(item);
                }
            board.World.Add<AccessibleComponent>(board.Factory.CreateItem(tag, cell));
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
