// Covers the picture with one colour and lights it up with another, both as far as their alpha says.
uniform vec4 _FillColor = vec4(0.0);
uniform vec4 _LightColor = vec4(0.0);

void main()
{
    vec4 color = pictureAt(at);
    color.rgb = mix(color.rgb, _FillColor.rgb * color.a, _FillColor.a);
    color.rgb += _LightColor.rgb * _LightColor.a * color.a;
    result = looked(min(color, vec4(color.a)));
}
