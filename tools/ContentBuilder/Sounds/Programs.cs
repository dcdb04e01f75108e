/*
 * Runs fluidsynth to turn MIDI into a Sound, and oggenc to turn a Sound into an Ogg file. Both
 * ways go through a temporary file that is deleted even on failure, and through Run, which waits
 * for the program and turns a missing program or a bad exit code into a ContentException.
 */
using System.ComponentModel;
using System.Diagnostics;

namespace Cloudlift.ContentBuilder.Sounds;

/// The two programs that play scores and pack sounds.
static class Programs
{
    const string SoundFont = "/usr/share/sounds/sf2/FluidR3_GM.sf2";
    const string Install = "On Debian and Ubuntu: apt-get install fluidsynth fluid-soundfont-gm vorbis-tools";

    public static Sound Play(MidiFile midi, float seconds)
    {
        if (!File.Exists(SoundFont))
            throw new ContentException($"The instruments are missing: {SoundFont}. {Install}");
        // Random names keep apart the scores that SoundBuilder plays in parallel.
        var name = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        try
        {
            midi.Save(name + ".mid", seconds);
            // Rate and sample format must stay as they are: Sound.Read takes 16-bit stereo at
            // Sound.Rate for granted. Without "-ni" fluidsynth would open MIDI input and a command
            // shell.
            Run("fluidsynth", "-ni", "-q", "-g", "0.5", "-r", $"{Sound.Rate}", "-O", "s16", "-o", "synth.polyphony=512",
                "-o", "synth.reverb.room-size=0.6", "-o", "synth.reverb.level=0.5", "-o", "synth.chorus.active=0",
                "-F", name + ".wav", SoundFont, name + ".mid");
            return Sound.Read(name + ".wav");
        }
        finally
        {
            // Deleting a missing file does nothing, so a run that failed early keeps its own
            // exception.
            File.Delete(name + ".mid");
            File.Delete(name + ".wav");
        }
    }

    public static void SaveOgg(Sound sound, string file, int quality)
    {
        var wave = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName() + ".wav");
        try
        {
            sound.Save(wave);
            // A fixed serial number: the same score gives the same file.
            Run("oggenc", "-Q", "-q", $"{quality}", "-s", "1", "-o", file, wave);
        }
        finally
        {
            File.Delete(wave);
        }
    }

    static void Run(string program, params string[] arguments)
    {
        try
        {
            var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
            using var process = Process.Start(start)!;
            // Output is drained while errors are read; a full pipe would otherwise block the
            // program, and ReadToEnd would wait forever.
            process.OutputDataReceived += static (_, _) => { };
            process.BeginOutputReadLine();
            var errors = process.StandardError.ReadToEnd();
            process.WaitForExit();
            if (process.ExitCode != 0)
                throw new ContentException($"{program} failed: {errors.Trim()}");
        }
        catch (Win32Exception error)
        {
            // Process.Start throws this when it cannot start the program.
            throw new ContentException($"The program \"{program}\" is missing. {Install}", error);
        }
    }
}
