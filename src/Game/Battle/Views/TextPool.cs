using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>Texts that rise over the fight, used again and again.</summary>
sealed class TextPool(FieldLayers layers) : Behaviour
{
    const int AtFirst = 3;

    /// <summary>Where a text may begin, in sizes of the text: at its unit's side, at the other one, lower and higher.</summary>
    static readonly Vector2[] s_Steps =
    [
        new(0, 0), new(0.2f, 0), new(-1, 0), new(-1.2f, 0), new(0, 0.8f), new(-1, 0.8f), new(0.2f, 0.8f), new(-1.2f, 0.8f),
        new(0, -0.8f), new(-1, -0.8f), new(0.2f, -0.8f), new(-1.2f, -0.8f), new(0, -1.6f), new(-1, -1.6f), new(0, -2.4f), new(-1, -2.4f),
    ];

    /// <summary>What each farther place has to be better by.</summary>
    const float Farther = 0.05f;

    /// <summary>A number on the tip of an arrow hides who is struck: that is worse than one on a bar.</summary>
    const float OnStroke = 1.2f;

    /// <summary>No more of a light text may be covered or cover a face; else it is left out.</summary>
    const float MostForLight = 0.3f;

    /// <summary>Below that lie the buttons of the heroes.</summary>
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

    /// <summary>Switched off until it is shown.</summary>
    public TextViewController Claim() => m_Idle.Count > 0 ? m_Idle.Pop() : Make();

    /// <summary>
    /// The place from which the text rises without covering another one, to where the fewest bars and faces lie. A light
    /// one is left out where it would be in the way.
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

    /// <summary>Nothing of a text is cut off or covered at the edges of the picture.</summary>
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
