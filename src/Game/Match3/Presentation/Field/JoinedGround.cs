using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Match3;

/// One surface over many cells of the board, by day or by night as the player likes it.
/// <param name="name">of its tiles: content/art/NAME_light and NAME_dark</param>
public abstract class JoinedGround(string name, int order) : Component
{
    [Inject] readonly Board board = null!;
    [Inject] readonly AssetStore assets = null!;
    [Inject(Optional = true)] readonly ILevelSession? session = null;

    /// Seconds in which the light changes, here and behind the board.
    public const float Dusk = 0.7f;

    readonly HashSet<Cell> cells = [];
    readonly MeshRenderer surface = new(new Mesh()) { SortingOrder = order };
    JoinedTiles? tiles;
    SceneObject? before;

    protected Board Board => board;

    protected override void Created()
    {
        if (session is null)
            return;
        session.OnSkin += UpdateSkin;
        WhenGone(() => session.OnSkin -= UpdateSkin);
    }

    protected void CalcMesh(IEnumerable<Cell> covered)
    {
        cells.Clear();
        cells.UnionWith(covered);
        Draw();
    }

    /// What it was like lies over it for so long, and fades.
    void UpdateSkin()
    {
        before?.Destroy();
        before = null;
        if (surface.Object is not null)
        {
            var fading = new MeshRenderer(surface.Mesh, surface.Texture) { SortingOrder = order };
            Object.Add(before = new SceneObject("Before", fading) { Position = new(0, 0, -0.001f) });
            surface.Mesh = new();
            Run(Fade(before, fading));
        }
        tiles = null;
        Draw();
    }

    IEnumerator<Wait> Fade(SceneObject whole, MeshRenderer fading)
    {
        while (fading.Opacity > 0)
        {
            yield return Wait.Frame;
            if (!whole.IsAlive)
                yield break;
            fading.Opacity = Math.Max(0, fading.Opacity - Time.UnscaledDelta / Dusk);
        }
        whole.Destroy();
    }

    void Draw()
    {
        // Most levels have no sand.
        if (surface.Object is null)
        {
            if (cells.Count == 0)
                return;
            Object.Add(surface);
        }
        tiles ??= new(assets.Content, $"{name}_{(session?.SkinTone == SkinTone.Dark ? "dark" : "light")}");
        tiles.Draw(surface.Mesh, cells, board.Positions);
        surface.Texture = tiles.Texture;
    }
}
