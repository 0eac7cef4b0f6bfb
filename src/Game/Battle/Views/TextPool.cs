using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>Pool of the texts that rise over the fight.</summary>
sealed class TextPool(FieldLayers layers) : Behaviour
{
    const int AtFirst = 3;

    /// <summary>Where a text may begin, in sizes of the text: on one side of its unit or on the other, lower or higher.</summary>
    static readonly Vector2[] s_Steps =
    [
        new(0, 0), new(0.2f, 0), new(-1, 0), new(-1.2f, 0), new(0, 0.8f), new(-1, 0.8f), new(0.2f, 0.8f), new(-1.2f, 0.8f),
        new(0, -0.8f), new(-1, -0.8f), new(0.2f, -0.8f), new(-1.2f, -0.8f), new(0, -1.6f), new(-1, -1.6f), new(0, -2.4f), new(-1, -2.4f),
    ];

    /// <summary>By how much each later place of this list must be better.</summary>
    const float Farther = 0.05f;

    /// <summary>The cost of covering an arrow: a number on its tip hides who is struck, which is worse than covering a bar.</summary>
    const float OnStroke = 1.2f;

    /// <summary>A light text is left out if more than this share of it would be covered or cover a face.</summary>
    const float MostForLight = 0.3f;

    /// <summary>The buttons of the heroes lie below this height.</summary>
    const float Lowest = 560;

    readonly Stack<TextViewController> m_Idle = [];
    readonly List<TextViewController> m_Rising = [];

    /// <summary>Among many fighters numbers are smaller and stay below the faces.</summary>
    public bool IsCrowded { get; private set; }

    /// <summary>How far texts rise, in pixels.</summary>
    public float Way => (IsCrowded ? TextConfig.CrowdedOffsetY : TextConfig.OffsetY) * Field.Unit;

    public void Initialize(bool isCrowded)
    {
        IsCrowded = isCrowded;
        while (m_Idle.Count < AtFirst) m_Idle.Push(Make());
    }

    /// <summary>Takes a text from the pool. It is inactive until it is shown.</summary>
    public TextViewController Claim() => m_Idle.Count > 0 ? m_Idle.Pop() : Make();

    /// <summary>
    /// Finds a place from which the text can rise without covering another one, to where it covers
    /// the fewest bars and faces. Null for a light text that would be in the way everywhere.
    /// </summary>
    public Vector2? FindRoom(TextViewController text, Vector2 wanted)
    {
        Vector2 size = text.Text.Measure(), risen = new(0, Way);
        Vector2? best = null;
        float least = text.IsLight ? MostForLight : float.MaxValue;
        for (int i = 0; i < s_Steps.Length && i * Farther < least; i++)
        {
            Vector2 place = Inside(wanted + s_Steps[i] * size * new Vector2(text.Outwards, 1), text.Largest);
            if (!IsFree(text, place, size)) continue;
            float trouble = i * Farther + (layers.Bars.Get<BarRoom>()?.CoveredShare(place - risen, size * TextViewController.Letters) ?? 0)
                + OnStroke * layers.Blows.CoveredShare(place - risen, size * TextViewController.Letters);
            if (trouble < least) (best, least) = (place, trouble);
        }
        if (best is null && text.IsLight) return null;
        if (!m_Rising.Contains(text)) m_Rising.Add(text);
        return best ?? Inside(wanted, text.Largest);
    }

    /// <summary>Moves a text so that nothing of it is cut off at the edges of the picture or covered by the buttons.</summary>
    public static Vector2 Inside(Vector2 place, Vector2 size) =>
        new(Math.Clamp(place.X, size.X / 2, Measures.ScreenWidth - size.X / 2), MathF.Min(place.Y, Lowest));

    bool IsFree(TextViewController text, Vector2 place, Vector2 size)
    {
        foreach (TextViewController other in m_Rising)
            if (other != text && other.Covers(place, size)) return false;
        return true;
    }

    public void Release(TextViewController text)
    {
        m_Rising.Remove(text);
        text.Object.SetActive(false);
        m_Idle.Push(text);
    }

    TextViewController Make()
    {
        Label label = new("text", layers.Texts) { Markup = false, TextAlign = Align.Centre };
        TextViewController text = label.Add(new TextViewController(label, this));
        label.SetActive(false);
        return text;
    }
}
