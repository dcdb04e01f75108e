namespace Cloudlift.Engine.Drawing;

/// Shows a mesh on its object's place.
public sealed class MeshRenderer(Mesh mesh, Texture? texture = null) : Drawable
{
    public Mesh Mesh { get; set; } = mesh;

    /// None is plain colour.
    public Texture? Texture { get; set; } = texture;

    protected internal override Texture MainTexture => Texture ?? Texture.White;

    protected internal override void Draw(DrawList list)
    {
        list.Use(MainTexture, Material, Own);
        list.Mesh(Mesh, Object.WorldMatrix, Look);
    }
}
