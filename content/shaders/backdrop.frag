// Covers the screen except for a rectangle, with soft edges. All in shares of the screen.
uniform vec4 MinMax = vec4(0.0, 0.0, 1.0, 1.0);  // left, bottom, right, top
uniform vec4 Fadeout = vec4(0.01);               // width of each edge: left, bottom, right, top

void main()
{
    vec2 place = pixel / targetSize;
    vec4 fade = max(Fadeout, vec4(0.00001));
    vec2 low = clamp((place - MinMax.xy) / fade.xy, 0.0, 1.0);
    vec2 high = clamp((MinMax.zw - place) / fade.zw, 0.0, 1.0);
    result = looked(pictureAt(at)) * (1.0 - low.x * low.y * high.x * high.y);
}
