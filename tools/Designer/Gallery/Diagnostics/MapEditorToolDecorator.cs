using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery.Diagnostics;

/// Paints an island with copies of one thing.
public interface IPrefabBrushTool
{
    SceneObject? ObjectToSetAsParent { get; set; }
    SceneObject? ObjectToCopy { get; set; }
    bool IsBrushMode { get; set; }
    void Repaint();
    IReadOnlyCollection<MapCell>? Tiles { get; }
}

/// What the brush paints with, and where its copies go: one for the whole process, whichever tool is attached.
public sealed class MapEditorToolDecorator
{
    static readonly MapCell[] usualTiles = [new(1, 1)];
    static MapEditorToolDecorator? instance;

    public static MapEditorToolDecorator GetInstance() => instance ??= new();

    public IPrefabBrushTool? BrushTool { get; set; }
    public SceneObject? ObjectToSetAsParent { get; set; }
    public SceneObject? ObjectToCopy { get; set; }

    /// Without a tool the brush counts as on.
    public static bool IsOffBrushMode => GetInstance().BrushTool is { IsBrushMode: false };
    public static IReadOnlyCollection<MapCell> Tiles => GetInstance().BrushTool?.Tiles ?? [.. usualTiles];
    public static bool IsDrawSampleObject => GetInstance().BrushTool is { ObjectToSetAsParent: not null, ObjectToCopy: not null };

    public void SetParentBrushObject(SceneObject? parent)
    {
        ObjectToSetAsParent = parent;
        if (BrushTool is null)
            return;
        BrushTool.ObjectToSetAsParent = parent;
        BrushTool.Repaint();
    }

    public void SetCopyBrushObject(SceneObject? copied)
    {
        ObjectToCopy = copied;
        if (BrushTool is null)
            return;
        BrushTool.ObjectToCopy = copied;
        BrushTool.Repaint();
    }
}
