using Cloudlift.Game.Library;

namespace Cloudlift.Game.Map.Npcs;

/// Floats beside somebody, a hand on their sleeve, wherever they go.
sealed class NpcHoldOnBehaviour : NpcBehaviourBase
{
    string whom = "";
    HoldOnCommand? hold;

    public override void ApplyParams(Json parameters) => whom = parameters["whom"].AsNodeText();

    /// After a scene it takes the sleeve again by itself.
    protected override void Update(float delta)
    {
        if (hold is { IsRunning: true } || Npc.IsInStory || !Hub.NpcExists(whom))
            return;
        hold = new(Hub[whom]);
        Npc.HoldOn(hold, NpcLayer.User);
    }
}
