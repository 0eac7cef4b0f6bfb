using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Draws a screen with its sample data into a file, without window and server.</summary>
static class Shot
{
    public static int Run(string name, string file, int width, int height, string? language)
    {
        if (Preview.Find(name) is not { } moment)
        {
            Console.Error.WriteLine($"There is no screen '{name}'. There are:");
            foreach (Preview preview in Preview.All) Console.Error.WriteLine($"  {preview.Name}: {string.Join(", ", preview.Moments.Select(static moment => moment.Name))}");
            return 2;
        }
        ArtLibrary.Shared.DrawsAtOnce = true;
        if (language == LongWords.Name) Label.Rewrite = LongWords.Stretch;
        using OffscreenHost host = new(width, height);
        Preview.Play(moment, host);
        host.Save(file);
        return 0;
    }
}
