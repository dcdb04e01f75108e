// A small picture of the scene, out of focus and in the dusk: what lies behind windows.
uniform vec4 _Dusk = vec4(0.04, 0.12, 0.27, 0.57); // mixed in, as far as its alpha says

void main()
{
    // Between pixels colours blend by themselves, so few steps reach far.
    vec2 near = 1.5 / vec2(textureSize(picture, 0)), far = 2.0 * near;
    vec4 sum = pictureAt(at) * 2.0;
    for (int i = 0; i < 4; i++)
    {
        vec2 side = vec2(i / 2 * 2 - 1, i % 2 * 2 - 1);
        sum += pictureAt(at + side * near) * 1.5 + pictureAt(at + vec2(side.x + side.y, side.x - side.y) * 0.5 * far) ;
    }
    result = looked(vec4(mix(sum.rgb / 12.0, _Dusk.rgb, _Dusk.a), 1.0));
}
