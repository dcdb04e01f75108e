// The same as picture.frag for pictures of one colour, such as shadows: less to do for each pixel.
void main()
{
    result = pictureAt(at).a * vec4(cover.rgb, keep.a * cover.a);
}
