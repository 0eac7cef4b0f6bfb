using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Cache of places as still pictures, painted on another thread: first blurred, then small, then as large as they
/// are shown. So a screen opens at once, and figures don't stand sharp in front of a blurred background.
/// </summary>
static class PlaceMiniatures
{
    const float Sketch = 0.08f, Small = 0.5f;

    /// <summary>
    /// Pixels for one unit of the place. There are only a few sizes: otherwise each size would be
    /// painted while the player enlarges the window. The largest picture takes 15 MB.
    /// </summary>
    static readonly float[] s_Scales = [Small, 1, 1.5f, 2];

    /// <summary>A picture that is stretched by up to this factor still looks sharp.</summary>
    const float Nearly = 1.12f;

    /// <summary>
    /// Bytes that the large pictures may take. A picture that is being shown stays
    /// even above this limit: otherwise it would be painted again and again.
    /// </summary>
    const long Room = 24 << 20;

    sealed class Miniature
    {
        public required SKImage Picture { get; set; }
        public required float Scale { get; set; }
        public bool IsPainting { get; set; }
        public long SeenIn { get; set; }
    }

    static readonly Dictionary<(string Place, bool IsWhole), Miniature> s_Known = [];

    /// <summary>Painting a large picture occupies a core for a while and takes a lot of memory, so there is only one at a time.</summary>
    static bool s_IsPaintingLarge;

    /// <param name="filled">how many pixels of the window it covers; of a whole place only the height counts</param>
    /// <param name="whole">all of a wide place, and not only as much as a window shows</param>
    public static SKImage Of(string place, SKSize filled, bool whole = false)
    {
        ArtLibrary art = ArtLibrary.Shared;
        Place known = art.Place(place);
        float wanted = MathF.Max(filled.Height / known.Height, whole ? 0 : filled.Width / Width(known, whole)), scale = s_Scales[^1];
        for (int i = s_Scales.Length - 1; i >= 0 && s_Scales[i] * Nearly >= wanted; i--) scale = s_Scales[i];
        if (!s_Known.TryGetValue((place, whole), out Miniature? miniature))
        {
            float first = art.DrawsAtOnce ? scale : Sketch;
            s_Known[(place, whole)] = miniature = new Miniature { Picture = Paint(art, place, whole, first), Scale = first };
        }
        miniature.SeenIn = GameTime.FrameCount;
        if (miniature.Scale >= scale || miniature.IsPainting) return miniature.Picture;
        if (art.DrawsAtOnce) Take(miniature, Paint(art, place, whole, scale), scale);
        else if (miniature.Scale < Small) Begin(miniature, place, whole, Small);
        else if (!s_IsPaintingLarge) Begin(miniature, place, whole, scale);
        return miniature.Picture;
    }

    static void Begin(Miniature miniature, string place, bool whole, float scale)
    {
        bool isLarge = scale > Small;
        miniature.IsPainting = true;
        s_IsPaintingLarge |= isLarge;
        Task.Run(() =>
        {
            ArtLibrary art = ArtLibrary.Shared;
            SKImage? painted = art.Try(() => Paint(art, place, whole, scale), place);
            FrameLoop.Post(() =>
            {
                miniature.IsPainting = false;
                if (isLarge) s_IsPaintingLarge = false;
                // A miniature that can't be painted isn't tried again: the sketch stays.
                Take(miniature, painted ?? miniature.Picture, scale);
            });
        });
    }

    static void Take(Miniature miniature, SKImage picture, float scale)
    {
        if (picture != miniature.Picture) miniature.Picture.Dispose();
        (miniature.Picture, miniature.Scale) = (picture, scale);
        long size = s_Known.Values.Where(static known => known.Scale > Small).Sum(static known => known.Picture.Info.BytesSize64);
        foreach (Miniature oldest in s_Known.Values.Where(static known => known is { Scale: > Small, IsPainting: false })
            .OrderBy(static known => known.SeenIn).ToArray())
        {
            if (size <= Room || oldest.SeenIn >= GameTime.FrameCount - 1) return;
            size -= oldest.Picture.Info.BytesSize64;
            Shrink(oldest);
        }
    }

    /// <summary>Replaces a large picture with a small one, so that its screen still opens with that.</summary>
    static void Shrink(Miniature miniature)
    {
        float share = Small / miniature.Scale;
        using SKImage large = miniature.Picture;
        using SKSurface surface = SKSurface.Create(new SKImageInfo((int)(large.Width * share), (int)(large.Height * share)));
        surface.Canvas.DrawImage(large, surface.Canvas.LocalClipBounds, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        (miniature.Picture, miniature.Scale) = (surface.Snapshot(), Small);
    }

    static float Width(Place place, bool whole) => whole ? place.Width : MathF.Min(place.Width, Measures.ScreenWidth);

    static SKImage Paint(ArtLibrary art, string name, bool whole, float scale)
    {
        Place place = art.Place(name);
        float width = Width(place, whole);
        using PlacePictures pictures = new(art, place, scale);
        using SKSurface surface = SKSurface.Create(new SKImageInfo((int)(width * scale), (int)(place.Height * scale)));
        using SKPaint paint = new();
        SKCanvas canvas = surface.Canvas;
        canvas.Scale(scale);
        // Shows the middle of a wide place: each layer is moved as far as the camera would move it.
        float pan = (place.Width - width) / 2;
        foreach (PlaceStep step in pictures.Steps)
        {
            int saved = canvas.Save();
            canvas.Translate(-pan * step.Depth, 0);
            switch (step)
            {
                case StillStep still: Draw(still.Picture, still.Blend); break;
                case MovingStep moving: DrawThings(moving); break;
                case LivingStep living: DrawLiving(living.Things); break;
                case BuildingStep buildings:
                    foreach (PlaceBuilding building in buildings.Buildings)
                    {
                        Draw(building.Picture(BuildingStage.Finished));
                        DrawLiving(building.Living);
                    }
                    break;
            }
            canvas.RestoreToCount(saved);
        }
        return surface.Snapshot();

        void Draw(PlacePicture picture, SKBlendMode blend = SKBlendMode.SrcOver)
        {
            paint.BlendMode = blend;
            canvas.DrawImage(picture.Image, picture.Box, new SKSamplingOptions(SKFilterMode.Linear), paint);
        }

        void DrawLiving(Living[] things)
        {
            foreach (Living thing in things) Draw(thing.At(0));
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
