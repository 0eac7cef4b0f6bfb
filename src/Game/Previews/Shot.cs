using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Draws a screen with its sample data into a file, without window and server.</summary>
static class Shot
{
    /// <summary>"battle/*" draws all moments of the screen on one sheet.</summary>
    const string AllMoments = "/*";

    static GameLanguage s_Language;

    public static int Run(string name, string file, int width, int height, string? language)
    {
        bool isSheet = name.EndsWith(AllMoments, StringComparison.Ordinal);
        if (isSheet) name = name[..^AllMoments.Length];
        if (Preview.Find(name) is not { } moment)
        {
            Console.Error.WriteLine($"There is no screen '{name}'. There are:");
            foreach (Preview preview in Preview.All) Console.Error.WriteLine($"  {preview.Name}: {string.Join(", ", preview.Moments.Select(static moment => moment.Name))}");
            return 2;
        }
        ArtLibrary.Shared.DrawsAtOnce = true;
        if (language == LongWords.Name) Label.Rewrite = LongWords.Stretch;
        s_Language = Localization.FindLanguage(language) ?? Localization.GetUserPreferredLanguage();
        using OffscreenHost host = new(width, height);
        if (!isSheet) Draw(moment, host, file);
        else
        {
            Preview preview = Preview.All.First(preview => preview.Moments.Contains(moment));
            if (!Path.EndsInDirectorySeparator(file)) ShotSheet.Save(preview, host, file);
            else foreach (Preview.Moment each in preview.Moments) Draw(each, host, Path.Combine(file, $"{preview.Name}-{each.Name}.png"));
        }
        return 0;
    }

    static void Draw(Preview.Moment moment, OffscreenHost host, string file)
    {
        using SKBitmap picture = Take(moment, host);
        using SKImage image = SKImage.FromBitmap(picture);
        ShotSheet.Write(image, file);
    }

    public static SKBitmap Take(Preview.Moment moment, OffscreenHost host)
    {
        FrameLoop.Reset();
        // The texts have begun anew as well.
        Localization.SetActiveLanguage(s_Language, save: false);
        Preview.Play(moment, host, ShowCastle);
        return host.Picture();
    }

    /// <summary>Where players open most screens; a moment with a world of its own stays as it is.</summary>
    static void ShowCastle()
    {
        if (Camera.Active.Count > 0) return;
        Node world = new("castle");
        BackdropNode castle = new("hub", world);
        Camera camera = world.Add(new Camera());
        float half = camera.OrthographicSize * camera.Aspect, left = (castle.Size.X - 2 * half) / 2;
        castle.Position = castle.Pan = new(left, 0);
        camera.Position = new(left + half, -Measures.ScreenHeight / 2);
    }
}
