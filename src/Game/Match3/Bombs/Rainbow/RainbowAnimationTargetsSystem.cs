/*
 * Starts the visible beam once its duration is known. A beam is taken up when
 * RainbowAnimationSystem has given it a RainbowDelayComponent, and its items are those that
 * RainbowCollectSystem.Request has marked as collected. Each item gets an animation blocker, which
 * keeps it out of later searches until Request removes it for another beam.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Hands the targets over to whoever draws the beam, and ends its start record.
public sealed class RainbowAnimationTargetsSystem : BoardSystem
{
    // A target glows before it goes.
    const float GlowDelay = 0.9f;
    // Carpet shows where the rays have been, at the latest when the target goes.
    const float CarpetDelay = 0.5f, CarpetDelayPerTarget = 0.17f;

    static readonly ComponentType[] Bombs = [Of<VRocketAnimComponent>(), Of<HRocketAnimComponent>(), Of<BombAnimComponent>(), Of<PlaneAnimComponent>()];

    readonly List<AnimationTarget> targets = [];
    float collectDelay;
    Query beams = null!, items = null!;

    protected override void Created()
    {
        RequireMainLoop();
        beams = Require(Match.All<RainbowAnimationStartComponent, RainbowDelayComponent>().None<DestructionComponent>());
        items = Find(Match.All<IsCollectedByRainbow, WorldPositionComponent, SeenItemComponent>().None<AnimationBlockerComponent>());
    }

    protected internal override void ReadSettings() => collectDelay = Setting(M3Setting.RainbowCollectDelay);

    protected override void Update(float delta)
    {
        targets.Clear();
        foreach (var beam in beams)
        {
            // Marked before anything is drawn, so a beam that finds no items ends as well. The
            // mark also keeps it out of the beams query.
            World.Add<DestructionComponent>(beam);
            var start = World.Get<RainbowAnimationStartComponent>(beam);
            var duration = World.Get<RainbowDelayComponent>(beam).AnimationDelay;
            AddTargets(duration, start.IsCombo);
            if (targets.Count > 0)
                Board.Views.Beams.CreateAndPlay(targets, start.TargetTag, start.Position, duration);
        }
    }

    void AddTargets(float duration, bool isCombo)
    {
        var count = 0;
        foreach (var item in items)
        {
            World.Add<ItemAnimated>(item);
            World.Add<ItemRainbowAnimated>(item);
            World.Add<AnimationBlockerComponent>(item);
            // With a duration of 1 the items get 0.5, 0.67 and 0.84, and from the fourth on 1, as
            // 1.01 would be past the end.
            World.Add(item, new CarpetSpawnDelayComponent(Math.Min(CarpetDelay + CarpetDelayPerTarget * count, duration)));
            // Counted back from the end of the beam: with a duration of 2 and a collect delay of
            // 0.1 the items get 1.1, 1.0, 0.9 and so on.
            targets.Add(new AnimationTarget(duration - GlowDelay - collectDelay * count, isCombo ? TurnsInto(item) : null, Board.Views[item]));
            count++;
        }
    }

    /// <summary>
    /// RainbowBombSpawnSystem puts these components on simple items only, so other targets of a
    /// combo give null, as they do not turn into a bomb.
    /// </summary>
    ComponentType? TurnsInto(Entity item)
    {
        foreach (var bomb in Bombs)
            if (World.Has(item, bomb))
                return bomb;
        return null;
    }
}
