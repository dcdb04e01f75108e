/*
 * Collects notes as MIDI messages at absolute ticks, in any order, until Save sorts them into a
 * single track. Begin forgets which instrument has which channel, but keeps the messages; call it
 * before the notes of each take, with the time at which that take's instruments are to be set up.
 * Add seats an instrument when its first note comes.
 */
namespace Cloudlift.ContentBuilder.Sounds;

/// Notes in seconds, written as a MIDI file.
public sealed class MidiFile
{
    const int TicksPerSecond = 960;

    /// <summary>
    /// Order settles what shares a tick: set-up (-1), note ends (0), note starts (1), the closing
    /// message (2). A key struck again just as it ends would otherwise be silenced.
    /// </summary>
    readonly List<(int Tick, int Order, byte[] Message)> events = [];
    readonly Dictionary<int, int> channels = [];
    float since;

    /// A new take: there are only sixteen channels, so it seats its instruments afresh.
    public void Begin(float at)
    {
        channels.Clear();
        since = at;
    }

    public void Add(int instrument, int key, float start, float length, float loud, float side = 0)
    {
        var channel = Channel(instrument, side);
        // At least 1, because a note start with velocity 0 counts as a note end.
        var velocity = (byte)Math.Clamp(loud * 127, 1, 127);
        At(start, 1, [(byte)(0x90 | channel), (byte)key, velocity]);
        At(start + Math.Max(0.02f, length), 0, [(byte)(0x80 | channel), (byte)key, 0]);
    }

    /// Every instrument has a channel of its own; drums always have the tenth.
    int Channel(int instrument, float side)
    {
        if (channels.TryGetValue(instrument, out var channel))
            return channel;
        // Channels count from 0, so 9 is the tenth. A sixteenth instrument besides the drums makes
        // First throw.
        channel = instrument == Notes.Drums ? 9 : Enumerable.Range(0, 16).First(free => free != 9 && !channels.ContainsValue(free));
        channels[instrument] = channel;
        if (instrument != Notes.Drums)
            At(since, -1, [(byte)(0xC0 | channel), (byte)instrument]);
        // Side -1 gives 1, 0 gives 64, 1 gives 127; an instrument's first note in a take decides.
        At(since, -1, [(byte)(0xB0 | channel), 10, (byte)Math.Clamp(64 + side * 63, 0, 127)]);
        return channel;
    }

    void At(float seconds, int order, byte[] message) =>
        events.Add(((int)MathF.Round(Math.Max(0, seconds) * TicksPerSecond), order, message));

    /// "end" keeps the sound running until the last notes have faded.
    public void Save(string file, float end)
    {
        var track = new MemoryStream();
        track.Write([0x00, 0xFF, 0x51, 0x03, 0x0F, 0x42, 0x40]);    // a beat is a second
        var last = 0;
        At(end, 2, [0xB0, 7, 100]);
        foreach (var (tick, _, message) in events.OrderBy(e => e.Tick).ThenBy(e => e.Order))
        {
            Length(track, tick - last);
            track.Write(message);
            last = tick;
        }
        track.Write([0x00, 0xFF, 0x2F, 0x00]);

        using var stream = File.Create(file);
        stream.Write("MThd"u8);
        stream.Write([0, 0, 0, 6, 0, 0, 0, 1, TicksPerSecond >> 8, TicksPerSecond & 255]);
        stream.Write("MTrk"u8);
        var size = (int)track.Length;
        // The size, highest byte first, precedes the track, which is therefore built in memory.
        stream.Write([(byte)(size >> 24), (byte)(size >> 16), (byte)(size >> 8), (byte)size]);
        track.WriteTo(stream);
    }

    static void Length(Stream stream, int value)
    {
        // Seven bits a byte, highest first, with 128 marking that more follow: 960 becomes 135,
        // 64.
        for (var shift = 21; shift > 0; shift -= 7)
            if (value >> shift != 0)
                stream.WriteByte((byte)(value >> shift & 127 | 128));
        stream.WriteByte((byte)(value & 127));
    }
}
