namespace Tyrmoria.Game;

/// <summary>
/// A mark on the portrait of a hero whom the advice names: an arrow, and the face of the hero with whom he changes places. The text gives only their names.
/// </summary>
sealed class AdviceMark : Behaviour
{
    /// <summary>Size of the arrow beside a face, and without one: then it is as large as a face, so that it can be hit.</summary>
    const float BesideFace = 20, Alone = 34;

    [FromLayout] Icon m_Way = null!;
    [FromLayout] Portrait m_Other = null!;

    /// <param name="way">the arrow's drawing; null if the advice doesn't name the hero</param>
    /// <param name="other">null if the hero only makes a step by himself</param>
    public void Show(string? way, UnitInfo? other)
    {
        Object.SetActive(way is not null);
        m_Way.Drawing = way;
        m_Way.Width = m_Way.Height = other is null ? Alone : BesideFace;
        UnitData? kind = other?.GetData();
        m_Other.SetActive(kind is not null);
        if (kind is not null) (m_Other.Figure, m_Other.Rarity) = (kind.TemplateName, ResourcesHelper.GetUnitFrame(kind.Rarity));
    }
}
