using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A bitmap of the place and where its corner lies.</summary>
sealed record PlacePicture(SKImage Image, SKPoint Corner, float Scale)
{
    /// <summary>Its size in units of the place.</summary>
    public SKRect Box => SKRect.Create(Corner.X, Corner.Y, Image.Width / Scale, Image.Height / Scale);
}

/// <summary>What is drawn at one step, from back to front.</summary>
abstract record PlaceStep(float Depth);

/// <summary>One bitmap of all the still layers between two moving ones.</summary>
sealed record StillStep(float Depth, PlacePicture Picture, SKBlendMode Blend) : PlaceStep(Depth);

sealed record MovingStep(float Depth, PlaceLook Look, (PlaceProp Prop, PlacePicture Picture)[] Things) : PlaceStep(Depth);

/// <summary>The moving flames and flags on the things of the last <see cref="StillStep"/>.</summary>
sealed record LivingStep(float Depth, Living[] Things) : PlaceStep(Depth);

/// <summary>Place for nodes that live between the layers.</summary>
sealed record RoomStep(string Name) : PlaceStep(1);

/// <summary>Buildings have pictures of their own, because they change when they are repaired.</summary>
sealed record BuildingStep(float Depth, PlaceBuilding[] Buildings) : PlaceStep(Depth);

/// <param name="Pictures">by <see cref="BuildingStage"/>; where there is none, the finished building is shown</param>
/// <param name="Living">the flames and flags of the finished building</param>
sealed record PlaceBuilding(string Name, SKPoint Foot, PlacePicture?[] Pictures, Living[] Living) : IDisposable
{
    // The pixels are kept, because each frame checks whether the pointer is over a building.
    readonly SKPixmap?[] m_Pixels = [.. Pictures.Select(static picture => picture?.Image.PeekPixels())];

    int Shown(BuildingStage stage) => Pictures[(int)stage] is null ? (int)BuildingStage.Finished : (int)stage;

    public PlacePicture Picture(BuildingStage stage) => Pictures[Shown(stage)]!;
    public Living[] LivingAt(BuildingStage stage) => Shown(stage) == (int)BuildingStage.Finished ? Living : [];

    public bool Covers(float x, float y, BuildingStage stage)
    {
        PlacePicture picture = Picture(stage);
        if (!picture.Box.Contains(x, y) || m_Pixels[Shown(stage)] is not { } pixels) return false;
        return pixels.GetPixelColor((int)((x - picture.Corner.X) * picture.Scale), (int)((y - picture.Corner.Y) * picture.Scale)).Alpha > 100;
    }

    public void Dispose()
    {
        foreach (SKPixmap? pixels in m_Pixels) pixels?.Dispose();
        foreach (PlacePicture? picture in Pictures) picture?.Image.Dispose();
        foreach (Living living in Living) living.Dispose();
    }
}

/// <summary>Turns a place into bitmaps. Runs on worker threads; the result never changes.</summary>
sealed class PlacePictures : IDisposable
{
    /// <summary>Height that is painted above and below the picture, for windows that are taller than 16:9.</summary>
    const int Above = 140;

    /// <summary>Light has no edges: a small bitmap of it, stretched, looks the same.</summary>
    const float LightScale = 0.2f;

    /// <summary>
    /// The threads that paint a place. The castle is painted while the game starts: with four
    /// threads the first requests had to wait for a free core, and the start took 0.06 s longer.
    /// </summary>
    const int Painters = 2;

    static readonly PlaceLook s_Dusty = new(new SKColor(0x8a, 0x8c, 0x9c), 0.3f, 1, 5.2f, true, null);

    readonly Place m_Place;
    readonly ArtLibrary m_Art;
    readonly ThreadLocal<PlaceSkins> m_Skins;
    readonly float m_Scale;

    readonly float m_Window;
    readonly Dictionary<int, SKSurface> m_Lights = [];

    int m_Users = 1;

    /// <param name="window">how much of the place's width the window shows</param>
    public PlacePictures(ArtLibrary art, Place place, float scale, float window = Measures.ScreenWidth)
    {
        m_Art = art;
        m_Place = place;
        m_Scale = scale;
        m_Window = window;
        m_Skins = new(() => new PlaceSkins(art, place));
        Steps = place.Pans ? MakeSteps(Painters) : HiddenRows.Cut(MakeSteps(1), -PlaceProps.Side, place.Width + 2 * PlaceProps.Side);
        AllBuildings = [.. Steps.OfType<BuildingStep>().SelectMany(static step => step.Buildings)];
        foreach (SKSurface light in m_Lights.Values) light.Dispose();
        m_Lights.Clear();
        m_Skins.Dispose();
        if (place is { Pans: true, Vignette: > 0 }) Vignette = MakeVignette(place.Vignette);
    }

    /// <summary>How wide a window may become before far layers end within it.</summary>
    public static float Prepared(float window) => MathF.Max(Measures.ScreenWidth + 2 * PlaceProps.Side, window);

    public PlaceStep[] Steps { get; }

    /// <summary>From back to front.</summary>
    public PlaceBuilding[] AllBuildings { get; }

    /// <summary>Dark corners, to be stretched over the window. null where nothing is panned: there they are part of the pictures.</summary>
    public SKImage? Vignette { get; }

    public long Bytes => Steps.OfType<StillStep>().Sum(static step => 4L * step.Picture.Image.Width * step.Picture.Image.Height);

    /// <param name="threads">how many layers are painted at the same time; 1 for layers that share <see cref="m_Lights"/></param>
    PlaceStep[] MakeSteps(int threads)
    {
        Func<PlaceStep?>[] plan = [.. Plan()];
        PlaceStep?[] steps = new PlaceStep?[plan.Length];
        Parallel.For(0, plan.Length, new ParallelOptions { MaxDegreeOfParallelism = threads }, i => steps[i] = plan[i]());
        return [.. steps.OfType<PlaceStep>()];
    }

    /// <summary>The work for each step, from back to front.</summary>
    IEnumerable<Func<PlaceStep?>> Plan()
    {
        List<ArtNode> still = [];
        float depth = 1;
        bool covered = false;
        for (int i = 0; i < m_Place.Layers.Count; i++)
        {
            ArtNode layer = m_Place.Layers[i];
            float ownDepth = m_Place.Pans ? layer.Get("depth", 1f) : 1;
            bool moves = layer["move"] is not null, light = Array.Exists(PlacePaint.Lights, kind => layer[kind] is not null);
            // Light can be part of a bitmap only where something lies behind all of it.
            bool apart = moves || layer["buildings"] is not null || layer["room"] is not null || (light && covered);
            if (still.Count > 0 && (apart || ownDepth != depth))
            {
                yield return Still(still, depth, i);
                yield return Living(still, depth);
                still = [];
                covered = true;
            }
            depth = ownDepth;
            if (layer["room"] is { } room) yield return () => new RoomStep(room.Text);
            else if (moves || layer["buildings"] is not null)
            {
                // A layer with a fault is left out, and the rest of the place is shown.
                yield return () => m_Art.Try<PlaceStep>(() => moves ? Moving(layer, ownDepth) : Buildings(layer, ownDepth));
            }
            else if (apart)
            {
                // Where nothing is panned, a light is painted onto the pictures behind it instead.
                if (m_Place.Pans) yield return Light(layer, depth);
            }
            else still.Add(layer);
            covered |= apart;
        }
        if (still.Count == 0) yield break;
        yield return Still(still, depth, m_Place.Layers.Count);
        yield return Living(still, depth);
    }

    Func<PlaceStep> Still(List<ArtNode> layers, float depth, int next) =>
        () => new StillStep(depth, Paint(layers, depth, m_Scale, m_Place.Pans ? null : next), SKBlendMode.SrcOver);

    Func<PlaceStep?> Living(List<ArtNode> layers, float depth) => () =>
    {
        List<Living> things = [];
        foreach (ArtNode layer in layers)
        {
            m_Art.Try(() =>
            {
                PlaceLook look = PlaceLook.Of(layer);
                foreach (PlaceProp prop in PlaceProps.Of(layer, m_Place.Width)) things.AddRange(Living(prop, look));
                return layer;
            });
        }
        return things.Count > 0 ? new LivingStep(depth, [.. things]) : null;
    };

    IEnumerable<Living> Living(PlaceProp prop, PlaceLook look) => m_Skins.Value!.Get(prop.Part, look, prop.Colours)
        .Where(static skin => skin.IsLiving).Select(skin => Engine.Living.Of(skin, prop, look, m_Scale));

    Func<PlaceStep> Light(ArtNode layer, float depth) => () => new StillStep(depth, Paint([layer], depth, LightScale, null), SKBlendMode.Screen);

    /// <param name="litFrom">number of the first layer whose light falls on what is painted</param>
    PlacePicture Paint(List<ArtNode> layers, float depth, float scale, int? litFrom)
    {
        // A far layer moves little, so little more of it than the window shows is ever seen.
        float widest = Prepared(m_Window);
        float width = m_Place.Pans ? MathF.Max(m_Place.Width * depth + widest * MathF.Max(0, 1 - depth), m_Place.Width * MathF.Min(1, depth)) + 2
            : m_Place.Width + 2 * PlaceProps.Side;
        float left = m_Place.Pans ? 0 : -PlaceProps.Side;
        using SKSurface surface = NewSheet(width, scale, left);
        SKCanvas canvas = surface.Canvas;
        using PlacePaint painted = new(canvas, m_Place.Width, m_Place.Height, m_Place.Episodes);
        using SKPaint paint = Paints.Round();
        foreach (ArtNode layer in layers)
        {
            m_Art.Try(() =>
            {
                painted.Draw(layer);
                PlaceLook look = PlaceLook.Of(layer);
                foreach (PlaceProp prop in PlaceProps.Of(layer, m_Place.Width)) Draw(canvas, paint, prop, look);
                return layer;
            });
        }
        if (litFrom is { } next)
        {
            if (LightFrom(next, width, left) is { } light) Shine(surface, light);
            Darken(canvas);
        }
        (SKImage image, SKPointI corner) = FrameBaker.Cut(surface);
        return new PlacePicture(image, new SKPoint(left + corner.X / scale, corner.Y / scale - Above), scale);
    }

    SKSurface NewSheet(float width, float scale, float left)
    {
        SKSurface surface = SKSurface.Create(new SKImageInfo((int)(width * scale), (int)((m_Place.Height + 2 * Above) * scale)));
        surface.Canvas.Scale(scale);
        surface.Canvas.Translate(-left, Above);
        return surface;
    }

    /// <summary>All light of the layers from this one on, on black; null if they have no light.</summary>
    SKSurface? LightFrom(int layer, float width, float left)
    {
        ArtNode[] lights = [.. m_Place.Layers.Skip(layer).Where(static layer => Array.Exists(PlacePaint.Lights, kind => layer[kind] is not null))];
        if (lights.Length == 0) return null;
        if (m_Lights.TryGetValue(lights.Length, out SKSurface? known)) return known;
        SKSurface surface = m_Lights[lights.Length] = NewSheet(width, m_Scale, left);
        surface.Canvas.Clear(SKColors.Black);
        using PlacePaint painted = new(surface.Canvas, m_Place.Width, m_Place.Height, m_Place.Episodes);
        foreach (ArtNode light in lights)
        {
            m_Art.Try(() =>
            {
                painted.Draw(light);
                return light;
            });
        }
        return surface;
    }

    /// <summary>Adds the light to what is painted and leaves transparent pixels as they are; no blend mode does that.</summary>
    static void Shine(SKSurface surface, SKSurface light)
    {
        using SKPixmap pixels = surface.PeekPixels(), lights = light.PeekPixels();
        Span<byte> to = pixels.GetPixelSpan<byte>();
        ReadOnlySpan<byte> from = lights.GetPixelSpan<byte>();
        for (int i = 0; i + 3 < to.Length; i += 4)
        {
            int alpha = to[i + 3];
            if (alpha == 0) continue;
            for (int c = i; c < i + 3; c++) to[c] += (byte)(from[c] * (alpha - to[c]) / 255);
        }
    }

    void Darken(SKCanvas canvas)
    {
        if (m_Place.Vignette <= 0) return;
        using SKPaint paint = Shade(new SKPoint(m_Place.Width / 2f, m_Place.Height / 2f), MathF.Max(m_Window, m_Place.Width), m_Place.Vignette);
        paint.BlendMode = SKBlendMode.SrcATop;
        canvas.DrawPaint(paint);
    }

    static SKPaint Shade(SKPoint centre, float width, float amount)
    {
        SKColor clear = new(0x14, 0x10, 0x3c, 0);
        return new SKPaint
        {
            Shader = SKShader.CreateRadialGradient(centre, width * 0.62f,
                [clear, clear, clear.WithAlpha((byte)(255 * amount))], [0, 0.55f, 1], SKShaderTileMode.Clamp)
        };
    }

    void Draw(SKCanvas canvas, SKPaint paint, PlaceProp prop, PlaceLook look)
    {
        PartSkin[] skins = m_Skins.Value!.Get(prop.Part, look, prop.Colours);
        int saved = canvas.Save();
        canvas.Translate(prop.At);
        canvas.Scale(prop.Mirrored ? -prop.Scale : prop.Scale, prop.Scale);
        if (look.Alpha < 1)
        {
            using SKPaint faded = new() { Color = SKColors.White.Fade(look.Alpha) };
            canvas.SaveLayer(PlaceSkins.Bounds(skins, look), faded);
        }
        // Scattered things are too small for a shadow.
        PlaceSkins.Draw(canvas, paint, skins, prop.Range == default ? look : look with { HasShadow = false }, withLiving: false);
        canvas.RestoreToCount(saved);
    }

    MovingStep Moving(ArtNode layer, float depth)
    {
        PlaceLook look = PlaceLook.Of(layer);
        List<PlaceProp> props = PlaceProps.Of(layer, m_Place.Width);
        // Equal things share one bitmap, as large as the largest of them.
        Dictionary<(string, string?), PlacePicture> pictures = [];
        foreach (IGrouping<(string, string?), PlaceProp> alike in props.GroupBy(static prop => (prop.Part, prop.Colours)))
            pictures[alike.Key] = Thing(alike.Key.Item1, alike.Key.Item2,
                alike.First().Range == default ? look : look with { HasShadow = false }, alike.Max(static prop => prop.Scale));
        return new MovingStep(depth, look, [.. props.Select(prop => (prop, pictures[(prop.Part, prop.Colours)]))]);
    }

    /// <summary>A single drawing that stands on 0,0, in its own units.</summary>
    PlacePicture Thing(string part, string? colours, PlaceLook look, float size, bool withLiving = true)
    {
        PartSkin[] skins = m_Skins.Value!.Get(part, look, colours);
        SKRect box = PlaceSkins.Bounds(skins, look);
        float scale = m_Scale * size;
        using SKSurface surface = SKSurface.Create(new SKImageInfo((int)(box.Width * scale) + 3, (int)(box.Height * scale) + 3));
        surface.Canvas.Scale(scale);
        surface.Canvas.Translate(-box.Left + 1 / scale, -box.Top + 1 / scale);
        using SKPaint paint = Paints.Round();
        PlaceSkins.Draw(surface.Canvas, paint, skins, look, withLiving);
        return new PlacePicture(surface.Snapshot(), new SKPoint(box.Left - 1 / scale, box.Top - 1 / scale), scale);
    }

    BuildingStep Buildings(ArtNode layer, float depth) => new(depth, [.. layer.Need("buildings").Items.Select(item => Building(item, layer))]);

    PlaceBuilding Building(ArtNode item, ArtNode layer)
    {
        PlaceProp prop = PlaceProps.Read(item);
        PlaceLook look = PlaceLook.Of(layer);
        return new PlaceBuilding(prop.Part, prop.At,
            [
                Stand("b_" + prop.Part, look, withLiving: false), IfDrawn("r_" + prop.Part, s_Dusty with { Outline = look.Outline }),
                IfDrawn("c_" + prop.Part, look),
            ],
            [.. Living(prop with { Part = "b_" + prop.Part }, look)]);

        PlacePicture? IfDrawn(string part, PlaceLook look) => m_Art.HasIcon(part) ? Stand(part, look) : null;

        PlacePicture Stand(string part, PlaceLook look, bool withLiving = true)
        {
            PlacePicture own = Thing(part, prop.Colours, look, prop.Scale, withLiving);
            return new PlacePicture(own.Image, new SKPoint(prop.At.X + own.Corner.X * prop.Scale, prop.At.Y + own.Corner.Y * prop.Scale), m_Scale);
        }
    }

    static SKImage MakeVignette(float amount)
    {
        const int Width = 160, Height = 90;
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Width, Height));
        using SKPaint paint = Shade(new SKPoint(Width / 2f, Height / 2f), Width, amount);
        surface.Canvas.DrawPaint(paint);
        return surface.Snapshot();
    }

    readonly Lock m_InUse = new();
    bool m_IsGone;

    /// <summary>For other threads: runs the work while the bitmaps can't be released; returns null if they are released already.</summary>
    public T? Use<T>(Func<T> work) where T : struct
    {
        lock (m_InUse) return m_IsGone ? null : work();
    }

    /// <summary>Adds a user who has to dispose of the pictures too; the last one releases them.</summary>
    public PlacePictures Share()
    {
        m_Users++;
        return this;
    }

    public void Dispose()
    {
        if (--m_Users > 0) return;
        lock (m_InUse) m_IsGone = true;
        Vignette?.Dispose();
        foreach (PlaceStep step in Steps)
        {
            if (step is StillStep still) still.Picture.Image.Dispose();
            if (step is LivingStep living) foreach (Living thing in living.Things) thing.Dispose();
            if (step is MovingStep moving) foreach ((_, PlacePicture picture) in moving.Things) picture.Image.Dispose();
        }
        foreach (PlaceBuilding building in AllBuildings) building.Dispose();
    }
}
