// The same as picture.frag for pictures that are shown as they are.
void main()
{
    result = pictureAt(at);
}
