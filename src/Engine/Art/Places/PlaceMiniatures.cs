using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine;

/// <summary>Places as small still pictures. Each is painted once, on another thread, and kept: all of them take a few megabytes.</summary>
static class PlaceMiniatures
{
    const float Scale = 0.5f;

    /// <summary>None while it is being painted.</summary>
    static readonly Dictionary<string, SKImage?> s_Pictures = [];

    public static SKImage? Of(string place)
    {
        if (s_Pictures.TryGetValue(place, out SKImage? known)) return known;
        ArtLibrary art = ArtLibrary.Shared;
        if (art.DrawsAtOnce) return s_Pictures[place] = Paint(art, place);
        s_Pictures[place] = null;
        Task.Run(() =>
        {
            SKImage painted = Paint(art, place);
            FrameLoop.Post(() => s_Pictures[place] = painted);
        });
        return null;
    }

    static SKImage Paint(ArtLibrary art, string name)
    {
        Place place = art.Place(name);
        float width = MathF.Min(place.Width, Measures.ScreenWidth);
        using PlacePictures pictures = new(art, place, Scale);
        using SKSurface surface = SKSurface.Create(new SKImageInfo((int)(width * Scale), (int)(place.Height * Scale)));
        using SKPaint paint = new();
        SKCanvas canvas = surface.Canvas;
        canvas.Scale(Scale);
        // The middle of a wide place, each layer as far as the camera would have moved it.
        float pan = (place.Width - width) / 2;
        foreach (PlaceStep step in pictures.Steps)
        {
            int saved = canvas.Save();
            canvas.Translate(-pan * step.Depth, 0);
            switch (step)
            {
                case StillStep still: Draw(still.Picture, still.Blend); break;
                case MovingStep moving: DrawThings(moving); break;
                case BuildingStep buildings: foreach (PlaceBuilding building in buildings.Buildings) Draw(building.Picture(BuildingStage.Finished)); break;
            }
            canvas.RestoreToCount(saved);
        }
        return surface.Snapshot();

        void Draw(PlacePicture picture, SKBlendMode blend = SKBlendMode.SrcOver)
        {
            paint.BlendMode = blend;
            canvas.DrawImage(picture.Image, picture.Box, new SKSamplingOptions(SKFilterMode.Linear), paint);
        }

        void DrawThings(MovingStep step)
        {
            foreach ((PlaceProp prop, PlacePicture picture) in step.Things)
            {
                int saved = canvas.Save();
                canvas.Translate(prop.At);
                canvas.Scale(prop.Mirrored ? -prop.Scale : prop.Scale, prop.Scale);
                paint.Color = SKColors.White.Fade(step.Look.Alpha);
                Draw(picture);
                paint.Color = SKColors.White;
                canvas.RestoreToCount(saved);
            }
        }
    }
}
