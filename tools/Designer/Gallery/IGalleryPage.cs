using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery;

/// One thing worth looking at, by itself. A class in `Pages/` is found by its name: `BoardPieces` opens with `Designer page BoardPieces`.
/// Members marked [Inject] are filled before the page is built.
public interface IGalleryPage
{
    /// The page's objects, a camera among them.
    IEnumerable<SceneObject> Build();

    /// When its picture is taken, counted from its first frame.
    float SecondsToPicture => 0.5f;

    /// What `--film` saves: seconds from its first frame, how long, and how far apart the pictures are.
    (float From, float Length, float Each) Film => (Math.Max(SecondsToPicture - 0.5f, 0), 2, 0.05f);
}
