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

/// Kettle Rock after its first talk; then the moment begins.
abstract class LookOnTheMap : Look
{
    [Inject] readonly AssetStore assets = null!;
    [Inject] protected readonly IPayableMutable payable = null!;
    [Inject] protected readonly IGameCollections collections = null!;

    public override float SecondsToPicture => 5;

    public override IEnumerable<SceneObject> Build()
    {
        if (payable.IsEmpty)
            payable.ApplyReward(Reward.CreateWithItems([new(Reward.HeartsId, 5), new(Reward.GoldId, 1240), new(Reward.EnergyId, 12)]));
        yield return new SceneObject("Map", new LevelController(GameLevelSettings.Parse(assets.Content.ReadText("map/Kettle.json"), "map/Kettle.json")), new WithoutTalks(), new Player(this));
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
