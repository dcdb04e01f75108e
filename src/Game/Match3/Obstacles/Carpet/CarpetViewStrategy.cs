/*
 * Shows a piece of carpet and the way it appears. RollOut plays the spawn motion or starts a Roll,
 * a child object that is made on first use and kept for later ones. Each frame the Roll moves its
 * picture over the cell and widens the part of the carpet that is shown. Init ends a roll left
 * from earlier use, so the view starts out whole.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// A piece of carpet that can roll out over its cell.
sealed class CarpetViewStrategy : ViewStrategy, ICarpetView
{
    Roll? roll;

    public override void Init(M3ViewController view)
    {
        base.Init(view);
        roll?.End();
    }

    public override void SetLayerIcon(int layer) { }

    /// <summary>
    /// The carpet rolls in from the side that from points to; Cell.Zero means no side.
    /// </summary>
    public void RollOut(Cell from, float delay)
    {
        if (from == Cell.Zero)
        {
            View.AnimControl.Play(ItemMotion.Spawn, delay);
            return;
        }
        if (roll is null)
            View.RootItem.Add(new SceneObject("Roll", roll = new Roll(View)));
        roll.Begin(new(from.X, from.Y), delay);
    }

    /// Runs over the cell, gets thinner, and leaves the carpet behind it.
    sealed class Roll(M3ViewController view) : Component, IUpdated
    {
        const float Seconds = 0.32f;

        /// By then the pieces on it have begun to go.
        const float Wait = 0.06f;

        /// In cells: past the edge, where its last turn falls open.
        const float Beyond = 0.06f;

        readonly SpriteRenderer icon = new(view.Picture("board/CarpetRoll")) { SortingOrder = BoardOrder.Items + 4 };
        Vector2 from;
        float time;

        protected override void Created() => Object.Add(icon);

        /// <summary>
        /// Time starts below zero and counts the wait down: a delay of 0.1 starts it at -0.16.
        /// </summary>
        public void Begin(Vector2 side, float delay)
        {
            (from, time) = (side, -delay - Wait);
            Object.Active = true;
            Object.Rotation = side.X != 0 ? 90 : 0;
            Show();
        }

        public void End()
        {
            Object.Active = false;
            view.ShowWithin(null);
        }

        public void Update()
        {
            time += Time.Delta;
            if (time >= Seconds)
                End();
            else
                Show();
        }

        void Show()
        {
            var way = Math.Clamp(time / Seconds, 0, 1);
            // For a side of (1, 0) the roll runs from x = 0.5 to -0.56.
            var front = from * (0.5f - way * (1 + Beyond));
            Object.Position = new(front, 0);
            Object.Scale = new(1, 1.1f - 0.6f * way);
            // Hidden while it waits, solid until 6/7 of the way, then fading to nothing.
            icon.Opacity = time < 0 ? 0 : Math.Min(1, (1 - way) * 7);

            var place = new Vector2(view.Object.Position.X, view.Object.Position.Y);
            const float Far = 2;
            // The window's edge lies on the front and the window reaches two cells back, so it
            // shows nothing of the cell at first and all of it at the end.
            view.ShowWithin(Rect.Around(place + front + from * Far / 2, new Vector2(Far)));
        }
    }
}
