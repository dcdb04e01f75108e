// A large picture out of focus and in the dusk: what lies behind the same picture where that leaves room.
uniform vec4 _Dusk = vec4(0.04, 0.12, 0.27, 0.45); // mixed in, as far as its alpha says

void main()
{
    // From a copy of an eighth of its size. Steps of one of its pixels leave no gaps.
    const float Copy = 3.0;
    vec2 step = exp2(Copy) / vec2(textureSize(picture, 0));
    vec4 sum = vec4(0.0);
    for (int y = 0; y < 6; y++)
        for (int x = 0; x < 6; x++)
        {
            vec2 from = vec2(x, y) - 2.5, weight = 3.0 - abs(from);
            sum += textureLod(picture, at + from * step, Copy) * weight.x * weight.y / 81.0;
        }
    result = looked(vec4(mix(sum.rgb, _Dusk.rgb, _Dusk.a), 1.0));
}
