/*
 * Shows two things on one canvas: three panels greyed by different amounts, and a row of sparks
 * taken from an object pool. Shower asks the pool for sparks in Update, carries what it did not
 * get over to the next frame, and gives each spark back when its time is over. Spark is the pool's
 * side of this: its object being active or not is what tells whether it is free. The label under
 * the panels is shared with Shower, which writes its counts there.
 */
using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Match3;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// A window that loses its colours and gets them back, and effects from a pool: of twelve asked for at once,
/// ten are made in one frame and two in the next.
sealed class GreyAndPools : IGalleryPage
{
    [Inject] readonly Pictures pictures = null!;

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Size = 5.4f, Background = Color.Parse("#42649a") });

        // BuildSpark is handed over as a method and not called here, so the pool can make sparks
        // when they are asked for.
        var pool = new ObjectPool { AnimationPrefabs = [new Prefab("Spark", BuildSpark)] };
        yield return new SceneObject("Pool", pool);

        // Arguments are evaluated from left to right, so the label has to stand before the Shower
        // that takes it.
        yield return new SceneObject("Canvas", new Canvas(),
            Thing("In colour", 0).At(Anchors.Center, -620, 90),
            Thing("Half grey", 0.5f).At(Anchors.Center, 0, 90),
            Thing("All grey", 1).At(Anchors.Center, 620, 90),
            Value("", Style.Small, Style.Light).At(Anchors.Bottom, 0, 60).As(out Label told),
            new SceneObject("Sparks", new Shower(pool, told)));
    }

    static SceneObject Thing(string name, float grey)
    {
        var thing = Panel(name, 560, 560, Title(name), Icon("gift", 200), Value("5 coins"), Button("Play", null, Style.Good));
        thing.Add(new Greying(grey));
        return thing;
    }

    SceneObject BuildSpark() => new("Spark", new SpriteRenderer(pictures["board/chip_yellow"]), new Spark());

    sealed class Greying(float amount) : Component
    {
        /// <summary>
        /// Begins at the panel's own object and goes down from there, so title, icon, text and
        /// button are greyed with it.
        /// </summary>
        protected override void Started() => Object.Add<GrayScale>().GrayScaleRecursive(amount);
    }

    /// Asks for twelve, again every two seconds, and tells how many it got in which frame.
    sealed class Shower(ObjectPool pool, Label told) : Component, IUpdated
    {
        const int Wanted = 12;

        readonly List<string> lines = [];
        /// <summary>
        /// How many of the twelve are still owed. It stays 0 during the pause between rounds, when
        /// Update asks for nothing.
        /// </summary>
        int missing = Wanted;

        public void Update()
        {
            var got = 0;
            // A null from the pool only means none for now, and the rest is asked for again in the
            // next frame. Positions go on without a gap: with ten got at first, x runs from 5.5
            // down to -3.5, and the next frame's two stand at -4.5 and -5.5.
            for (var left = missing; left > 0; left--)
                if (pool.Get(Spark.Kind, new Vector3(missing - got - (Wanted + 1) / 2f, -3.4f, 0)) is { } spark)
                {
                    got++;
                    After(spark.AnimationLength, () => pool.Release(spark));
                }
            missing -= got;
            if (got == 0)
                return;
            lines.Add($"frame {Time.Frame}: {got} shown");
            told.Text = string.Join("   ", lines.TakeLast(4));
            // Reached once in a round: from the next frame on nothing is missing, got is 0 and
            // Update returns above. The pause of two seconds is longer than a spark's one second,
            // so the old row is given back before the new one.
            if (missing == 0)
                After(2, () => missing = Wanted);
        }
    }

    sealed class Spark : Component, IPoolAnimation
    {
        public static readonly AnimationId Kind = new(ComponentType.Of<Bomb5ItemComponent>(), 0);

        public AnimationId Id => Kind;
        public float AnimationLength => 1;
        /// <summary>
        /// Read from the object itself, so Init and Release need no flag of their own to keep in
        /// step with it.
        /// </summary>
        public bool IsAvailable => !Object.Active;

        public void Init(Vector3 position)
        {
            // Placed before it is made active, so that it does not appear where it was used last.
            Object.WorldPosition = position;
            Object.Active = true;
        }

        public void UpdatePosition(Vector3 position) => Object.WorldPosition = position;
        public void Release() => Object.Active = false;
        void IPoolAnimation.Destroy() => Object.Destroy();
    }
}
