namespace Tyrmoria.Game;

/// <summary>The languages whose texts came with the game, each called by its own name. Another one begins the game anew.</summary>
public sealed class LanguagePopUpDialog : BehaviourOn<DropDown>
{
    GameLanguage[] m_Languages = [];

    protected override void OnCreated() => Home.Changed.Add(OnChosen);

    public void Show()
    {
        m_Languages = [.. Localization.SupportedTranslations];
        Home.SetOptions(m_Languages.Select(static language => Localization.Get($"language_{Localization.GetLocaleKey(language)}")));
        Home.Value = Array.IndexOf(m_Languages, Localization.GetUserPreferredLanguage());
    }

    void OnChosen()
    {
        Localization.SetActiveLanguage(m_Languages[Home.Value], save: true);
        UIManager.Instance?.ShowGlobalLoadingIndicator();
        UIManager.Instance?.RestartGame();
    }
}
