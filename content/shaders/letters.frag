// The texture holds distances to the letter's edge: 0.5 on it, more inside. The edge is drawn
// one screen pixel wide, whatever the size.
void main()
{
    float distance = texture(picture, at).r;
    float soft = max(fwidth(distance) * 0.7, 0.001);
    float face = smoothstep(0.5 - soft, 0.5 + soft, distance);
    float edge = 0.5 - 0.5 * extra.w;
    float body = extra.w > 0.0 ? smoothstep(edge - soft, edge + soft, distance) : face;
    float alpha = mix(fill.a, tint.a, face) * body * extra.x * (255.0 / 128.0);
    result = vec4(light * mix(fill.rgb, tint.rgb, extra.w > 0.0 ? face : 1.0) * alpha, alpha);
}
