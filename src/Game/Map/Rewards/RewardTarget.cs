using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Map.Rewards;

public enum RewardTargetType
{
    None, CoinsCounter, EnergyCounter, HeartsCounter, ChestsCounter, ArtifactCounter, ScrollCounter, QuestMarker, Match3Play, CraftButton,
}

/// A part of the HUD where rewards land: it hops and sparkles with each.
public class RewardTarget(RewardTargetType targetType, params IReadOnlyCollection<int> rewardItems) : Component
{
    [Inject] readonly GuiRewardTargetsController targets = null!;
    [Inject(Optional = true)] readonly IExplorationSoundDispatcher? counterSounds = null;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? sounds = null;

    /// Counters have a sound each; all else lands like any thing.
    readonly string? counterSound = targetType is RewardTargetType.None or >= RewardTargetType.QuestMarker ? null : targetType.ToString();
    readonly Animator hop = new() { Unscaled = true };

    public RewardTargetType TargetType => targetType;

    /// Takes all collection items of this kind.
    public virtual CollectionItemType? TargetCollectionType => null;

    /// What rewards fly to, when it isn't the whole.
    public SceneObject? Icon { get; init; }

    /// In pixels of the window.
    public Vector2 ScreenPosition => Area.Of(Icon ?? Object).ScreenBounds.Centre;

    public virtual bool IsItemTarget(int itemId) => rewardItems.Contains(itemId);

    /// So much of it has landed; 0 when it isn't to be counted.
    public virtual void OnTargetHit(int amount)
    {
        if (hop.StateName != "Hop")
            hop.Play("Hop");
        targets.Sparkle(ScreenPosition);
        Sound();
    }

    protected void Sound()
    {
        if (counterSound is not null && counterSounds is not null)
            counterSounds.FireOnceEvent(counterSound);
        else
            sounds?.FireEvent(GuiSoundEvents.ItemCollect);
    }

    /// Nothing is on its way any more: shows what is true.
    public virtual void UpdateValue() { }

    protected override void Created()
    {
        targets.Add(this);
        hop.Layer().State("Rest");
        hop.Layer().State("Hop", new Clip("Hop").Scale(Icon ?? Object, (0, 1), (0.06f, 1.2f, Ease.Out), (0.2f, 1))).Then("Rest");
        Object.Add(hop);
    }

    protected override void Destroyed() => targets.Remove(this);
}

/// The counter beside it waits for what flies here, and counts it up: one by one, or quickly through a large amount.
public sealed class CounterRewardTarget(RewardTargetType targetType, params IReadOnlyCollection<int> rewardItems)
    : RewardTarget(targetType, rewardItems), IUpdated
{
    /// Seconds for an amount that comes at once, and between the sounds of it.
    const float CountsFor = 0.6f, Ticks = 0.07f;

    Counter counter = null!;
    float left, rate, tick;
    bool truthWaits;

    public override void OnTargetHit(int amount)
    {
        base.OnTargetHit(amount);
        if (amount == 1)
            counter.SetValue(counter.CounterValue + 1);
        else if (amount > 1)
        {
            left += amount;
            rate = left / CountsFor;
        }
    }

    void IUpdated.Update()
    {
        if (left <= 0)
            return;
        var before = (int)MathF.Ceiling(left);
        left = Math.Max(0, left - rate * Time.UnscaledDelta);
        if (before - (int)MathF.Ceiling(left) is > 0 and var step)
            counter.SetValue(counter.CounterValue + step);
        if ((tick -= Time.UnscaledDelta) <= 0)
        {
            tick = Ticks;
            Sound();
        }
        if (left <= 0 && truthWaits)
            UpdateValue();
    }

    /// Shown, and held there.
    public override void UpdateValue()
    {
        truthWaits = left > 0;
        if (truthWaits)
            return;
        counter.Unblock();
        counter.Block();
    }

    protected override void Created()
    {
        base.Created();
        counter = Object.Need<Counter>();
    }

    protected override void Started() => counter.Block();
}
