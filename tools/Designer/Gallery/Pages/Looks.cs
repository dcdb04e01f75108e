using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery.Pages;

/// How lessons look, over the real scene.
abstract class Look : IGalleryPage
{
    public virtual float SecondsToPicture => 3;

    public abstract IEnumerable<SceneObject> Build();
}

/// An island after its first talk; then the moment begins.
abstract class LookOnTheMap : Look
{
    [Inject] protected readonly AssetStore assets = null!;
    [Inject] readonly IGameLevel gameLevel = null!;
    [Inject] protected readonly IPayableMutable payable = null!;
    [Inject] protected readonly IGameCollections collections = null!;

    public override float SecondsToPicture => 5;

    protected virtual string Island => "Kettle";

    public override IEnumerable<SceneObject> Build()
    {
        var file = $"map/{Island}.json";
        var settings = GameLevelSettings.Parse(assets.Content.ReadText(file), file);
        gameLevel.GoToLevel(settings.GameLevel);
        if (payable.IsEmpty)
            payable.ApplyReward(Reward.CreateWithItems([new(Reward.HeartsId, 5), new(Reward.GoldId, 1240), new(Reward.EnergyId, 12)]));
        yield return new SceneObject("Map", new LevelController(settings), new WithoutTalks(), new Player(this));
        yield return DialogsController.Build();
    }

    /// What stands above the map.
    protected abstract IEnumerator<Wait> Play(SceneObject map);

    sealed class Player(LookOnTheMap page) : Component
    {
        protected override void Started() => Run(Play());

        IEnumerator<Wait> Play()
        {
            yield return Wait.For(Get<WithoutTalks>()!.UntilQuiet());
            Get<WithoutTalks>()!.Enabled = false;
            yield return Wait.For(page.Play(Object));
        }
    }
}
