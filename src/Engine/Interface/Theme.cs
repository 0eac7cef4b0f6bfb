using System.Globalization;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Colours and text styles by name, read from <c>content/ui/theme.xml</c>. Layouts name a style, never a colour.</summary>
public static class Theme
{
    const string File = "ui/theme.xml";

    const string Cream = "cream";

    static readonly Dictionary<string, SKColor> s_Colours = [], s_OnCream = [];
    static readonly Dictionary<string, TextStyle> s_Texts = [];
    static readonly Dictionary<string, TextLook> s_Materials = [], s_MaterialsOnCream = [];

    /// <summary>Substitutes for the colours and styles of faulty lines, so that everything can still be seen and pressed.</summary>
    static readonly SKColor s_NoColour = new(0xc0, 0x20, 0x90);
    static readonly TextStyle s_NoStyle = new(18, new TextLook(FontWeight.Medium, SKColors.White, Outline: 2, Ink: SKColors.Black));
    static bool s_IsFaulty;

    static Theme() => Guard(static () =>
    {
        foreach (LayoutElement element in LayoutElement.Read(File).Children) Guard(() => Read(element));
    });

    static void Guard(Action read)
    {
        try { read(); }
        catch (LayoutException fault)
        {
            s_IsFaulty = true;
            Log.Error(fault.Message);
        }
    }

    public static SKColor Colour(string name) => TryColour(name)
        ?? (s_IsFaulty ? s_NoColour : throw new ArgumentException($"there is no colour '{name}'; there are: {string.Join(", ", s_Colours.Keys)}"));

    /// <summary>The colour for letters in this style: one that shines on a dark ground is too pale for a light one.</summary>
    internal static SKColor Tone(string name, TextStyle style) => style.IsOnCream && s_OnCream.TryGetValue(name, out SKColor darker) ? darker : Colour(name);

    internal static SKColor Button(ButtonStyle style) => Colour(style switch
    {
        ButtonStyle.Go => "button-go",
        ButtonStyle.Pay => "button-pay",
        ButtonStyle.Quiet => "button-quiet",
        ButtonStyle.Danger => "button-danger",
        ButtonStyle.Asleep => "button-asleep",
        _ => "button-plain",
    });

    /// <summary>By name or as #rrggbb.</summary>
    internal static SKColor? TryColour(string name)
    {
        if (s_Colours.TryGetValue(name, out SKColor colour)) return colour;
        return name.StartsWith('#') && SKColor.TryParse(name, out colour) ? colour : null;
    }

    internal static TextStyle TextStyle(string name) => s_Texts.GetValueOrDefault(name)
        ?? (s_IsFaulty ? s_NoStyle : throw new ArgumentException($"there is no text style '{name}'; there are: {string.Join(", ", s_Texts.Keys)}"));

    /// <summary>The look of a text's "material": letters in a colour of their own, with or without outline.</summary>
    internal static TextLook Material(string name, TextLook around)
    {
        if (!s_Materials.TryGetValue(name, out TextLook? look)) return around;
        // Where letters are dark the ground is light, and a small bright word with its outline becomes a blur.
        if (around.Outline == 0 && IsDark(around.Colour) && s_MaterialsOnCream.TryGetValue(name, out TextLook? darker)) look = darker;
        return look with { Link = around.Link };
    }

    static bool IsDark(SKColor colour) => colour.Red * 0.3f + colour.Green * 0.59f + colour.Blue * 0.11f < 128;

    static void Read(LayoutElement element)
    {
        string name = element["name"] ?? throw element.Fault("expected a name");
        switch (element.Tag)
        {
            case "colour":
                s_Colours[name] = Hex(element, "value");
                if (element["on-cream"] is not null) s_OnCream[name] = Hex(element, "on-cream");
                break;
            case "text": s_Texts[name] = new TextStyle(Number(element, "size"), Look(element), element["on"] == Cream); break;
            case "material":
                TextLook look = s_Materials[name] = Look(element) with { IsWord = true };
                if (element["on-cream"] is not null) s_MaterialsOnCream[name] = look with { Colour = Named(element, "on-cream"), Outline = 0 };
                break;
            default: throw element.Fault($"expected colour, text or material, not <{element.Tag}>");
        }
    }

    static TextLook Look(LayoutElement element)
    {
        if (!Enum.TryParse(element["weight"], ignoreCase: true, out FontWeight weight))
            throw element.Fault("expected a weight: medium, bold, black or blackitalic");
        return new TextLook(weight, Named(element, "colour"), element["bottom"] is null ? null : Named(element, "bottom"),
            element["outline"] is null ? 0 : Number(element, "outline"),
            element["ink"] is null ? s_Colours.GetValueOrDefault("ink", SKColors.Black) : Named(element, "ink"));
    }

    static SKColor Hex(LayoutElement element, string attribute) =>
        SKColor.TryParse(element[attribute], out SKColor colour) ? colour : throw element.Fault($"expected {attribute}=\"#rrggbb\"");

    static SKColor Named(LayoutElement element, string attribute) =>
        TryColour(element[attribute] ?? "") ?? throw element.Fault($"{attribute}: there is no colour '{element[attribute]}' above this line");

    static float Number(LayoutElement element, string attribute) =>
        float.TryParse(element[attribute], NumberStyles.Float, CultureInfo.InvariantCulture, out float value)
            ? value : throw element.Fault($"expected a number in {attribute}");
}
