namespace Tyrmoria.Game;

/// <summary>Lets coins and crystals that the player has just got fly to the counters.</summary>
public sealed partial class UIManager
{
    /// <summary>Lets coins fly to the counter, if it is visible. The player has already got the amount.</summary>
    /// <param name="from">the widget from which they fly; null for the middle of the window</param>
    public void AddGoldAnimated(long amount, Widget? from = null) => AddAnimated(HudResourceType.Gold, amount, from);
    public void AddGemsAnimated(long amount, Widget? from = null) => AddAnimated(HudResourceType.Crystals, amount, from);

    void AddAnimated(HudResourceType type, long amount, Widget? from)
    {
        if (amount > 0 && m_ResourcesHud is { Object.ActiveInTree: true } hud) hud.AddCurrency(type, amount, from);
    }
}
