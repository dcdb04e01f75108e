// A light rim around the picture, which needs an empty margin of at least the rim's width.
uniform vec4 _GlowColor = vec4(1.0);
uniform float _GlowWidth = 6.0;     // in pixels of the picture
uniform float _GlowStrength = 1.0;  // from 0 to 1

void main()
{
    vec2 reach = _GlowWidth / vec2(textureSize(picture, 0));
    float near = 0.0;
    for (int i = 0; i < 12; i++)
    {
        float angle = float(i) * 0.5236;
        vec2 way = vec2(cos(angle), sin(angle)) * reach;
        near += texture(picture, at + way).a + texture(picture, at + way * 0.5).a;
    }
    // Full right at the edge, fading outwards.
    float rim = smoothstep(0.0, 0.7, near / 24.0) * _GlowStrength * _GlowColor.a * tint.a;
    result = looked(pictureAt(at));
    result += vec4(_GlowColor.rgb * light, 1.0) * rim * (1.0 - result.a);
}
