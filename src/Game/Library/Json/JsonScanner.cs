using System.Runtime.CompilerServices;
using System.Text;

namespace Cloudlift.Game.Library;

/// Goes through a JSON text piece by piece, and says where it is none.
ref struct JsonScanner(ReadOnlySpan<byte> text)
{
    readonly ReadOnlySpan<byte> text = text;

    public int Position { get; private set; }

    /// The next character that is no blank, which is where Position then stands; 0 at the end.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public byte Peek()
    {
        while (Position < text.Length)
        {
            var next = text[Position];
            if (next > ' ')
                return next;
            Position++;
        }
        return 0;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Take(char expected)
    {
        if (Peek() != expected)
            throw Mistake($"\"{expected}\" is expected");
        Position++;
    }

    /// Steps into an object or list; false when it is empty, and then it is done with.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Enter(char close)
    {
        Position++;
        if (Peek() != close)
            return true;
        Position++;
        return false;
    }

    /// Steps over the comma to the next value, or out of the object or list.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool More(char close)
    {
        var next = Peek();
        if (next != ',' && next != close)
            throw Mistake($"\",\" or \"{close}\" is expected");
        Position++;
        return next == ',';
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void SkipText()
    {
        if (Peek() != '"')
            throw Mistake("a quoted text is expected");
        var end = Position + 1;
        while (true)
        {
            var step = text[end..].IndexOfAny((byte)'"', (byte)'\\');
            if (step < 0)
                throw Mistake("a text without its closing quote begins");
            end += step + 1;
            if (text[end - 1] == '"')
                break;
            end++;
            if (end > text.Length)
                throw Mistake("a text without its closing quote begins");
        }
        Position = end;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void SkipWord(ReadOnlySpan<byte> word)
    {
        if (!text[Position..].StartsWith(word))
            throw Mistake("a value is expected");
        Position += word.Length;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void SkipNumber()
    {
        var start = Position;
        if (Position < text.Length && text[Position] == '-')
            Position++;
        var digits = SkipDigits();
        if (digits && Position < text.Length && text[Position] == '.')
        {
            Position++;
            digits = SkipDigits();
        }
        if (digits && Position < text.Length && text[Position] is (byte)'e' or (byte)'E')
        {
            Position++;
            if (Position < text.Length && text[Position] is (byte)'+' or (byte)'-')
                Position++;
            digits = SkipDigits();
        }
        if (digits)
            return;
        Position = start;
        throw Mistake("a value is expected");
    }

    /// Steps over a whole value and only looks for where it ends.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void SkipValue()
    {
        var depth = 0;
        do
        {
            switch (Peek())
            {
                case 0:
                    throw Mistake("the text ends too early");
                case (byte)'"':
                    SkipText();
                    break;
                case (byte)'{' or (byte)'[':
                    depth++;
                    Position++;
                    break;
                case (byte)'}' or (byte)']':
                    depth--;
                    Position++;
                    break;
                default:
                    // Numbers, words, commas and colons: whoever reads the value looks at them closely.
                    var step = text[Position..].IndexOfAny("\"{}[]"u8);
                    if (depth == 0)
                        step = text[Position..].IndexOfAny(",}] \n"u8);
                    Position = step < 0 ? text.Length : Position + step;
                    break;
            }
        }
        while (depth > 0);
    }

    public void Skip(int length) => Position += length;

    public void RequireEnd()
    {
        if (Peek() != 0)
            throw Mistake("the text should end");
    }

    public readonly FormatException Mistake(string what)
    {
        var rest = Encoding.UTF8.GetString(text[Position..Math.Min(Position + 20, text.Length)]);
        return new($"no JSON, {what} at character {Position + 1}: {(rest.Length > 0 ? rest : "(end)")}");
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    bool SkipDigits()
    {
        var start = Position;
        while (Position < text.Length && text[Position] is >= (byte)'0' and <= (byte)'9')
            Position++;
        return Position > start;
    }
}
