using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The sheet over the battlefield: stage and time, the switches, the ultimate buttons.</summary>
sealed class BattleHud : Behaviour
{
    /// <summary>Makes the sheet; it belongs to the scene's interface.</summary>
    public static BattleHud Create(Node scene) => new Canvas("battle hud", scene).Add(new BattleHud());

    /// <summary>The boss's big bar; it takes one unit at a time.</summary>
    public IBossBars? WorldBossHud => null;

    /// <summary>The dark picture between two stages covers at least a part of the field.</summary>
    public bool IsSplashVisible => false;

    public void Initialize(Contexts contexts) { }

    public void ShowSplashImage() { }

    /// <summary>Opens the pause dialog, which stops the battle.</summary>
    public void ShowPause() { }

    public void HidePause() { }
}
