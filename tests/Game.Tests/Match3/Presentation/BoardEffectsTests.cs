using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Events;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Presentation;

/// Explosions, rockets and beams in a scene.
public sealed class BoardEffectsTests : IDisposable
{
    sealed class Ears : IMatch3SoundDispatcher
    {
        public List<(M3SoundEvent Event, double At)> Heard { get; } = [];
        public required GameTime Time { get; init; }

        public void Set(Entity e, M3SoundEvent soundEvent) { }
        public void Clear(Entity e, M3SoundEvent soundEvent) { }
        public void Clear(M3SoundEvent soundEvent, SoundEventId eventId) { }
        public void Invoke(M3SoundEvent soundEvent) => Heard.Add((soundEvent, Time.Now));

        public SoundEventId Set(M3SoundEvent soundEvent)
        {
            Invoke(soundEvent);
            return SoundEventId.Empty;
        }
    }

    readonly LogCapture log = Log.Capture();
    readonly HeadlessHost game = new();
    readonly Board board;

    public BoardEffectsTests()
    {
        CoreInstaller.Install(game.Stage.Container);
        SoundInstaller.Install(game.Stage);
        game.Open(BoardScene.Create(new LevelLoader("plain")));
        board = game.Stage.Find<WorldBridge>()!.Board;
        new M3TestAdapter(board).Lead();
        Assert.True(game.RunUntil(() => board.LifeTime.Phase == ComponentType.Of<LtMainLoopComponent>(), atMost: 1));
        game.Run(0.2f);
    }

    public void Dispose()
    {
        game.Dispose();
        log.Dispose();
    }

    int Playing<T>() where T : Component => game.Stage.FindAll<T>().Count(c => c.Object.Active && c is not IPoolAnimation { IsAvailable: true });

    [Fact]
    public void What_finds_no_free_picture_is_shown_a_frame_later_and_all_are_given_back()
    {
        var place = board.Positions.GetCellCenterPosition(new Cell(2, 2), 0);
        for (var i = 0; i < 5; i++)
            board.Views.Effects.RunAnimation(new(new(ComponentType.Of<Bomb5ItemComponent>(), 0), place));
        // Nobody has drawn this one.
        board.Views.Effects.RunAnimation(new(new(ComponentType.Of<FoamItemComponent>(), 0), place));
        Assert.Equal(2, Playing<ExplosionAnim>());
        game.Step();
        game.Step();
        Assert.Equal(5, Playing<ExplosionAnim>());
        game.Run(1);
        Assert.Equal(0, Playing<ExplosionAnim>());
    }

    [Fact]
    public void A_beam_shoots_at_its_targets_in_turn_and_lets_go_of_views_that_others_use()
    {
        var ears = new Ears { Time = game.Stage.Time };
        board.Views.Sounds = ears;
        var items = board.World.Query<FieldItemComponent, IItemView>().ToArray()[..4];
        var views = items.Select(item => board.World.Get<IItemView>(item)).ToArray();
        foreach (var item in items)
        {
            board.World.Add<IsCollectedByRainbow>(item);
            board.World.Add(item, new CollectHandlerComponent(10));
        }
        var start = game.Stage.Time.Now;
        board.Views.Beams.CreateAndPlay([.. views.Select(view => new AnimationTarget(0, ComponentType.Of<BombAnimComponent>(), view))],
            VisualTags.None, default, duration: 2.5f);
        game.Run(2.4f);
        Assert.Equal([0.2, 0.8, 1.4, 1.9], ears.Heard.Where(heard => heard.Event == M3SoundEvent.RainbowShot).Select(heard => Math.Round(heard.At - start, 1)));
        // The bomb it turns into is shown in its place.
        Assert.All(views, view => Assert.False(((M3ViewController)view).RootItem.Active));

        // One has only lost a layer, the views of the others go on to other items: the beam lets go of all.
        board.World.Remove<IsCollectedByRainbow>(items[0]);
        foreach (var (item, view) in items.Zip(views).Skip(1))
        {
            view.ReturnToPool();
            board.World.Destroy(item);
        }
        game.Run(1);
        Assert.Equal(0, Playing<RainbowBombAnimator>());
        Assert.DoesNotContain(log.Lines, line => line.Level == LogLevel.Error);
    }

    [Fact]
    public void Rockets_light_up_every_cell_however_long_a_frame_is_and_go_with_their_bolides()
    {
        board.World.System<BolideSpawnSystem>().Launch(new(1, 3), Cell.Right, 1, false, board.Positions.GetCellCenterPosition(new Cell(0, 3)));
        game.Step();
        Assert.Equal(1, Playing<RocketBolideAnim>());
        game.Step(0.45f);
        game.Step(0.1f);
        var lights = game.Stage.Find<FieldHighlights>()!;
        Assert.All(Enumerable.Range(0, 5), x => Assert.True(lights.ColorOf(new(x, 3)).A > 0, $"cell {x} is dark"));
        game.Run(5);
        Assert.Equal(0, Playing<RocketBolideAnim>());
    }

    [Fact]
    public void A_level_may_be_left_in_the_middle_of_it_all()
    {
        var place = board.Positions.GetCellCenterPosition(new Cell(3, 3), 0);
        var view = board.World.Get<IItemView>(board.World.Query<FieldItemComponent, IItemView>().First);
        board.Views.Beams.CreateAndPlay([new AnimationTarget(0, null, view)], VisualTags.RedItem, place, duration: 2);
        board.World.System<BolideSpawnSystem>().Launch(new(1, 3), Cell.Right, 1, false, new(place.X, place.Y));
        board.Views.Effects.RunAnimation(new(new(ComponentType.Of<RainbowComboBombComponent>(), 0), place));
        game.Run(0.7f);
        game.Open(new SceneDefinition("Elsewhere", () => []));
        game.Run(2);
        Assert.DoesNotContain(log.Lines, line => line.Level == LogLevel.Error);
    }
}
