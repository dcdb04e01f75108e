using System.Numerics;
using Cloudlift.Engine.Assets;

namespace Cloudlift.Engine.Tests;

public class JsonFileTests
{
    static readonly JsonFile Format = new(new JsonFile.Form(typeof(Vector2), typeof(float[]),
        pair => pair is float[] and [var x, var y] ? new Vector2(x, y) : throw new FormatException("A place is [x, y]")));

    enum Season { Spring, LateSummer }

    sealed record Tree(string Name, Vector2 At = default, float Height = 2.5f)
    {
        public Season? Blooms { get; init; }
        public int[] Years { get; init; } = [1];
        public Dictionary<int, Tree> Neighbours { get; init; } = [];
        public int Age => Years.Length;
    }

    [Fact]
    public void What_is_left_out_stays_as_in_a_new_object()
    {
        var tree = Format.Parse<Tree>("""
            // By the river.
            {
              "name": "Elm", "at": [1, 2.5], "blooms": "lateSummer",
              "neighbours": { "7": { "name": "Oak", "years": [3, 4,], "height": 1 }, },
            }
            """, "trees.json");
        Assert.Equal(("Elm", new Vector2(1, 2.5f), 2.5f, Season.LateSummer), (tree.Name, tree.At, tree.Height, tree.Blooms));
        Assert.Equal([1], tree.Years);
        var neighbour = tree.Neighbours[7];
        Assert.Equal(("Oak", default(Vector2), 1f, null), (neighbour.Name, neighbour.At, neighbour.Height, neighbour.Blooms));
        Assert.Equal([3, 4], neighbour.Years);
    }

    [Theory]
    [InlineData("{ \"name\": \"Elm\",\n  \"hieght\": 3 }", 2, "no \"hieght\" here, only name, at, height")]
    [InlineData("{ \"age\": 3 }", 1, "no \"age\"")]
    [InlineData("{\n\n \"at\": [1] }", 3, "A place is [x, y]")]
    [InlineData("{ \"years\": [1,\n 2.5] }", 2, "a whole number")]
    [InlineData("{ \"height\": null }", 1, "a number")]
    [InlineData("{ \"height\": 3,\n \"height\": 4 }", 2, "\"height\" stands here twice")]
    [InlineData("{ \"height\": 3e38 }", 1, "a number, up to")]
    [InlineData("{ \"years\": null }", 1, "a list")]
    [InlineData("{ \"neighbours\": {\n \"7\": null } }", 2, "an object")]
    [InlineData("{ \"name\": \"Elm\", \"neighbours\": {\n \"7\": {\n } } }", 2, "\"name\" is missing")]
    [InlineData("{ \"blooms\": \"winter\" }", 1, "one of spring, lateSummer")]
    [InlineData("{ \"neighbours\": { \"oak\": {} } }", 1, "\"oak\" is no number")]
    [InlineData("{ \"name\": \"Elm\"\n", 2, "never closed")]
    [InlineData("{ \"name\": \"Elm\"\n \"height\": 3 }", 2, "a comma is missing")]
    [InlineData("{ \"name\": \"Elm,\n \"height\": 3 }", 1, "a quotation mark is missing")]
    [InlineData("{ \"name\": \"Elm\" }\n{}", 2, "end")]
    [InlineData("{ \"name: \"Elm\" }", 1, "a quotation mark is missing")]
    [InlineData("{ “name”: \"Elm\" }", 1, "quotation marks are straight")]
    [InlineData("{ \"name\": “Elm” }", 1, "quotation marks are straight")]
    [InlineData("{ \"height\": 3,5 }", 1, "a number has a point")]
    [InlineData("{\n<<<<<<< mine\n \"height\": 3 }", 2, "two versions of the file")]
    [InlineData("", 1, "the file is empty")]
    public void A_mistake_is_named_with_its_place(string text, int line, string reason)
    {
        var mistake = Assert.Throws<InvalidDataException>(() => Format.Parse<Tree>(text, "trees.json"));
        Assert.StartsWith($"trees.json, line {line}, column ", mistake.Message);
        Assert.Contains(reason, mistake.Message);
    }
}
