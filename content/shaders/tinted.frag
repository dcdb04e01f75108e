// The same as picture.frag for looks that only tint, fade or glow: less to do for each pixel.
void main()
{
    result = pictureAt(at) * vec4(keep.rgb, keep.a * cover.a);
}
