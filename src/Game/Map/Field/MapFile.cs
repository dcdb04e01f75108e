using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// How the files in content/map are written: cells and places in brackets, curves as lists of [time, value].
public static class MapFile
{
    static readonly JsonFile.Form[] Forms =
    [
        new(typeof(MapCell), typeof(int[]), pair => pair is int[] and [var x, var y] ? new MapCell(x, y) : throw new FormatException("A cell is [x, y]")),
        new(typeof(Vector2), typeof(float[]), pair => pair is float[] and [var x, var y] ? new Vector2(x, y) : throw new FormatException("A place is [x, y]")),
        new(typeof(Vector3), typeof(float[]), point => point is float[] and [var x, var y, var z] ? new Vector3(x, y, z) : throw new FormatException("A point is [x, y, height]")),
        new(typeof(Key), typeof(float[]),
            key => key is float[] and [var time, var value] ? new Key(time, value) : throw new FormatException("A curve is [[time, value], ...]")),
        new(typeof(Curve), typeof(Key[]), keys => new Curve((Key[])keys)),
        new(typeof(Color), typeof(string), text => Color.Parse((string)text)),
    ];

    /// With forms that only this kind of file has.
    public static T Parse<T>(string text, string name, params JsonFile.Form[] more) => new JsonFile([.. Forms, .. more]).Parse<T>(text, name);
}
