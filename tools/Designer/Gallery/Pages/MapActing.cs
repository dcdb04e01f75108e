using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery.Pages;

/// What people can do in scenes, a row for each, as large as on the map. Every second row shows the other half of a movement first.
abstract class ActingPage(string view) : IGalleryPage
{
    const float Pause = 0.45f;

    static readonly string[] people = ["mara", "timo", "otto", "finn", "agatha", "biscuit", "wisp"];
    static readonly string[] poses = ["sit", "nap", "look_up", "point", "pull", "push", "cheer", "shush", "reach", "tiptoe", "startled", "hug", "salute", "sleepwalk", "sink", "chew", "slide"];

    [Inject] readonly Pictures pictures = null!;

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Size = 5, Background = Color.Parse("#86bf62") });
        for (var row = 0; row < people.Length; row++)
        {
            var column = 0;
            yield return Show(pictures[$"people/{people[row]}_stand{view}"], null);
            foreach (var pose in poses)
                if (pictures.Find($"people_acting/{people[row]}_{pose}{view}") is { } picture)
                    yield return Show(picture, pictures.Find($"people_acting/{people[row]}_{pose}2{view}"));

            SceneObject Show(Sprite picture, Sprite? second)
            {
                var person = new SceneObject(people[row], new SpriteRenderer(picture), new Movement(picture, second ?? picture, row % 2)) { Position = new(column++ * 1.16f - 8.1f, 3.45f - row * 1.4f, 0) };
                person.Add(new SceneObject("Shadow", new SpriteRenderer(pictures[$"people/{people[row]}_stand_shadow"]) { SortingOrder = -1, Opacity = 0.5f }));
                return person;
            }
        }
    }

    sealed class Movement(Sprite first, Sprite second, int ahead) : Component, IUpdated
    {
        public void Update() => Object.Need<SpriteRenderer>().Sprite = ((int)(Time.Now / Pause) + ahead) % 2 == 0 ? first : second;
    }
}

sealed class MapActing() : ActingPage("");
sealed class MapActingAway() : ActingPage("_away");
