/*
 * Turns a material's fragment file and the shared shader texts into one program for the graphics
 * card, and hands that program its values for drawing. Loading compiles the texts, then searches
 * the material's own text for its uniforms, so that their places, sizes and defaults are looked up
 * once and not at each draw. To draw, Use must come first: it enables the program, and every
 * uniform set afterwards goes to the one that is enabled. Shine and Set then give it the light and
 * the material's values.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Raylib_cs;
using Material = Cloudlift.Engine.Drawing.Material;

namespace Cloudlift.Engine.Desktop;

/// A compiled file of content/shaders, with the values it can be given.
sealed unsafe partial class ShaderProgram
{
    /// <summary>
    /// The library numbers float, vec2, vec3 and vec4 from 0 to 3, so Float + size - 1 names the
    /// kind: a vec3 gives 0 + 3 - 1 = 2.
    /// </summary>
    const int Int = 4, Float = 0;

    readonly uint id;
    readonly string name;
    /// <summary>
    /// Below 0 where the compiled shader doesn't use the name; OpenGL ignores a value set there.
    /// </summary>
    readonly int toClip, targetSize, lights, time;
    readonly List<Parameter> parameters = [];
    /// <summary>
    /// Check runs at each Set; this keeps it from logging the same name again.
    /// </summary>
    readonly HashSet<string> complainedAbout = [];

    struct Parameter
    {
        public string Name;
        public int Location;

        /// How many numbers; 0 is a texture.
        public int Size;

        /// What the shader's text gives it.
        public Vector4 Default;
    }

    ShaderProgram(string name, uint id, string source)
    {
        (this.name, this.id) = (name, id);
        toClip = Location("toClip");
        targetSize = Location("targetSize");
        lights = Location("lights");
        time = Location("time");
        foreach (Match match in Declaration().Matches(source))
        {
            // A uniform that is declared but unused is dropped by the compiler and has no place,
            // so it doesn't become a parameter.
            var location = Location(match.Groups["name"].Value);
            if (location < 0)
                continue;
            var kind = match.Groups["type"].Value;
            parameters.Add(new Parameter
            {
                Name = match.Groups["name"].Value,
                Location = location,
                Size = kind switch { "sampler2D" => 0, "float" => 1, _ => kind[^1] - '0' },
                Default = ReadDefault(match.Groups["value"].Value),
            });
        }
    }

    /// It looks at the clock.
    public bool Moves => time >= 0;

    /// None when there is no such file or it does not compile; the log says why.
    public static ShaderProgram? Load(Folder content, string name)
    {
        var file = $"shaders/{name}.frag";
        try
        {
            var source = content.ReadText(file);
            uint id = 0;
            // Line numbers in complaints are those of the material's own file.
            var complaints = LibraryLog.Collect(() => id = Compile(
                $"#version 330 core\n{content.ReadText("shaders/common.vert")}",
                $"#version 330 core\n{content.ReadText("shaders/common.frag")}\n#line 1\n{source}"));
            // After a failure the library may give back its own default program instead of 0; that
            // one has none of our uniforms.
            if (id != 0 && id != Rlgl.GetShaderIdDefault())
                return new ShaderProgram(name, id, source);
            Log.Error($"The shader {content.Root}/{file} does not compile, plain pictures are drawn instead:{Environment.NewLine}{complaints}");
        }
        catch (IOException failure)
        {
            Log.Error($"The shader {content.Root}/{file} cannot be read, plain pictures are drawn instead: {failure.Message}");
        }
        return null;
    }

    static uint Compile(string vertex, string fragment)
    {
        // The library reads up to a zero byte, and the arrays must not move while it does.
        fixed (byte* vertexText = Encoding.UTF8.GetBytes(vertex + '\0'), fragmentText = Encoding.UTF8.GetBytes(fragment + '\0'))
            return Rlgl.LoadShaderCode((sbyte*)vertexText, (sbyte*)fragmentText);
    }

    public void Use(Vector2 size, bool upsideDown, float seconds)
    {
        Rlgl.EnableShader(id);
        // Textures keep their top row first, like pictures from files.
        var clip = new Vector4(2 / size.X, (upsideDown ? -2 : 2) / size.Y, -1, upsideDown ? 1 : -1);
        // X and Y scale, Z and W shift. For 800 by 600, x from 0 to 800 becomes -1 to 1, and so
        // does y from 0 to 600; upside down, y becomes 1 to -1.
        Rlgl.SetUniform(toClip, &clip, Float + 3, 1);
        if (targetSize >= 0)
            Rlgl.SetUniform(targetSize, &size, Float + 1, 1);
        if (time >= 0)
            Rlgl.SetUniform(time, &seconds, Float, 1);
    }

    public void Shine(Daylight? light)
    {
        var colours = stackalloc Vector4[4];
        if (light is null)
            colours[0] = Vector4.One;
        else
        {
            // Factors of 1, u, v and u * v in a mix between the corners. Corners of 1, 0.5, 0.5
            // and 0.25 give 1, -0.5, -0.5 and 0.25, which add up to 0.25 at the lower right.
            var (a, b, c, d) = (Of(light.UpperLeft), Of(light.UpperRight), Of(light.LowerLeft), Of(light.LowerRight));
            (colours[0], colours[1], colours[2], colours[3]) = (a, b - a, c - a, d - b - c + a);
        }
        Rlgl.SetUniform(lights, colours, Float + 3, 4);

        static Vector4 Of(Engine.Drawing.Color colour) => new(colour.R, colour.G, colour.B, 1);
    }

    /// Sets every value: the drawable's own, else the material's, else the one in the shader's text.
    public void Set(Material material, ShaderParameters? own, CardTextures textures)
    {
        // Textures take the slots from 1 on, in the order of their declarations; what is bound to
        // slot 0 stays.
        var slot = 1;
        for (var i = 0; i < parameters.Count; i++)
        {
            var parameter = parameters[i];
            var source = own?.Has(parameter.Name) == true ? own : material.Has(parameter.Name) ? material : null;
            if (parameter.Size == 0)
            {
                Rlgl.ActiveTextureSlot(slot);
                textures.Use(source?.GetTexture(parameter.Name) ?? Texture.White);
                Rlgl.SetUniform(parameter.Location, &slot, Int, 1);
                slot++;
            }
            else
            {
                var value = source?.GetVector(parameter.Name) ?? parameter.Default;
                // The kind decides how many of the four numbers are read: a vec2 takes X and Y.
                Rlgl.SetUniform(parameter.Location, &value, Float + parameter.Size - 1, 1);
            }
        }
        // Otherwise the next texture to be bound would land in the last slot used here.
        if (slot > 1)
            Rlgl.ActiveTextureSlot(0);
        Check(material);
    }

    /// A name that the shader does not have is a slip of the pen: it would silently do nothing.
    void Check(Material material)
    {
        if (material.Shader != name)
            return; // Stands in for one that did not compile.
        // Only the material's names are looked at, not those of the drawable's own values.
        foreach (var (asked, _, _) in material.Values)
        {
            var known = false;
            for (var i = 0; i < parameters.Count && !known; i++)
                known = parameters[i].Name == asked;
            if (!known && complainedAbout.Add(asked))
                Log.Error($"The shader {name} has no value \"{asked}\" (or does not use it)");
        }
    }

    int Location(string of)
    {
        fixed (byte* text = Encoding.UTF8.GetBytes(of + '\0'))
            return Rlgl.GetLocationUniform(id, (sbyte*)text);
    }

    /// <summary>
    /// "1.0, 0.5" gives (1, 0.5, 0, 0). A single number fills all four, as vec3(0.5) does in a
    /// shader; no text gives zeros, and numbers after the fourth are dropped.
    /// </summary>
    static Vector4 ReadDefault(string text)
    {
        var value = Vector4.Zero;
        var at = 0;
        foreach (Match number in Number().Matches(text))
            if (at < 4)
                value[at++] = float.Parse(number.Value, CultureInfo.InvariantCulture);
        if (at == 1)
            value = new Vector4(value.X);
        return value;
    }

    /// <summary>
    /// The "vec3(" before a default stays outside the value, or its 3 would be read as the first
    /// number.
    /// </summary>
    [GeneratedRegex(@"^\s*uniform\s+(?<type>sampler2D|float|vec[234])\s+(?<name>\w+)\s*(=\s*(vec\d\s*\()?(?<value>[^;)]*)\)?)?;", RegexOptions.Multiline)]
    private static partial Regex Declaration();

    [GeneratedRegex(@"-?\d*\.?\d+")]
    private static partial Regex Number();
}
