using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Shows and hides the bars over the units, for this battle.</summary>
sealed class ButtonHealthBars : Behaviour
{
    [FromLayout] Widget SpriteOff = null!;

    Contexts _contexts = null!;

    public void Initialize(Contexts contexts)
    {
        _contexts = contexts;
        Refresh();
    }

    bool IsHidden => _contexts.gameState.healthBarViewMode.Value == HealthBarsViewMode.Hide;

    public void OnClick()
    {
        _contexts.gameState.ReplaceHealthBarViewMode(IsHidden ? HealthBarsViewMode.Show : HealthBarsViewMode.Hide);
        Refresh();
    }

    void Refresh() => SpriteOff.SetActive(IsHidden);
}
