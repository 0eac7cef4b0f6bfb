using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>Shows above a pressed portrait what its ultimate does at its present level.</summary>
sealed class UltAbilityInfoPopUp : Behaviour
{
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_DescriptionText = null!;

    Widget Box => (Widget)Object;

    /// <param name="unit">whose ability it is</param>
    /// <param name="xPos">the horizontal middle of the pressed portrait</param>
    public void Show(AbilityInfo? ability, IAbilityOwner unit, float xPos)
    {
        Object.SetActive(ability is not null);
        if (ability is null) return;
        m_NameText.Text = Localization.Get(ability.m_Data.Name ?? "");
        m_DescriptionText.Text = AbilityTextParser.ParseDescription(ability, unit, false);
        SetPosition(xPos);
    }

    public void Hide() => Object.SetActive(false);

    /// <summary>Moves the text to this horizontal position, but keeps it inside of the window.</summary>
    public void SetPosition(float xPos)
    {
        Box.LayoutNow();
        Box.Offset = Vector2.Zero;
        float most = MathF.Max(0, (((Widget)Box.Parent!).Size.X - Box.Size.X) / 2);
        Box.Offset = new Vector2(Math.Clamp(xPos - Box.WorldBox.MidX, -most, most), 0);
    }
}
