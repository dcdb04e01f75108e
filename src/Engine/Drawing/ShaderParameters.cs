using System.Numerics;

namespace Cloudlift.Engine.Drawing;

/// Named values for a shader: numbers, colours and textures. Names are those in the shader, such as "_FillColor";
/// what is not set keeps the value that the shader gives it.
public class ShaderParameters
{
    readonly List<(string Name, Vector4 Value, Texture? Texture)> values = [];

    /// Grows with every change.
    internal int Version { get; private protected set; }
    internal List<(string Name, Vector4 Value, Texture? Texture)> Values => values;

    public void Set(string name, float value) => Put(name, new Vector4(value, 0, 0, 0), null);
    public void Set(string name, Vector2 value) => Put(name, new Vector4(value, 0, 0), null);
    public void Set(string name, Vector4 value) => Put(name, value, null);
    public void Set(string name, Color value) => Put(name, new Vector4(value.R, value.G, value.B, value.A), null);
    public void Set(string name, Texture? value) => Put(name, default, value);

    public Vector4 GetVector(string name) => Find(name) is var at and >= 0 ? values[at].Value : default;
    public Texture? GetTexture(string name) => Find(name) is var at and >= 0 ? values[at].Texture : null;

    public bool Has(string name) => Find(name) >= 0;

    public void Clear()
    {
        values.Clear();
        Version++;
    }

    void Put(string name, Vector4 value, Texture? texture)
    {
        var at = Find(name);
        if (at < 0)
            values.Add((name, value, texture));
        else if (values[at].Value == value && values[at].Texture == texture)
            return;
        else
            values[at] = (name, value, texture);
        Version++;
    }

    int Find(string name)
    {
        for (var i = 0; i < values.Count; i++)
            if (values[i].Name == name)
                return i;
        return -1;
    }
}
