namespace Tyrmoria.Game;

/// <summary>Health and mana of one unit, over its head or at the top of the screen.</summary>
interface IUnitBars
{
    void UnsubscribeFromEvents();
    void Show();
    void Hide();
}
