using System.Collections.Concurrent;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Colours by the names that drawings use.</summary>
sealed class ColourSet
{
    readonly Dictionary<string, SKColor> m_Colours = [];

    public ColourSet(ColourSet? basis = null)
    {
        if (basis is null) return;
        foreach ((string name, SKColor colour) in basis.m_Colours) m_Colours[name] = colour;
        Otherwise = basis.Otherwise;
    }

    /// <summary>Stands for every unknown name; without it, an unknown name is a fault.</summary>
    public SKColor? Otherwise { get; init; }

    public SKColor this[string name]
    {
        get => name.StartsWith('#') ? Parse(name) : m_Colours.TryGetValue(name, out SKColor colour) ? colour
            : Otherwise ?? throw new ArgumentException($"there is no colour '{name}'");
        set => m_Colours[name] = value;
    }

    /// <summary>"#hex" or a name with steps: "steel-".</summary>
    public void Set(string name, string value)
    {
        (string basis, float step) = PartWords.SplitSteps(value);
        m_Colours[name] = this[basis].Step(step);
    }

    public void SetAll(ArtNode? colours)
    {
        if (colours is null) return;
        foreach ((string name, ArtNode value) in colours.Fields)
        {
            try { Set(name, value.Text); }
            catch (ArgumentException fault) { throw value.Fault(fault.Message); }
        }
    }

    /// <summary>Mixes all colours with mist. Lights shine through it, outlines a little.</summary>
    public void Haze(SKColor haze, float amount)
    {
        foreach (string name in m_Colours.Keys.ToArray())
        {
            float share = name switch { "ink" => 0.85f, "lit" or "glow" or "fire" => 0.5f, _ => 1 };
            m_Colours[name] = Tone.Mix(m_Colours[name], haze, amount * share);
        }
    }

    static SKColor Parse(string hex) =>
        SKColor.TryParse(hex, out SKColor colour) ? colour : throw new ArgumentException($"expected a colour like #a0b0c0, not '{hex}'");
}

/// <summary>The colours of the game: of materials, peoples, elements, rarities and of the interface.</summary>
public sealed class Palettes
{
    static readonly string[] s_Rarities = ["common", "uncommon", "rare", "epic", "legendary"];
    static readonly SKColor s_Missing = new(0xff, 0x5a, 0xe0);

    readonly ColourSet m_Common;
    readonly Dictionary<string, ColourSet> m_Races = [];
    readonly Dictionary<string, SKColor> m_Interface = [];
    readonly SKColor[] m_Rarities = new SKColor[s_Rarities.Length];

    internal Palettes(ArtNode file)
    {
        m_Common = new ColourSet();
        m_Common.SetAll(file.Need("common"));
        m_Common.SetAll(file.Need("elements"));
        foreach ((string race, ArtNode colours) in file.Need("races").Fields)
        {
            m_Races[race] = new ColourSet(m_Common);
            m_Races[race].SetAll(colours);
        }
        foreach ((string name, ArtNode value) in file.Need("ui").Fields) m_Interface[name] = value.Colour;
        for (int i = 0; i < s_Rarities.Length; i++) m_Rarities[i] = file.Need("rarity").Need(s_Rarities[i]).Colour;
    }

    /// <summary>Substitutes for a file that can't be read: everything is visible, but not beautiful.</summary>
    internal Palettes()
    {
        m_Common = new ColourSet { Otherwise = new SKColor(0xa0, 0xa0, 0xa8) };
        m_Common["ink"] = new SKColor(0x2a, 0x16, 0x37);
        Array.Fill(m_Rarities, s_Missing);
    }

    /// <summary>A colour of the interface: ink, indigo, gold, cream, text, green, blue, orange, red, grey …</summary>
    public SKColor Interface(string name) => m_Interface.GetValueOrDefault(name, s_Missing);

    /// <summary>1 is common, 5 is legendary; other values are clamped to this range.</summary>
    public SKColor Rarity(int rarity) => m_Rarities[Math.Clamp(rarity, 1, m_Rarities.Length) - 1];

    /// <summary>The colour of a people's clothes, by the race's name in the art: human, elf, dwarf, vortan, order, enemy.</summary>
    public SKColor Race(string race) => m_Races.TryGetValue(race, out ColourSet? colours) ? colours["prim"] : s_Missing;

    internal ColourSet Common => m_Common;

    internal ColourSet Of(string race) =>
        m_Races.TryGetValue(race, out ColourSet? colours) ? colours : m_Races.Count == 0 ? m_Common : throw new ArgumentException($"there is no race '{race}'");
}
