namespace Tyrmoria.Game;

/// <summary>On the card of somebody whom the advice names: an arrow, and the face of the one with whom he changes. The words say only their names.</summary>
sealed class AdviceMark : Behaviour
{
    /// <summary>Alone it is as large as a face, or nobody would hit it.</summary>
    const float BesideFace = 20, Alone = 34;

    [FromLayout] Icon m_Way = null!;
    [FromLayout] Portrait m_Other = null!;

    /// <param name="way">the arrow's drawing; none: he isn't named</param>
    /// <param name="other">none: he makes a step by himself</param>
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
