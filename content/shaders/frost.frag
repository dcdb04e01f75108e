// A small picture of the scene, out of focus and in the dusk: what lies behind windows.
uniform vec4 _Dusk = vec4(0.04, 0.12, 0.27, 0.57); // mixed in, as far as its alpha says

void main()
{
    // Steps of one pixel leave no gaps, which would show as a lattice once the picture is stretched.
    vec2 step = 1.0 / vec2(textureSize(picture, 0));
    vec4 weight = vec4(1.0, 3.0, 3.0, 1.0) / 8.0, sum = vec4(0.0);
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 4; x++)
            sum += pictureAt(at + (vec2(x, y) - 1.5) * step) * weight[x] * weight[y];
    result = looked(vec4(mix(sum.rgb, _Dusk.rgb, _Dusk.a), 1.0));
}
