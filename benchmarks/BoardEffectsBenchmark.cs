using System.Diagnostics;
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game;
using Cloudlift.Game.Match3;

namespace Cloudlift.Benchmarks;

/// All pairs of bombs on a board of 9 x 9, and the end of a level that is won with 20 moves left, with everything that shows them. Wanted in the busiest frame: at most 4 ms of the
/// program's time, and no more to paint than ten times the window, which any graphics card does in 16 ms.
static class BoardEffectsBenchmark
{
    const int Rounds = 12;

    static readonly (string Name, VisualTags One, VisualTags Other)[] Pairs =
    [
        ("two bombs", VisualTags.Bomb, VisualTags.Bomb),
        ("a rocket and a bomb", VisualTags.RocketVertical, VisualTags.Bomb),
        ("two rockets", VisualTags.RocketVertical, VisualTags.RocketHorizontal),
        ("two planes", VisualTags.Boomerang, VisualTags.Boomerang),
        ("a colour bomb and a rocket", VisualTags.Rainbow, VisualTags.RocketHorizontal),
        ("a colour bomb and a bomb", VisualTags.Rainbow, VisualTags.Bomb),
        ("two colour bombs", VisualTags.Rainbow, VisualTags.Rainbow),
    ];

    public static void Run()
    {
        using var game = new HeadlessHost();
        CoreInstaller.Install(game.Stage.Container);
        SoundInstaller.Install(game.Stage);
        var painter = new Painter();
        _ = new Renderer(game.Stage, painter);
        game.Assets.Catalogue.Add(ResourceManager.FileOfLevel("benchmark", isTest: true), Level);
        game.Open(BoardScene.Create(new LevelLoader("benchmark")));
        var board = game.Stage.Find<WorldBridge>()!.Board;
        var player = new M3TestAdapter(board);
        player.Lead();
        game.RunUntil(() => board.LifeTime.Phase == ComponentType.Of<LtMainLoopComponent>());
        game.Run(3);

        var idle = board.World.Query<IdleComponent>();
        foreach (var (name, one, other) in Pairs)
        {
            var busiest = new double[Rounds];
            var (most, allocated, frames) = (0.0, 0L, 0);
            for (var round = -4; round < Rounds; round++)
            {
                player.PutItem(one, new(4, 4));
                player.PutItem(other, new(5, 4));
                player.MakeSwipe(new(4, 4), Cell.Right);
                var explodes = false;
                for (var frame = 0; frame < 360; frame++)
                {
                    var (start, bytes) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
                    painter.Painted = 0;
                    game.Step();
                    explodes |= idle.IsEmpty;
                    if (round < 0)
                        continue;
                    busiest[round] = Math.Max(busiest[round], Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                    allocated += GC.GetAllocatedBytesForCurrentThread() - bytes;
                    frames++;
                    most = Math.Max(most, painter.Painted);
                }
                Measure.Expect(explodes, $"{name} don't go off");
            }
            Array.Sort(busiest);
            Console.WriteLine($"the busiest frame of {name,-30} median {busiest[Rounds / 2],7:0.000} ms   worst {busiest[^1],7:0.000} ms   paints {most,4:0.0} windows   {allocated / frames:N0} bytes a frame");
        }
        MeasureEnds(game, board, painter);
    }

    /// Moves become bombs, and all of them go off; again and again on one board, which must not grow by it.
    static void MeasureEnds(HeadlessHost game, Board board, Painter painter)
    {
        // The board remembers which sets of components there are: it has met most of them in the first ends.
        const int Ends = 200, Known = 100;
        var (busiest, frames, most) = (new List<double>(), 0, 0.0);
        var memory = 0L;
        for (var end = 0; end < Ends; end++)
        {
            if (end == Known)
                memory = GC.GetTotalMemory(forceFullCollection: true);
            board.World.Create(new BoosterRewardReadyComponent());
            board.Mission.AddMoves(20 - board.Mission.MovesCount);
            game.Step();
            var worst = 0.0;
            for (var bonus = new EndBonus(board); !bonus.Proceed();)
            {
                var start = Stopwatch.GetTimestamp();
                painter.Painted = 0;
                game.Step();
                worst = Math.Max(worst, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                most = Math.Max(most, painter.Painted);
                frames++;
            }
            if (end >= Known)
                busiest.Add(worst);
        }
        busiest.Sort();
        Console.WriteLine($"the busiest frame of an end with 20 moves left: median {busiest[busiest.Count / 2]:0.000} ms   worst {busiest[^1]:0.000} ms   paints {most:0.0} windows; "
            + $"{frames / Ends / 60.0:0.0} s an end; {(GC.GetTotalMemory(forceFullCollection: true) - memory) / 1024:N0} KB more after {Ends - Known} ends");
    }

    /// Nothing but pieces, and a goal that is never reached.
    static string Level()
    {
        var cells = Enumerable.Range(0, 81).Select(i => (X: i % 9, Y: i / 9)).ToArray();
        return $"""
            <LevelXml LevelMoves="100000"><TileMapInfo SizeX="1" SizeY="1"/>
              <LevelGoals><LevelGoalScheme ItemType="Cupid" Count="99"/></LevelGoals>
              <LevelTiles>{string.Concat(cells.Select(c => $"""<TileInfoScheme Pos2IntX="{c.X}" Pos2IntY="{c.Y}"/>"""))}</LevelTiles>
              <LevelCommonEmitters>{string.Concat(Enumerable.Range(1, 5).Select(i => $"""<EmitterItemScheme ItemType="{(VisualTags)i}" Amount="100"/>"""))}</LevelCommonEmitters>
              <LevelEmitters>{string.Concat(Enumerable.Range(0, 9).Select(x => $"""<EmitterScheme PosX="{x}" PosY="9"/>"""))}</LevelEmitters>
              <LevelFieldItems>{string.Concat(cells.Select(c => $"""<FieldComponentScheme ItemType="RandomColorItem" PosX="{c.X}" PosY="{c.Y}"/>"""))}</LevelFieldItems>
            </LevelXml>
            """;
    }

    /// Shows nothing, but knows how much it would have had to paint.
    sealed class Painter : IDrawDevice
    {
        /// The areas of all triangles, in windows.
        public double Painted { get; set; }

        public void Draw(DrawList list, RenderTexture? target, Color? clear)
        {
            var area = 0.0;
            foreach (var command in list.Commands)
                for (var i = command.FirstIndex; i + 2 < command.FirstIndex + command.IndexCount; i += 3)
                {
                    var (a, b, c) = (Corner(list, command, i), Corner(list, command, i + 1), Corner(list, command, i + 2));
                    area += Math.Abs((b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y)) / 2;
                }
            Painted += area / (list.TargetSize.X * list.TargetSize.Y);
        }

        /// Kept within the part of the window that is painted: what lies outside costs nothing.
        static Vector2 Corner(DrawList list, in DrawCommand command, int index)
        {
            var part = list.Within ?? new(0, 0, list.TargetSize.X, list.TargetSize.Y);
            return Vector2.Clamp(list.Vertices[command.FirstVertex + list.Indices[index]].Place, part.Min, part.Max);
        }

        public void Show(RenderTexture picture) { }
        public Task Prepare(Texture texture) => Task.CompletedTask;
        public void Release(Texture texture) { }

        public byte[] Read(RenderTexture? source, out int width, out int height)
        {
            (width, height) = (1, 1);
            return new byte[4];
        }
    }
}
