// A large picture far out of focus and in the dusk: what lies behind the same picture where that leaves room.
uniform vec4 _Dusk = vec4(0.04, 0.12, 0.27, 0.45); // mixed in, as far as its alpha says

void main()
{
    vec2 step = 8.0 / vec2(textureSize(picture, 0));
    vec4 sum = vec4(0.0);
    for (int y = 0; y < 8; y++)
        for (int x = 0; x < 8; x++)
        {
            vec2 from = vec2(x, y) - 3.5, weight = 4.0 - abs(from);
            sum += pictureAt(at + from * step) * weight.x * weight.y / 256.0;
        }
    result = looked(vec4(mix(sum.rgb, _Dusk.rgb, _Dusk.a), 1.0));
}
