/*
 * Checks that a message sheet grows with its words, draws its buttons and finds the button under a
 * point.
 */
using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public sealed class MessageSheetTests
{
    [Fact]
    public void Long_words_in_any_letters_have_room_and_their_buttons_lie_below()
    {
        string words = string.Join(' ', Enumerable.Repeat("Сохранённая игра повреждена; игра продолжится с копии.", 12));
        using MessageSheet sheet = new("Tyrmoria", words, ["Прочитать", "Хорошо"]);
        // Every label of the tree is asked, so a cut button text fails as well as a cut message.
        Assert.DoesNotContain(Below(sheet.Root), static label => label.IsCut);
        using SKBitmap picture = new(MessageSheet.Width, sheet.Height);
        using SKCanvas canvas = new(picture);
        sheet.Draw(canvas);
        int bottom = sheet.Height - 50;
        // The two buttons lie left and right of the middle. At gives the index of the one hit, or
        // -1 beside them.
        Assert.Equal((0, 1, -1),
            (sheet.At(new(MessageSheet.Width / 2 - 60, bottom)), sheet.At(new(MessageSheet.Width / 2 + 60, bottom)), sheet.At(new(10, 10))));
        SKColor ground = picture.GetPixel(3, 3);
        // Some pixel at the buttons' height must differ from the corner, or nothing was drawn
        // there.
        Assert.Contains(Enumerable.Range(0, MessageSheet.Width), x => picture.GetPixel(x, bottom) != ground);
    }

    static IEnumerable<Label> Below(SceneObject item) => item.Children.SelectMany(Below).Concat(item is Label label ? [label] : []);
}
