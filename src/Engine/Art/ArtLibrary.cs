using System.Collections.Concurrent;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Everything that the game draws, read once from the text files of <c>content/art</c>. A faulty or missing thing is told
/// in the log, once, and shown as a placeholder; it never stops the program.
/// </summary>
public sealed partial class ArtLibrary
{
    const string Folder = "art";

    /// <summary>
    /// Outline of an icon in a box of 100, and the thickest one in units of the
    /// picture: a large icon has an outline like a figure, not a frame.
    /// </summary>
    const float IconOutline = 9, ThickestLine = 7;

    /// <summary>The library of the running program.</summary>
    public static ArtLibrary Shared { get; } = new();

    readonly PartBook m_Parts = new();
    readonly Stamps m_Stamps = new();
    readonly ConcurrentDictionary<string, PartSkin[]?> m_Icons = new();
    readonly ConcurrentDictionary<string, byte> m_Told = new();
    readonly Action<SKCanvas, StampKey> m_DrawIcon;

    /// <summary>
    /// Created on first use, like all paints of the library: creating the very first paint searches the system's fonts, and the title must
    /// not wait for that.
    /// </summary>
    SKPaint IconPaint => field ??= Paints.Round();

    static ArtLibrary() => NativeHeap.GiveBackWhatIsFree();

    public ArtLibrary()
    {
        Palettes = Try(() => new Palettes(ArtNode.ReadFile($"{Folder}/palettes.json"))) ?? new Palettes();
        m_Parts.ReadFolder($"{Folder}/parts", Report);
        m_DrawIcon = DrawIconNow;
        m_Effects = new(() => new EffectBook(this, ContentFolder.Files($"{Folder}/effects", "*.json")));
        Portraits = new Portraits(this);
        Kit = new Kit(this, m_Stamps);
    }

    public Palettes Palettes { get; }

    /// <summary>The controls of the interface: panels, buttons, bars …</summary>
    public Kit Kit { get; }

    /// <summary>
    /// Pixels of the window for one unit of the 1280x720 picture. The window sets it when its size changes; bitmaps are
    /// made for it, so that they are sharp.
    /// </summary>
    public float PixelScale
    {
        get => m_Stamps.PixelScale;
        set => Frames.PixelScale = m_Stamps.PixelScale = Math.Clamp(value, Measures.LeastScale, Measures.LargestScale);
    }

    /// <summary>For tools and tests that draw a single frame: nothing is left to worker threads.</summary>
    public bool DrawsAtOnce { get; set; }

    public bool HasIcon(string name) => m_Parts.Has(name);

    /// <summary>Names of all drawings that start so: "i_" things, "a_" abilities, "s_" symbols, "b_" buildings.</summary>
    public string[] PartNames(string start) => [.. m_Parts.Names.Where(name => name.StartsWith(start, StringComparison.Ordinal)).Order(StringComparer.Ordinal)];

    /// <summary>The icon "i_torn_map", "a_first_frost" …, as large as the box allows, in its middle.</summary>
    public void DrawIcon(SKCanvas canvas, string name, SKRect box, float alpha = 1, IconLook look = IconLook.Normal)
    {
        // Whole units: a thing that grows smoothly doesn't need a bitmap for each frame.
        float size = MathF.Max(8, MathF.Round(MathF.Min(box.Width, box.Height)));
        SKRect place = SKRect.Create(box.MidX - size / 2, box.MidY - size / 2, size, size);
        m_Stamps.Draw(canvas, new StampKey(StampKind.Icon, name, size, size, default, (int)look), place, MathF.Ceiling(size * 0.1f), alpha, m_DrawIcon);
    }

    /// <summary>
    /// Icons are drawn for a box of 100. A drawing larger than <see cref="LargestIcon"/>
    /// wasn't made for it and is scaled to <see cref="IconRoom"/>.
    /// </summary>
    const float LargestIcon = 140, IconRoom = 86;

    void DrawIconNow(SKCanvas canvas, StampKey key)
    {
        canvas.Translate(key.Width / 2, key.Height / 2);
        canvas.Scale(key.Width / 100);
        if (m_Icons.GetOrAdd(key.Name, IconSkins) is not { } skins)
        {
            DrawMissing(canvas);
            return;
        }
        float outline = MathF.Min(IconOutline, ThickestLine / key.Width * 100);
        // Houses and other large things are drawn in their own measure, with their foot in the middle.
        SKRect extent = skins.Select(static skin => skin.Outline.TightBounds).Aggregate(SKRect.Union);
        if (MathF.Max(extent.Width, extent.Height) is var largest && largest > LargestIcon)
        {
            canvas.Scale(IconRoom / largest);
            canvas.Translate(-extent.MidX, -extent.MidY);
            outline *= largest / IconRoom;
        }
        using SKPaint? change = IconLooks.Paint((IconLook)key.Variant);
        if (change is not null) canvas.SaveLayer(change);
        PartSkin.DrawAll(canvas, IconPaint, skins, outline);
        if (change is not null) canvas.Restore();
    }

    PartSkin[]? IconSkins(string name) => Try(() => Skins(name, Palettes.Of("human")), name);

    internal PartSkin[] Skins(string part, ColourSet colours)
    {
        PartSkin[] skins = [.. m_Parts.Find(part).Slots.Select(slot => new PartSkin(slot, colours))];
        foreach (PartSkin skin in skins) skin.Finish();
        return skins;
    }

    internal Portraits Portraits { get; }
    internal PartBook Parts => m_Parts;

    void DrawMissing(SKCanvas canvas)
    {
        using SKPaint paint = Paints.Round();
        paint.Color = Palettes.Interface("grey");
        canvas.DrawRoundRect(-38, -38, 76, 76, 14, 14, paint);
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 9;
        paint.Color = Palettes.Interface("ink");
        canvas.DrawRoundRect(-38, -38, 76, 76, 14, 14, paint);
        canvas.DrawLine(-16, -16, 16, 16, paint);
        canvas.DrawLine(16, -16, -16, 16, paint);
    }

    /// <summary>The result, or null after the fault was logged.</summary>
    internal T? Try<T>(Func<T> load, string name = "") where T : class
    {
        try { return load(); }
        catch (ArtException fault) { Report(fault); }
        // A fault in a file may only affect what is drawn from it, never stop the program.
        catch (Exception fault) { TellOnce(name.Length > 0 ? $"Art: {name}: {fault.Message}" : $"Art: {fault.Message}"); }
        return null;
    }

    internal void Report(ArtException fault) => TellOnce($"Art: {fault.Message}");

    internal void TellOnce(string message)
    {
        if (m_Told.TryAdd(message, 0)) Log.Warning(message);
    }
}
