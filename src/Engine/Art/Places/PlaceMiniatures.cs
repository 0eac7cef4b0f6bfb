using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Places as small still pictures. Each is painted once, on another thread, and kept: it takes about a megabyte. Until then it is seen blurred.
/// </summary>
static class PlaceMiniatures
{
    const float Small = 0.5f, Sketch = 0.08f;

    static readonly Dictionary<(string Place, bool IsWhole), SKImage> s_Pictures = [];

    /// <param name="whole">all of a wide place, in its own size, and not only as much as a window shows</param>
    public static SKImage Of(string place, bool whole = false)
    {
        if (s_Pictures.TryGetValue((place, whole), out SKImage? known)) return known;
        ArtLibrary art = ArtLibrary.Shared;
        float scale = whole ? 1 : Small;
        if (art.DrawsAtOnce) return s_Pictures[(place, whole)] = Paint(art, place, whole, scale);
        Task.Run(() =>
        {
            SKImage painted = Paint(art, place, whole, scale);
            FrameLoop.Post(() => s_Pictures[(place, whole)] = painted);
        });
        return s_Pictures[(place, whole)] = Paint(art, place, whole, Sketch);
    }

    static SKImage Paint(ArtLibrary art, string name, bool whole, float scale)
    {
        Place place = art.Place(name);
        float width = whole ? place.Width : MathF.Min(place.Width, Measures.ScreenWidth);
        using PlacePictures pictures = new(art, place, scale);
        using SKSurface surface = SKSurface.Create(new SKImageInfo((int)(width * scale), (int)(place.Height * scale)));
        using SKPaint paint = new();
        SKCanvas canvas = surface.Canvas;
        canvas.Scale(scale);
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
