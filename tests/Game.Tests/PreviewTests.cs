using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Every screen in every moment that its preview names: it can be drawn, and every word on it can be read.</summary>
public sealed class PreviewTests : GameTest
{
    public override void Dispose()
    {
        Label.Rewrite = null;
        base.Dispose();
    }

    public static TheoryData<string> Moments => [.. Preview.All.SelectMany(static preview => preview.Moments.Select(moment => $"{preview.Name}/{moment.Name}"))];

    [Theory, MemberData(nameof(Moments))]
    public void Everything_can_be_drawn_and_read(string name)
    {
        Preview.Play(Soon(Preview.Find(name)!), Host);
        using SKBitmap picture = Host.Picture();
        Assert.True(picture.Pixels.Distinct().Take(500).Count() == 500, "The picture is empty");
        Assert.Equal([], Complaints);
        if (!Preview.Find(name)!.IsTooMuch) Assert.Equal([], CutTexts());
    }

    [Theory, MemberData(nameof(Moments))]
    public void Longer_languages_find_room_on_buttons_and_tabs(string name)
    {
        Label.Rewrite = LongWords.Stretch;
        Preview.Play(Soon(Preview.Find(name)!), Host);
        if (!Preview.Find(name)!.IsTooMuch) Assert.Equal([], CutTexts().Where(static text => text.Contains("caption") || text.Contains("title")));
    }

    [Theory]
    [InlineData("Showroom")]
    [InlineData("HeroInfoDialog")]
    [InlineData("QuestsDialog")]
    [InlineData("ConfirmActionDialog")]
    [InlineData("AccountDialog")]
    public void Whatever_is_pressed_nothing_breaks_and_nothing_stays_locked(string name)
    {
        Preview.Show(Preview.Find(name)!);
        Random random = new(4);
        int clicks = 0;
        void Count(Button button) => clicks++;
        Button.AnyClicked += Count;
        for (int i = 0; i < 400; i++)
        {
            if (!UIManager.Instance!.IsAnyDialogShown()) Preview.Find(name)!.Show();
            Vector2 from = Anywhere(), to = random.Next(4) == 0 ? Anywhere() : from;
            InputState.Press(InputState.Mouse, from);
            Host.Run();
            InputState.Move(InputState.Mouse, to);
            Host.Run();
            InputState.Release(InputState.Mouse, to);
            if (random.Next(8) == 0) InputState.TurnWheel(new Vector2(0, random.Next(-3, 4)));
            InputState.ReleaseKey(Key.Escape);
            if (random.Next(8) == 0) InputState.PressKey(Key.Escape);
            if (random.Next(8) == 0) InputState.Type("Rosie");
            Host.Run(random.NextSingle() * 0.2);
        }
        Host.Run(3);
        Button.AnyClicked -= Count;
        Assert.True(clicks > 3, $"Only {clicks} buttons were hit");
        Assert.Equal([], Complaints);
        Assert.False(UIManager.Instance!.IsGlobalLockActive);

        Vector2 Anywhere() => new(random.Next(1280), random.Next(720));
    }

    /// <summary>All but the one that shows how a cut text looks.</summary>
    static IEnumerable<string> CutTexts() => Labels(SceneObjects.Roots).Where(static label => label.IsCut && label.Text != Localization.Get("showroom_too_long")).Select(static label => $"{label}: {label.Text}");

    /// <summary>A dialog stands at once; a fight needs its time.</summary>
    static Preview.Moment Soon(Preview.Moment moment) => moment.Seconds > 1 ? moment : moment with { Seconds = 0.3f };

    static IEnumerable<Label> Labels(IEnumerable<SceneObject> among)
    {
        foreach (SceneObject item in among.Where(static item => item.ActiveSelf))
        {
            if (item is Label { Text.Length: > 0, Alpha: > 0 } label) yield return label;
            foreach (Label below in Labels(item.Children)) yield return below;
        }
    }
}
