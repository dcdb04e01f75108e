// Covers everything except where the mask lies. The mask's edges can keep their width, as in a stretched picture.
uniform sampler2D _MaskTex;
uniform vec4 _MaskTex_ST = vec4(0.0);      // from the place on the screen (0 to 1) to the place in the mask: factor, then offset
uniform vec4 _MaskTex_SliceX = vec4(0.0);  // left and right edge as shares of the mask, its stretched width in mask widths, 1 when used
uniform vec4 _MaskTex_SliceY = vec4(0.0);  // the same from bottom to top

float sliced(float place, vec4 slice)
{
    if (slice.w == 0.0)
        return place;
    float along = place * slice.z;
    if (along < slice.x)
        return along;
    if (along > slice.z - slice.y)
        return 1.0 - (slice.z - along);
    return mix(slice.x, 1.0 - slice.y, (along - slice.x) / max(slice.z - slice.x - slice.y, 0.0001));
}

void main()
{
    vec2 place = pixel / targetSize * _MaskTex_ST.xy + _MaskTex_ST.zw;
    float hole = 0.0;
    if (_MaskTex_ST.x != 0.0 && place == clamp(place, 0.0, 1.0))
    {
        vec2 inMask = vec2(sliced(place.x, _MaskTex_SliceX), sliced(place.y, _MaskTex_SliceY));
        hole = textureLod(_MaskTex, vec2(inMask.x, 1.0 - inMask.y), 0.0).a;
    }
    result = looked(pictureAt(at)) * (1.0 - hole);
}
