namespace Cloudlift.Game.Match3;

/// A step of building the level. It runs once, when its queries find what it needs, and then sets its flag:
/// the level is not shown before all flags are set.
public abstract class BoardInitSystem<TFlag> : BoardSystem where TFlag : struct
{
    bool done;

    protected override void Created()
    {
        RequireInit();
        Board.InitFlags.AddToCollection<TFlag>();
    }

    protected sealed override void Update(float delta)
    {
        if (done)
            return;
        done = true;
        Build();
        AfterUpdate.Add(AfterUpdate.Create(), new TFlag());
    }

    protected abstract void Build();
}
