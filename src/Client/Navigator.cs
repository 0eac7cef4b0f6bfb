namespace Tyrmoria.Client;

/// <summary>Lets the player's state open screens and show notices. In a tool without screens, the calls do nothing.</summary>
public interface INavigator
{
    /// <summary>A short notice. Notices wait for each other, and each one's callback runs.</summary>
    void Toast(string text, Action? hidden = null);

    /// <summary>Says that the player can't afford something, and leads to where there is more of the material.</summary>
    void TellShortOf(string materialId, string notice);

    /// <summary>Buttons of screens that can't be opened aren't shown.</summary>
    bool CanOpen(string screen);
    void Open(string screen, object? what = null);

    /// <summary>Coins fly to their counter. The player has them already; the counter shows them when they arrive.</summary>
    void AddGoldAnimated(long amount);
    void AddGemsAnimated(long amount);
}

public static class Navigator
{
    sealed class Nowhere : INavigator
    {
        public void Toast(string text, Action? hidden) => hidden?.Invoke();
        public void TellShortOf(string materialId, string notice) { }
        public bool CanOpen(string screen) => false;
        public void Open(string screen, object? what) { }
        public void AddGoldAnimated(long amount) { }
        public void AddGemsAnimated(long amount) { }
    }

    static readonly INavigator s_Nowhere = new Nowhere();

    public static INavigator Current { get; set => field = value ?? s_Nowhere; } = s_Nowhere;

    /// <summary>A notice in the player's language.</summary>
    public static void Tell(string term, Action? hidden = null) => Current.Toast(Localization.Get(term), hidden);
}
