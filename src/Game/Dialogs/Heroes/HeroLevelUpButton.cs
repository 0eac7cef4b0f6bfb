using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The button that raises the hero's level.</summary>
public sealed class HeroLevelUpButton : BehaviourOn<Button>
{
    [FromLayout] Label m_Text = null!;

    public Signal Click => Home.Click;

    public void SetText(string text) => m_Text.Text = text;
}
