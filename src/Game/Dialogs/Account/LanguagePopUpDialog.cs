namespace Tyrmoria.Game;

/// <summary>The languages that the game has texts for, each under its own name. Choosing another one restarts the game.</summary>
public sealed class LanguagePopUpDialog : BehaviourOn<DropDown>
{
    GameLanguage[] m_Languages = [];

    protected override void OnCreated() => Home.Changed.Add(OnChosen);

    public void Show()
    {
        m_Languages = [.. Localization.SupportedTranslations];
        Home.SetOptions(m_Languages.Select(NameOf));
        ShowChosen();
    }

    void ShowChosen() => Home.Value = Array.IndexOf(m_Languages, Localization.Instance.ActiveLanguage);

    /// <summary>If the fonts lack the letters of a language, its name is grey and in Latin letters.</summary>
    static string NameOf(GameLanguage language)
    {
        string locale = Localization.GetLocaleKey(language);
        return Fonts.CanWrite(language) ? Localization.Get($"language_{locale}")
            : $"<color=dim>{Localization.Format("language_without_letters", Localization.Get($"language_latin_{locale}"))}</color>";
    }

    void OnChosen()
    {
        GameLanguage chosen = m_Languages[Home.Value];
        if (!Fonts.CanWrite(chosen))
        {
            UIManager.Instance?.ShowNotifyPopup(Localization.Get("language_without_letters_hint"));
            ShowChosen();
            return;
        }
        if (chosen == Localization.Instance.ActiveLanguage) return;
        Localization.SetActiveLanguage(chosen, save: true);
        // The loading screen and its tip already use the new language.
        Localization.Instance.Reset();
        UIManager.Instance?.ShowGlobalLoadingIndicator();
        UIManager.Instance?.RestartGame();
    }
}
