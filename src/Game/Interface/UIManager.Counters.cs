namespace Tyrmoria.Game;

/// <summary>What the player has just got flies to the counters.</summary>
public sealed partial class UIManager
{
    /// <summary>They are booked already: coins fly to the counter, if it can be seen.</summary>
    /// <param name="from">where they come from; none: the middle of the window</param>
    public void AddGoldAnimated(long amount, Widget? from = null) => AddAnimated(HudResourceType.Gold, amount, from);
    public void AddGemsAnimated(long amount, Widget? from = null) => AddAnimated(HudResourceType.Crystals, amount, from);

    void AddAnimated(HudResourceType type, long amount, Widget? from)
    {
        if (amount > 0 && m_ResourcesHud is { Object.ActiveInTree: true } hud) hud.AddCurrency(type, amount, from);
    }
}
