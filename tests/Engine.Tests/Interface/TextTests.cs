/*
 * Checks the way from a marked string to letters on the screen. RichText.Read turns text into a
 * list of letters, TextBlock breaks that list into lines and places it, and Label does both within
 * an area, while the last tests look at the fonts themselves. Read and LettersInLines wrap the
 * first two steps, so that the cases can be written as short strings. Labels need the fonts bound
 * in the stage's container before they are added.
 */
using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Text;

namespace Cloudlift.Engine.Tests.Interface;

public class TextTests
{
    readonly Fonts fonts = new(Folder.Content());
    readonly Sprite coin = new(Texture.FromPixels("coin", 20, 10));

    Font Plain => fonts["Nunito-Bold"];
    Font Heavy => fonts["Nunito-Black"];

    List<Letter> Read(string text, bool hasMarks = true)
    {
        var letters = new List<Letter>();
        // The base size is 10, and "coin" is the only picture that can be found; for other names
        // the lookup returns null.
        RichText.Read(text, new TextStyle(Plain, Heavy, 10), letters, name => name == "coin" ? coin : null, hasMarks);
        return letters;
    }

    /// <summary>
    /// A mark that cannot be followed, such as an unknown picture or colour, stays as text, while a
    /// closing mark with nothing to close vanishes. Percentages refer to the size around them: 50%
    /// of 20 is the base size of 10 again, so b shows no size. An emoji is one letter, although it
    /// takes two chars.
    /// </summary>
    [Theory]
    [InlineData("ab", "a b")]
    [InlineData("a<b>b</b>c", "a b:heavy c")]
    [InlineData("<color=#ff0000>a<color=#0000ff>b</color>c</color>d", "a:red b:blue c:red d")]
    [InlineData("<size=20>a<size=50%>b</size></size>c", "a:20 b c")]
    [InlineData("a<sprite=coin>b<br>c", "a coin b / c")]
    [InlineData("1 < 2 > 0", "1 _ < _ 2 _ > _ 0")]
    [InlineData("<sprite=none></b>a<color=red>", "< s p r i t e = n o n e > a < c o l o r = r e d >")]
    [InlineData("😀<", "😀 <")]
    public void Marks_change_the_letters_they_hold_and_the_rest_stays_text(string text, string expected)
    {
        var shown = Read(text).Select(l =>
            (l.Picture is not null ? "coin" : l.Character switch { '\n' => "/", ' ' => "_", _ => char.ConvertFromUtf32(l.Character) })
            + (l.Font == Heavy ? ":heavy" : "")
            + (l.Size == 10 ? "" : $":{l.Size}")
            + (l.Color is not { } color ? "" : color.R == 1 ? ":red" : ":blue"));
        Assert.Equal(expected, string.Join(' ', shown));
    }

    /// An update that was interrupted, or a full disk.
    [Theory]
    [InlineData(0)]
    [InlineData(40)]
    [InlineData(20_000)]
    [InlineData(-100)]
    public void A_font_that_was_cut_off_is_named_and_another_takes_its_place(int end)
    {
        var copy = new Folder(Directory.CreateTempSubdirectory("fonts-").FullName);
        copy.Write("fonts/Nunito-Black.ttf", Folder.Content().Read("fonts/Nunito-Black.ttf"));
        // A negative end counts from the back, so -100 drops the last 100 bytes, and 0 leaves an
        // empty file.
        copy.Write("fonts/Nunito-Bold.ttf", Folder.Content().Read("fonts/Nunito-Bold.ttf")[..(end < 0 ? ^-end : end)]);
        using var log = Log.Capture();
        // Bold is the damaged one, so the width has to be that of Black, the whole font beside it.
        // The log is captured before these fonts are made, or the error would be missed.
        Assert.Equal(Heavy.WidthOf("Good night"), new Fonts(copy)["Nunito-Bold"].WidthOf("Good night"));
        Assert.Contains("Nunito-Bold.ttf", Assert.Single(log.Errors));
        Directory.Delete(copy.Root, recursive: true);
    }

    /// <summary>
    /// Without marks the brackets count too: all eight characters become letters.
    /// </summary>
    [Fact]
    public void What_a_player_typed_is_never_a_mark() => Assert.Equal(8, Read("<b>x</b>", hasMarks: false).Count);

    /// <summary>
    /// Short words such as "a" or "и" go down with the word after them, and a dash stays with the
    /// word before it. A hyphen is used for a break only when the whole word is too long for a
    /// line: "well-known" splits at 33 but moves down whole at 63. Spaces at the end open no new
    /// line, and an empty line does not show in the counts.
    /// </summary>
    [Theory]
    [InlineData("one two three", 1000, "11")]
    [InlineData("one two three", 45, "6 5")]
    [InlineData("один два три", 45, "7 3")]
    [InlineData("one two ", 45, "6")]
    [InlineData("one\ntwo\n\nthree", 1000, "3 3 5")]
    [InlineData("well-known", 33, "5 5")]
    [InlineData("so well-known", 63, "2 10")]
    [InlineData("чай и торт", 33, "3 5")]
    [InlineData("чай на торт", 45, "3 6")]
    [InlineData("it's a cake", 33, "4 5")]
    [InlineData("one two — six", 45, "3 4 3")]
    [InlineData("aaaaaaaaaaaa", 36, "6 6")]
    public void Lines_break_between_words_and_only_a_long_word_breaks_within(string text, float width, string lettersInLines)
    {
        var letters = Read(text);
        var block = new TextBlock();
        block.Break(letters, width);
        Assert.Equal(lettersInLines, LettersInLines(block, letters));
        Assert.True(block.Size.X <= width + 0.1f);
    }

    [Fact]
    public void Centred_lines_are_about_equally_long()
    {
        var letters = Read("no word should ever stand alone here");
        var block = new TextBlock();
        block.Break(letters, 160);
        // Filling each line as far as it goes leaves "here" alone. With even set, the break comes
        // after "ever", and there are still two lines.
        Assert.Equal("26 4", LettersInLines(block, letters));
        block.Break(letters, 160, even: true);
        Assert.Equal("16 14", LettersInLines(block, letters));
    }

    [Fact]
    public void A_label_shrinks_to_its_area_but_not_below_its_smallest_size()
    {
        using var canvas = new TestCanvas();
        canvas.Stage.Container.Bind(fonts);
        var label = canvas.Add("Label", new Label("A text that is far too long for this small field") { FontSize = 40, SmallestFontSize = 12 }, new Area(200, 80));
        // The text is shrunk to fit 200 x 80. With plenty of room it returns to FontSize and grows
        // no further, and in the smallest area it stops at 12.
        Assert.InRange(label.ShownFontSize, 15, 30);
        label.Area.Size = new(900, 200);
        Assert.Equal(40, label.ShownFontSize);
        label.Area.Size = new(60, 20);
        Assert.Equal(12, label.ShownFontSize);
    }

    [Fact]
    public void An_area_fits_its_text_and_follows_it()
    {
        using var canvas = new TestCanvas();
        canvas.Stage.Container.Bind(fonts);
        var label = canvas.Add("Label", new Label("7") { FontSize = 50 }, new Area { Fit = Fit.Both, MaxWidth = 300 });
        var one = label.Area.Size;
        // WidthOf is for a font size of 1, hence the product. The area may be up to one unit wider
        // than its text, but not narrower.
        Assert.InRange(one.X - Heavy.WidthOf("7") * label.ShownFontSize, 0, 1);
        label.Text = "77";
        Assert.InRange(label.Area.Width - one.X, 20, 40);
        label.Text = "seventy-seven words in a row";
        // MaxWidth stops the growth in width, so the text wraps and the area grows in height
        // instead.
        Assert.True(label.LineCount > 1 && label.Area.Width <= 300 && label.Area.Height > 1.8f * one.Y);
    }

    [Fact]
    public void Pairs_that_leave_a_gap_stand_closer()
    {
        // Negative means closer together. The Cyrillic pair is checked as well, and two straight
        // stems need no change.
        Assert.True(Plain.Kerning('T', 'o') < -0.02f);
        Assert.True(Plain.Kerning('Г', 'о') < -0.02f);
        Assert.Equal(0, Plain.Kerning('н', 'н'));
    }

    /// From one pixel to the next the distance to the rim cannot change by more than a pixel: a jump is a stripe in a letter.
    [Fact]
    public void Every_letter_of_both_languages_has_a_clean_picture()
    {
        // Half of the 255 levels cover a distance of Reach pixels, so one pixel changes the value
        // by 255 * 0.5 / Reach at most; two levels are allowed on top.
        const int Steepest = (int)(255 * 0.5 / GlyphSheet.Reach) + 2;
        var broken = new List<string>();
        foreach (var font in (Font[])[Plain, Heavy])
            foreach (var letter in "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789АБВГДЕЁЖЗИЙКЛМНОПРСТУФХЦЧШЩЪЫЬЭЮЯабвгдеёжзийклмнопрстуфхцчшщъыьэюя.,!?:;%+-/()«»—&")
            {
                var glyph = font[letter];
                var texture = glyph.Texture!;
                // Picture holds the edges as fractions of the sheet. Adding a half before the cast
                // rounds them to the nearest pixel.
                var (left, top) = ((int)(glyph.Picture.X * texture.Width + 0.5f), (int)(glyph.Picture.Y * texture.Height + 0.5f));
                var (right, bottom) = ((int)(glyph.Picture.Z * texture.Width + 0.5f), (int)(glyph.Picture.W * texture.Height + 0.5f));
                int largest = 0, steepest = 0;
                // Stops one short of the right and lower edges, since each pixel is compared with
                // the one beside and the one below it, and those must belong to the same glyph.
                for (var y = top; y < bottom - 1; y++)
                    for (var x = left; x < right - 1; x++)
                    {
                        int here = texture.Pixels![y * texture.Width + x], beside = texture.Pixels[y * texture.Width + x + 1], below = texture.Pixels[(y + 1) * texture.Width + x];
                        largest = Math.Max(largest, here);
                        steepest = Math.Max(steepest, Math.Max(Math.Abs(here - beside), Math.Abs(here - below)));
                    }
                // A glyph that stays below 150 has hardly anything inside its rim, so an empty
                // picture is caught here too. Failures are collected, so that one run names them
                // all.
                if (largest < 150 || steepest > Steepest)
                    broken.Add($"{font} {letter}: largest {largest}, steepest {steepest}");
            }
        Assert.Empty(broken);
    }

    /// "6 5": six letters in the first line, five in the second. Spaces are not counted.
    static string LettersInLines(TextBlock block, List<Letter> letters)
    {
        var placed = new List<PlacedLetter>();
        // Placed from the upper left corner at a scale of 1, so every line starts at the left.
        block.Place(letters, new Rect(0, 0, 1000, 1000), new Vector2(0, 1), 1, placed);
        var lines = new List<int>();
        var before = float.MaxValue;
        foreach (var letter in placed)
        {
            // Within a line x only grows, so a step back to the left means a new line. The first
            // letter is always less than MaxValue and opens the first one.
            if (letter.Bounds.X < before)
                lines.Add(0);
            lines[^1]++;
            before = letter.Bounds.X;
        }
        return string.Join(' ', lines);
    }
}
