namespace Tyrmoria.Game;

/// <summary>One of the large buttons along the lower edge: a picture above its word.</summary>
sealed class CastleMenuButton : HudButton
{
    [FromLayout] string m_Picture = "";
    [FromLayout] string m_Title = "";
    [FromLayout] Icon m_Icon = null!;
    [FromLayout] Label m_Text = null!;

    protected override void OnCreated()
    {
        m_Icon.Drawing = m_Picture;
        m_Text.Text = Localization.Get(m_Title);
    }
}
