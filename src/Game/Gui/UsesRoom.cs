using System.Numerics;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// A window that is high for its width has room to spare: what stands in it becomes larger, and is easier to read.
sealed class UsesRoom(Area panel, float width) : Component, ILateUpdated
{
    /// Something may stand in the corners above and below.
    const float Upwards = 0.93f, Largest = 2, Margin = 60;

    Vector2 seen;

    protected override void Created() => LateUpdate();

    public void LateUpdate()
    {
        var room = Area.Of(Object).Size;
        if (room == seen)
            return;
        seen = room;
        var sideways = (room.X / 2 - Margin) / (Math.Abs(panel.Offset.X) + width / 2);
        Object.Scale = new(Math.Clamp(Math.Min(Upwards * room.Y / Canvas.Reference.Y, sideways), 1, Largest));
    }
}
