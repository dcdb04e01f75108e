using System.Globalization;
using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Npcs;

/// Says something now and then. All phrases have their turn before one is heard again.
abstract class ShowTextBubbleBehaviourBase : NpcBehaviourBase
{
    readonly record struct Phrase(string Ident, float Time);

    [Inject(Optional = true)] readonly IGamePopUps? gamePopUps = null;

    readonly List<Phrase> phrases = [], randomPhrases = [];

    public override void ApplyParams(Json parameters)
    {
        phrases.Clear();
        randomPhrases.Clear();
        if (parameters["phrases"] is { IsArray: true } list)
            foreach (var phrase in list.Elements)
                phrases.Add(new(phrase["ident"].AsNodeText(), ReadSeconds(phrase["time"].AsText())));
        if (phrases.Count == 0)
            parameters["phrases"].Complain("[NPC] Somebody is to say something, but there are no phrases", Log.Error);
    }

    static float ReadSeconds(string? time) => float.TryParse(time, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) ? seconds : float.NaN;

    protected virtual void ShowBubble()
    {
        if (phrases.Count == 0)
            return;
        if (randomPhrases.Count == 0)
            randomPhrases.AddRange(phrases);
        var at = Npc.Stage.Random.Next(randomPhrases.Count);
        var (ident, seconds) = randomPhrases[at];
        randomPhrases.RemoveAt(at);
        gamePopUps?.CreateTextBubble(Npc.Pivot, ident, seconds);
    }

    protected void HideBubble() => gamePopUps?.HideAllTextBubbles();
}

/// ...when tapped, to whoever did it.
sealed class TapShowTextBubbleBehaviour : ShowTextBubbleBehaviourBase
{
    protected override void Init() => Npc.OnTap += ShowBubble;
    public override void Deinit() => Npc.OnTap -= ShowBubble;

    protected override void ShowBubble()
    {
        if (Npc is { IsAtLeisure: true, IsAsleep: false })
            Npc.ShowAnimation(new ShowAnimationAndRotateToCommand(StandardAnimations.StartTalk,
                Npc.WorldPosition + new Vector2(Npc.LooksRight ? 1 : -1, -1)), NpcLayer.Background);
        base.ShowBubble();
    }
}

/// ...after a time in which the player does nothing, but never over a window or in a scene.
sealed class TimeoutShowTextBubbleBehaviour : ShowTextBubbleBehaviourBase
{
    [Inject(Optional = true)] readonly IDialogsController? dialogs = null;
    [Inject(Optional = true)] readonly ITimelineDispatcher? scenes = null;

    float restartTime, quiet;

    public override void ApplyParams(Json parameters)
    {
        restartTime = parameters["restartTime"].AsInt();
        base.ApplyParams(parameters);
    }

    protected override void Init()
    {
        if (dialogs != null)
            dialogs.OnActiveDialogChanged += HideUnderWindows;
    }

    public override void Deinit()
    {
        if (dialogs != null)
            dialogs.OnActiveDialogChanged -= HideUnderWindows;
    }

    protected override void Update(float delta)
    {
        quiet = scenes is { IsPlaying: true } || Npc.Stage.Input is { IsHeld: true } or { WasPressed: true } || Npc.Stage.Input.Typed.Count > 0 ? 0 : quiet + delta;
        if (quiet < restartTime)
            return;
        ShowBubble();
        quiet = 0;
    }

    protected override void ShowBubble()
    {
        if (dialogs is not { IsAnyDialogActive: true })
            base.ShowBubble();
    }

    void HideUnderWindows()
    {
        if (dialogs!.IsAnyDialogActive)
            HideBubble();
    }
}
