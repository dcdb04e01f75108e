using System.Globalization;

namespace Cloudlift.Designer;

/// What stands behind a command: "--name value", or "--name" alone for a switch.
sealed class Options
{
    readonly Dictionary<string, string> values = [];

    public Options(ReadOnlySpan<string> words, params ReadOnlySpan<string> known)
    {
        for (var i = 0; i < words.Length; i++)
        {
            var name = words[i];
            if (!known.Contains(name))
                throw new UsageException($"There is no option \"{name}\" here, only {string.Join(", ", known.ToArray())}");
            var hasValue = name is not ("--json" or "--clever" or "--boosters" or "--ends");
            if (hasValue && i + 1 == words.Length)
                throw new UsageException($"{name} needs a value");
            values[name] = hasValue ? words[++i] : "";
        }
    }

    public bool Has(string name) => values.ContainsKey(name);

    public string Text(string name, string otherwise) => values.GetValueOrDefault(name, otherwise);

    /// Of a window, such as 600x900.
    public static (int Width, int Height) Size(string text) =>
        text.Split('x') is [var across, var up] && int.TryParse(across, out var width) && int.TryParse(up, out var height) && width > 0 && height > 0
            ? (width, height)
            : throw new UsageException("--size needs width and height, such as 600x900.");

    public int Number(string name, int otherwise, int atLeast = int.MinValue)
    {
        if (!values.TryGetValue(name, out var text))
            return otherwise;
        return int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) && number >= atLeast
            ? number
            : throw new UsageException($"{name} needs a whole number{(atLeast > int.MinValue ? $" of at least {atLeast}" : "")}, not \"{text}\"");
    }
}

/// The command was not written as it should be.
sealed class UsageException(string message) : Exception(message);
