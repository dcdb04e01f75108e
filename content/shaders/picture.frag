void main()
{
    result = looked(pictureAt(at));
}
