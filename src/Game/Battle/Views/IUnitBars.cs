using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Health and mana of one unit, over its head or at the top of the screen.</summary>
interface IUnitBars
{
    void UnsubscribeFromEvents();
    void Show();
    void Hide();
}

/// <summary>The bars of a world boss, which the interface lends to one unit at a time.</summary>
interface IBossBars : IUnitBars
{
    bool IsInitialized();
    void Initialize(Contexts contexts, UnitEntity unit);
}
