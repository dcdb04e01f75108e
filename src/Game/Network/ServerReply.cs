using Cloudlift.Game.Library;

namespace Cloudlift.Game.Network;

/// What came back: the answer, or why there is none.
public readonly record struct ServerReply(bool IsFailed, string Text)
{
    /// Absent when the answer is no document.
    public Json Document { get; } = IsFailed ? default : Parse(Text);

    /// What the server says to the first question. Absent when it says nothing.
    public Json Result
    {
        get
        {
            foreach (var answer in Document["results"].Children)
                return answer["result"];
            return default;
        }
    }

    /// The server refuses, in whatever words. Such an answer may be well-formed otherwise.
    public bool IsError => IsFailed || Text.Contains("error", StringComparison.OrdinalIgnoreCase) || Document is not { IsObject: true, IsEmpty: false };

    static Json Parse(string text)
    {
        try
        {
            return Json.Parse(text);
        }
        catch (FormatException)
        {
            return default;
        }
    }
}
