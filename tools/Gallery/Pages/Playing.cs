using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Gallery.Pages;

/// A board that plays by itself, to see how things move. `gallery --film DIR Playing` saves its first move.
sealed class Playing : IGalleryPage
{
    [Inject] readonly Stage stage = null!;

    public float SecondsToPicture => 0.6f;

    public IEnumerable<SceneObject> Build()
    {
        stage.Random.Restart(5);
        return [.. BoardScene.Build(new LevelLoader("plain")), new SceneObject("Player", new Player())];
    }

    sealed class Player : Component, IUpdated
    {
        [Inject] readonly Board board = null!;
        float calm;

        protected override void Created()
        {
            board.LifeTime.OnMainLoopStart += board.Camera.ShowFields;
            board.Camera.OnFirstShowFinished += () =>
            {
                var touch = board.World.System<TouchControlSystem>();
                (touch.InputEnabled, touch.FirstIdle) = (true, false);
                board.LifeTime.Play();
            };
        }

        public void Update()
        {
            calm = board.World.Query<IdleComponent>().IsEmpty ? 0 : calm + Time.Delta;
            if (calm < 0.4f)
                return;
            calm = 0;
            foreach (var tile in board.Matrix.Tiles)
                foreach (var step in new[] { Cell.Right, Cell.Up, Cell.Left, Cell.Down })
                    if (new Cell(tile.Pos2IntX, tile.Pos2IntY) is var cell && LinesUp(cell, step))
                    {
                        board.World.System<InputProcessSystem>().AddSwipe(cell, step);
                        return;
                    }
        }

        /// Whether the piece finds two of its colour in a line beyond the next cell or beside it.
        bool LinesUp(Cell cell, Cell step)
        {
            var (colour, to, side) = (ColourAt(cell), cell + step, new Cell(step.Y, step.X));
            bool Same(Cell at) => ColourAt(at) == colour;
            return colour != 0 && ColourAt(to) != 0
                && (Same(to + step) && Same(to + step * 2) || Same(to + side) && Same(to - side)
                    || Same(to + side) && Same(to + side * 2) || Same(to - side) && Same(to - side * 2));
        }

        int ColourAt(Cell cell)
        {
            foreach (var item in board.World.Query<SimpleItemComponent, FieldItemComponent, PositionComponent>())
                if (board.World.Get<PositionComponent>(item).Position == cell)
                    return board.World.Get<SimpleItemComponent>(item).TagInt;
            return 0;
        }
    }
}
