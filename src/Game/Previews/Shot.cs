using System.IO.Enumeration;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Draws a screen with its sample data into a file, without window and server.</summary>
static class Shot
{
    static GameLanguage s_Language;

    /// <param name="name">the name of a screen or moment, or a pattern with a star for several: "QuestsDialog/*", "Guild*", "*"</param>
    public static int Run(string name, string file, int width, int height, string? language)
    {
        bool isSheet = name.Contains('*');
        Preview.Moment? single = isSheet ? null : Preview.Find(name);
        List<(Preview Preview, Preview.Moment Moment)> asked = [.. Preview.All.SelectMany(static preview => preview.Moments.Select(moment => (preview, moment)))
            .Where(each => isSheet ? FileSystemName.MatchesSimpleExpression(name, $"{each.preview.Name}/{each.moment.Name}") : each.moment == single)];
        if (asked.Count == 0)
        {
            Console.Error.WriteLine($"There is no screen '{name}'. There are:");
            foreach (Preview preview in Preview.All)
                Console.Error.WriteLine($"  {preview.Name}: {string.Join(", ", preview.Moments.Select(static moment => moment.Name))}");
            return 2;
        }
        ArtLibrary.Shared.DrawsAtOnce = true;
        if (language == LongWords.Name) Label.Rewrite = LongWords.Stretch;
        s_Language = Localization.FindLanguage(language) ?? Localization.GetUserPreferredLanguage();
        using OffscreenHost host = new(width, height);
        if (isSheet && !Path.EndsInDirectorySeparator(file)) ShotSheet.Save([.. asked.Select(static each => each.Moment)], host, file);
        else foreach ((Preview preview, Preview.Moment moment) in asked)
            Draw(moment, host, Path.EndsInDirectorySeparator(file) ? Path.Combine(file, $"{preview.Name}-{moment.Name}.png") : file);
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
        InputState.LeaveWindow();
        // The reset has also reset the language.
        Localization.SetActiveLanguage(s_Language, save: false);
        Preview.Play(moment, host, ShowCastle);
        return host.Picture();
    }

    /// <summary>Shows the castle behind the screen, because players open most screens there. A moment with a world of its own stays as it is.</summary>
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
