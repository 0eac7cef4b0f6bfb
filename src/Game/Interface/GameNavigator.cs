using System.Reflection;

namespace Tyrmoria.Game;

/// <summary>The dialog can be opened by this name through <see cref="Navigator"/>, which calls its <see cref="BaseDialog.Open"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ScreenNameAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>
/// Opens a screen by its name, wherever the player is. Dialogs define their name with <see cref="ScreenNameAttribute"/>, and other screens with
/// <see cref="Register"/>.
/// </summary>
public sealed class GameNavigator : INavigator
{
    /// <summary>The screens where the player gets more gold and crystals, and more of everything else.</summary>
    public const string Shop = "Shop", Market = "Market";

    static readonly Dictionary<string, Action<object?>> s_Screens = FindDialogs();

    GameNavigator() { }

    public static GameNavigator Instance { get; } = new();

    static readonly Dictionary<string, Func<bool>> s_Conditions = [];

    /// <summary>A second registration replaces the first one.</summary>
    /// <param name="isThere">whether the screen is available, for a screen that not every player has</param>
    public static void Register(string screen, Action<object?> open, Func<bool>? isThere = null)
    {
        s_Screens[screen] = open;
        if (isThere is not null) s_Conditions[screen] = isThere;
    }

    public bool CanOpen(string screen) => s_Screens.ContainsKey(screen) && (!s_Conditions.TryGetValue(screen, out Func<bool>? isThere) || isThere());

    public void Open(string screen, object? what = null)
    {
        if (s_Screens.TryGetValue(screen, out Action<object?>? open)) open(what);
        else Log.Error($"There is no screen '{screen}': a button that leads there should not be shown");
    }

    /// <summary>Opens the screen at once, with the notice above it: a screen that opens by itself a moment later would look like a mistake.</summary>
    public void TellShortOf(string materialId, string notice)
    {
        WhereMore.Open(MaterialsDataStorage.Instance.GetById(materialId));
        Toast(notice);
    }

    public void Toast(string text, Action? hidden = null)
    {
        if (UIManager.Instance is { } game) game.ShowNotifyPopup(text, hidden);
        else hidden?.Invoke();
    }

    public void AddGoldAnimated(long amount) => UIManager.Instance?.AddGoldAnimated(amount);
    public void AddGemsAnimated(long amount) => UIManager.Instance?.AddGemsAnimated(amount);

    static Dictionary<string, Action<object?>> FindDialogs()
    {
        Dictionary<string, Action<object?>> screens = [];
        foreach (Type type in typeof(GameNavigator).Assembly.GetTypes())
            if (type.GetCustomAttribute<ScreenNameAttribute>() is { } screen)
                screens.Add(screen.Name, what => UIManager.Instance?.GetDialog(type)?.Open(what));
        return screens;
    }
}
