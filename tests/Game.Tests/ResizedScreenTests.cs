using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Players make the window larger and smaller while a screen is open.</summary>
public sealed class ResizedScreenTests : GameTest
{
    [Theory, InlineData("InventoryDialog/nothing", 800, 600)]
    [InlineData("CampaignMissionDialog/a giant", 2560, 1080), InlineData("LootboxOpenDialog/all of it", 800, 600)]
    public void A_screen_looks_the_same_whether_its_window_was_like_that_or_became_so(string name, int width, int height)
    {
        string[] Open(int firstWidth, int firstHeight)
        {
            Screen.Resize(firstWidth, firstHeight);
            Preview.Play(Preview.Find(name)!, Host);
            Screen.Resize(width, height);
            Host.Run(1.5);
            return [.. Shown<Widget>([UIManager.Instance!.GetTopDialog()!.Object])
                .Where(static widget => (widget is Label or Button or Icon || widget.Name == "ItemCell") && widget.WorldBox.Width > 0)
                .Select(static widget => $"{widget.Name} {(widget as Label)?.Text} {Place(widget.WorldBox)}").Order(StringComparer.Ordinal)];
        }
        Assert.Equal(Open(width, height), Open(1280, 720));
    }

    static string Place(SKRect box) => $"{box.MidX / 4:0} {box.MidY / 4:0}";
}
