using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Without a swap that lines up a figure, a bomb to tap is a move as well.
public sealed class BombMoveSearchSystem : MoveSearchSystem
{
    static readonly Match Bombs = Match.All<FieldItemComponent, ItemDoubleClickableComponent, ItemMovableComponent, PositionComponent, AccessibleComponent>()
        .None<ItemMovingComponent, HintBlockComponent>();

    Query bombs = null!, tutorialBombs = null!;

    protected override void Created()
    {
        base.Created();
        bombs = Find(Bombs);
        tutorialBombs = Find(Bombs.And<TutorialHintComponent>());
    }

    protected override void Search()
    {
        if ((IsTutorial ? tutorialBombs : bombs).First is { IsNull: false } bomb)
            Hint(bomb);
    }
}
