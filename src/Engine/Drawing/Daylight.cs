namespace Cloudlift.Engine.Drawing;

/// Light over a whole picture, with a colour for each corner: whatever is drawn in it is multiplied with its place's colour.
/// See <see cref="DrawList.Light"/>.
public sealed record Daylight(Color UpperLeft, Color UpperRight, Color LowerLeft, Color LowerRight);
