using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;
using Cloudlift.Engine.Sound.Music;

namespace Cloudlift.Game;

/// Offers sounds and music to all scenes; what plays goes on while they change. It needs the core services.
public static class SoundInstaller
{
    public static void Install(Stage stage)
    {
        var sounds = new SoundController();
        var music = new MusicController { Output = stage.Container.Get<Mixer>().FindGroup("Music") };
        stage.Container.Bind(sounds);
        stage.Container.Bind(music);
        stage.Keep(stage.Place(new SceneObject("Sound", sounds, music)));
    }
}
