using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// The title: the game's name over five heroes. It is on the screen before anything else is loaded, and disappears as soon as the scene behind it is completely
/// painted. It is a finished picture, because drawing it at the start would take longer than it is visible; <c>TitleSheetPreview</c> paints it.
/// </summary>
sealed class TitleSheet : Canvas
{
    const string File = "art/title.webp";
    const int BehindEverything = -100;

    static Task<SKImage?>? s_Reading;

    SKImage? m_Painting;
    SKPaint? m_Fading;

    /// <summary>Loads what the first frame needs on other threads, while the window opens.</summary>
    public static void BeginReading()
    {
        if (s_Reading is not null || s_Current is not null) return;
        (int width, int height) = (Screen.Width, Screen.Height);
        s_Reading = Task.Run(() => Read(width, height));
        // The first <c>SKPaint</c> searches the system's fonts, which takes a tenth of a second. The title is drawn without one.
        Task.Run(static () => new SKPaint().Dispose());
        Task.Run(static () => ArtLibrary.Shared);
    }

    /// <summary>The title that is on the screen, until it begins to disappear.</summary>
    static TitleSheet? s_Current;

    public TitleSheet() : base("title")
    {
        SortingOrder = Curtain.OverScreens;
        OutlivesScene = true;
        // The sheet takes all presses, so that the player can't press what is hidden behind it.
        Hit = true;
        BeginReading();
        m_Painting = s_Reading!.GetAwaiter().GetResult();
        s_Reading = null;
        s_Current = this;
    }

    /// <summary>The title as the background of the loading screen: below all dialogs, until the next scene is there.</summary>
    public static TitleSheet BehindDialogs()
    {
        TitleSheet title = s_Current ?? new TitleSheet();
        title.SortingOrder = BehindEverything;
        Scenes.Loaded += title.GiveWayTo;
        return title;
    }

    void GiveWayTo(string scene)
    {
        if (scene == SceneNames.Loading) return;
        Scenes.Loaded -= GiveWayTo;
        SortingOrder = Curtain.OverScreens;
        GiveWay();
    }

    /// <summary>
    /// Call this when the scene was created. The sheet disappears when the scene's backdrops are painted, or after some seconds at the latest.
    /// </summary>
    public void GiveWay() => GiveWay(Curtain.IsScenePainted);

    internal void GiveWay(Func<bool> sceneIsWhole)
    {
        if (s_Current == this) s_Current = null;
        Add(new Curtain(sceneIsWhole));
    }

    /// <summary>
    /// The painting in the size of the window: scaling it in each frame would take time that the start needs. It covers the whole window, and what doesn't fit
    /// is cut off.
    /// </summary>
    static SKImage? Read(int width, int height)
    {
        using SKCodec? packed = ContentFolder.Resolve(File) is { } file && System.IO.File.Exists(file) ? SKCodec.Create(file) : null;
        if (packed is null) return null;
        // Decoding it at a smaller size is much faster than scaling it down afterwards.
        SKSizeI size = packed.GetScaledDimensions(MathF.Min(1, Cover(packed.Info.Size)));
        using SKBitmap painting = new(new SKImageInfo(size.Width, size.Height, SKColorType.Bgra8888, SKAlphaType.Opaque));
        packed.GetPixels(painting.Info, painting.GetPixels());
        painting.SetImmutable();
        using SKImage image = SKImage.FromBitmap(painting);
        using SKSurface surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque));
        float scale = Cover(size);
        SKRect place = SKRect.Create(MathF.Floor((width - size.Width * scale) / 2),
            MathF.Floor(height - size.Height * scale), size.Width * scale, size.Height * scale);
        surface.Canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear));
        return surface.Snapshot();

        float Cover(SKSizeI area) => MathF.Max((float)height / area.Height, (float)width / area.Width);
    }

    protected override void PaintSheet(SKCanvas canvas, float alpha)
    {
        if (m_Painting is not { } painting) return;
        if (painting.Width != Screen.Width || painting.Height != Screen.Height)
        {
            if (Read(Screen.Width, Screen.Height) is not { } fitted) return;
            painting.Dispose();
            m_Painting = painting = fitted;
        }
        if (alpha < 1) (m_Fading ??= new()).Color = SKColors.White.Fade(alpha);
        canvas.DrawImage(painting, Area, SKSamplingOptions.Default, alpha < 1 ? m_Fading : null);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Scenes.Loaded -= GiveWayTo;
        if (s_Current == this) s_Current = null;
        m_Painting?.Dispose();
        m_Fading?.Dispose();
    }
}
