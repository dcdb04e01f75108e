/*
 * Listens for flights that start on the board and lends each a pooled view. Created prepares the
 * pool and prefabs before it subscribes, since Show needs both. Show picks the prefab by the
 * flight's type and hands the view this factory as its owner; the view then follows its flight by
 * itself and comes back through Free once that is over.
 */
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Pools;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Gives everything that flies over the board its picture: planes, gifts, vases, flowers, energy, and the glow that shows which way things fall.
public sealed class BolideVisualFactory : Component
{
    [Inject] readonly Board board = null!;
    [Inject] readonly Pictures pictures = null!;

    PrefabsPool pool = null!;
    Prefab bolidePrefab = null!, planePrefab = null!, gravityBolide = null!;

    protected override void Created()
    {
        // A pool that already sits on this object is shared, not doubled.
        pool = Object.Get<PrefabsPool>() ?? Object.Add(new PrefabsPool());
        bolidePrefab = new Prefab("Bolide", () => new SceneObject("Bolide", new BolideView(),
            new SceneObject("Picture", new SpriteRenderer { SortingOrder = BoardOrder.Flights }),
            new SceneObject("Trail", BolideView.Trail(pictures["effects/sparkle"]))));
        planePrefab = new Prefab("Plane", () => PlaneView.Build(pictures, board.Kinds.Of(VisualTags.Boomerang).Look!));
        gravityBolide = new Prefab("GravityBolide", () => GravityBolideView.Build(pictures["effects/trail"]));
        board.Flights.Started += Show;
    }

    protected override void Destroyed() => board.Flights.Started -= Show;

    /// <summary>
    /// A flight of a type not listed here gets no view.
    /// </summary>
    void Show(Flight flight)
    {
        switch (flight)
        {
            case BolideFlight bolide:
                pool.Alloc(bolidePrefab, Object).Need<BolideView>().Init(this, bolide);
                break;
            case PlaneFlight plane:
                pool.Alloc(planePrefab, Object).Need<PlaneView>().Init(this, plane);
                break;
            case GravityBolide marker:
                pool.Alloc(gravityBolide, Object).Need<GravityBolideView>().Init(this, marker);
                break;
        }
    }

    /// <summary>
    /// The delay keeps a finished view out of the pool while its last sparks fade: 0.5 for
    /// BolideView, 0.8 for PlaneView.
    /// </summary>
    internal void Free(Component view, float delay = 0) => pool.Free(view, delay);
}
