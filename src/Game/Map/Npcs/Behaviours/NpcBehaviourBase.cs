using Cloudlift.Game.Library;

namespace Cloudlift.Game.Map.Npcs;

/// Something that somebody does by themselves. Its commands are the least important ones: it starts over when one is refused.
public abstract class NpcBehaviourBase
{
    /// By the names of npcStates.json.
    static readonly Dictionary<string, Func<NpcBehaviourBase>> types = new()
    {
        ["followNpc"] = () => new NpcFollowNpcBehaviour(),
        ["holdOn"] = () => new NpcHoldOnBehaviour(),
        ["tapShowDialog"] = () => new TapShowDialogBehaviour(),
        ["tapShowTextBubble"] = () => new TapShowTextBubbleBehaviour(),
        ["timeoutShowTextBubble"] = () => new TimeoutShowTextBubbleBehaviour(),
        ["sleep"] = () => new NpcSleepBehaviour(),
        ["stayAtNpcPoint"] = () => new NpcStayAtNpcPointBehaviour(),
    };

    bool isStarted, startsOver;

    protected NpcVisual Npc { get; private set; } = null!;
    protected NpcHub Hub { get; private set; } = null!;

    public string Type { get; private set; } = "";

    /// Nobody has seen them anywhere else before.
    protected bool ComesAnew { get; private set; }

    /// Another one of its kind does its work; what it listens to it still hears.
    public bool IsFrozen { get; set; }

    internal static IEnumerable<string> Names => types.Keys;

    internal static NpcBehaviourBase? Create(string type) => types.TryGetValue(type, out var make) ? make() : null;

    internal void Begin(NpcVisual npc, NpcHub hub, LibNpcBehaviour entry, bool comesAnew)
    {
        (Npc, Hub, Type, ComesAnew) = (npc, hub, entry.Name, comesAnew);
        npc.Object.Container!.Inject(this);
        ApplyParams(entry.Params);
        Init();
        Reset();
    }

    internal void RunUpdate(float delta, bool isOfState)
    {
        if (isOfState && !isStarted)
        {
            isStarted = true;
            Start();
        }
        if (IsFrozen)
            return;
        if (startsOver)
        {
            if (!Npc.HasOwnTime)
                return;
            startsOver = false;
            Reset();
        }
        Update(delta);
    }

    /// Whether a command was accepted. If not, everything begins anew as soon as they have time for it.
    protected bool Asked(bool isAccepted)
    {
        startsOver |= !isAccepted;
        return isAccepted;
    }

    // ---- What each kind does, in this order

    public virtual void ApplyParams(Json parameters) { }
    protected virtual void Init() { }
    public virtual void Reset() { }

    /// With the first frame in which its person is to be seen. Behaviours that code has given somebody get none.
    protected virtual void Start() { }
    protected virtual void Update(float delta) { }
    public virtual void Deinit() { }
}
