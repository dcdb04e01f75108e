/*
 * Compares what VoiceMixer plays of long sounds, sample by sample, with the same file decoded in
 * one go. AssertHeard does the comparing: it lets the mixer decode, mixes a buffer and follows
 * along in the whole sound, passing over silence on both sides. Other tests hold the decoder back
 * to see when voices free their places, or give it damaged files. Sounds are stereo with left and
 * right in turn, so an index into samples is twice the frame.
 */
using System.Diagnostics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Desktop;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Sound;

namespace Cloudlift.Window.Tests;

/// What lasts long is decoded in pieces while it plays, and nobody hears that.
public sealed class LongSoundTests : IDisposable
{
    /// <summary>
    /// Also part of the expected value: a sample of 16384 should come out as about 0.25.
    /// </summary>
    const float Volume = 0.5f;

    readonly string file = Path.ChangeExtension(Path.GetTempFileName(), ".ogg");

    /// <summary>
    /// Runs after every test, also those that never wrote the file: File.Delete accepts that it is
    /// missing.
    /// </summary>
    public void Dispose() => File.Delete(file);

    /// <summary>
    /// Longer than ten seconds, so that a start at second 7 lies inside each of them.
    /// </summary>
    static string[] LongSounds() => [.. Directory.GetFiles(Path.Combine(Folder.Content().Root, "sounds"), "*.ogg", SearchOption.AllDirectories).Where(file => AudioClip.FromFile(file).Length > 10)];

    static short[] Whole(string file)
    {
        // The samples are copied within the callback, since a span can't be kept beyond it.
        short[] sound = [];
        SoundFile.Decode(file, File.ReadAllBytes(file), samples => sound = samples.ToArray());
        return sound;
    }

    static readonly AudioClip brief = AudioClip.FromFile(Path.Combine(Folder.Content().Root, "sounds", "board", "Swipe_1.ogg"));

    /// A loop leaves out what isn't decoded in time. This takes its turn between other work: after the second, what the mixer needs next is there.
    static void LetDecode(VoiceMixer mixer)
    {
        mixer.Prepare(brief).Wait();
        mixer.Prepare(brief).Wait();
    }

    /// Silent moments count on neither side.
    static void AssertHeard(VoiceMixer mixer, short[] sound, int at, int frames)
    {
        const int FadingIn = 500;
        var buffer = new float[2000];
        var waiting = Stopwatch.StartNew();
        for (var heard = 0; heard < frames;)
        {
            // The minute begins again with each frame heard, so it limits a silence and not the
            // whole comparison.
            Assert.True(waiting.Elapsed < TimeSpan.FromMinutes(1), "nothing more is heard");
            LetDecode(mixer);
            mixer.Mix(buffer);
            for (var i = 0; i < buffer.Length; i += 2)
            {
                if (buffer[i] == 0 && buffer[i + 1] == 0)
                    continue;
                // Needs a sound with at least one frame that isn't silent, or the search would go
                // round forever.
                while (sound[at] == 0 && sound[at + 1] == 0)
                    at = (at + 2) % sound.Length;
                // The first 501 frames heard, 0 to 500, only move the position on. After that the
                // floats must be exactly equal, so the expected value is calculated in one fixed
                // way.
                if (heard++ > FadingIn && (buffer[i], buffer[i + 1]) != (sound[at] * (Volume / short.MaxValue), sound[at + 1] * (Volume / short.MaxValue)))
                    Assert.Fail($"It differs {at / 2f / VoiceMixer.Rate} seconds after the beginning, which is what was heard {heard / (float)VoiceMixer.Rate} seconds after the start.");
                at = (at + 2) % sound.Length;
                waiting.Restart();
            }
        }
    }

    /// <summary>
    /// Counts only frames that aren't silent, the same measure by which AssertHeard counts.
    /// </summary>
    static int Frames(short[] sound) => Enumerable.Range(0, sound.Length / 2).Count(i => sound[i * 2] != 0 || sound[i * 2 + 1] != 0);

    [Fact]
    public void Every_long_sound_of_the_game_plays_as_if_it_were_decoded_whole_from_its_middle_over_its_end_and_on()
    {
        var files = LongSounds();
        Assert.NotEmpty(files);
        Parallel.ForEach(files, file =>
        {
            var sound = Whole(file);
            var mixer = new VoiceMixer(SoundFile.Decode);
            const int Begin = 7 * VoiceMixer.Rate;
            mixer.Play(AudioClip.FromFile(file), 7, loop: true, Volume, priority: 0);
            // One full round and a second more: from second 7 over the end, through the beginning
            // and past where it started.
            AssertHeard(mixer, sound, Begin * 2, Frames(sound) + VoiceMixer.Rate);
        });
    }

    [Fact]
    public async Task Who_ends_or_is_stopped_while_still_being_decoded_gives_its_place_away()
    {
        using var goesOn = new ManualResetEventSlim();
        // No decoding gets further than this gate until the test opens it, so every voice below is
        // still waiting for its samples.
        var mixer = new VoiceMixer((file, content, take) =>
        {
            goesOn.Wait();
            SoundFile.Decode(file, content, take);
        });
        var clip = AudioClip.FromFile(LongSounds()[0]);
        for (var i = 0; i < VoiceMixer.MaxVoices / 2; i++)
        {
            // One is stopped at once, the other has a single second left: the two ways to give up
            // a place, in equal numbers.
            mixer.Stop(mixer.Play(clip, 0, loop: true, Volume, priority: 0));
            mixer.Play(clip, clip.Length - 1, loop: false, Volume, priority: 0);
        }
        bool AreAllPlacesFree()
        {
            // A voice's place can only be seen to be free after mixing, so each question mixes
            // 1000 frames first.
            mixer.Mix(new float[2000]);
            // Each less important than those before, so that it takes no place of theirs.
            return Enumerable.Range(10, VoiceMixer.MaxVoices).All(i => mixer.Play(brief, brief.Length, loop: false, Volume, priority: -i) != 0);
        }
        Assert.False(AreAllPlacesFree());
        goesOn.Set();
        await mixer.Prepare(brief);
        // Asked repeatedly, because the last second of each clip passes only 1000 frames at a
        // time.
        Assert.True(SpinWait.SpinUntil(AreAllPlacesFree, TimeSpan.FromMinutes(1)));
    }

    /// Cut off, and without what its decoder has to know.
    [Fact]
    public void A_damaged_file_is_heard_as_far_as_it_can_be()
    {
        var whole = File.ReadAllBytes(LongSounds()[0]);
        File.WriteAllBytes(file, whole[..(whole.Length / 2)]);
        var mixer = new VoiceMixer(SoundFile.Decode);
        // What the decoder makes of the cut file in one go is the measure here, not the first half
        // of the full sound.
        var half = Whole(file);
        mixer.Play(AudioClip.FromFile(file), 0, loop: true, Volume, priority: 0);
        AssertHeard(mixer, half, 0, Frames(half) + VoiceMixer.Rate);

        using var log = Log.Capture();
        whole.AsSpan(100, 3000).Clear();
        File.WriteAllBytes(file, whole);
        // A new mixer, because the same path now holds other content.
        mixer = new VoiceMixer(SoundFile.Decode);
        mixer.Play(AudioClip.FromFile(file), 0, loop: true, Volume, priority: 0);
        // Decoding fails apart from this thread, so the error may come a while after Play. Though
        // the sound loops, it must be reported just once.
        Assert.True(SpinWait.SpinUntil(() => log.Errors.Any(), TimeSpan.FromMinutes(1)));
        Assert.Contains(file, Assert.Single(log.Errors));
    }
}
