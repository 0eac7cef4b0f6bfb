using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// Every ability of every hero at every level, in every language. The arrow keys choose hero and level, 1 to 3 an ability, Z and X a language.
/// </summary>
sealed class TestAbilityView : BaseDialog
{
    [FromLayout] AbilityPopup m_Popup = null!;
    [FromLayout] DropDown m_UnitsDropdown = null!;
    [FromLayout] Label m_UnitsCounterText = null!;
    [FromLayout] Chip[] m_AbilityButtons = null!;
    [FromLayout] Label m_AbilityLevelText = null!;
    [FromLayout] Box m_LanguageGroup = null!;
    [FromLayout] Label m_BalanceText = null!;
    [FromLayout] Label m_Result = null!;

    readonly List<Chip> m_LanguageButtons = [];
    UnitInfo[] m_Heroes = [];

    UnitInfo Hero => m_Heroes[m_UnitsDropdown.Value];

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Heroes = AbilityTexts.Heroes();
        m_UnitsDropdown.SetOptions(m_Heroes.Select(static hero => hero.GetData()!.Name!));
        m_BalanceText.Text = $"Balance {LocalGameState.m_BalanceVersion}, "
            + $"revision {LocalGameState.m_BalanceRevision}: {m_Heroes.Length} heroes, {AbilitiesDataStorage.Instance.Records.Count} abilities";
        foreach (GameLanguage language in Localization.SupportedTranslations)
        {
            Chip button = new("language", m_LanguageGroup) { Text = Localization.GetLocaleKey(language) };
            button.Click.Add(() => ChangeLanguage(language));
            m_LanguageButtons.Add(button);
        }
    }

    protected override void OnShow()
    {
        base.OnShow();
        m_UnitsDropdown.Value = 0;
        OnUnitSelected();
        ShowLanguage();
    }

    protected override void Update()
    {
        if (InputState.WasPressed(Key.Right)) OnClickChangeUnit(1);
        else if (InputState.WasPressed(Key.Left)) OnClickChangeUnit(-1);
        else if (InputState.WasPressed(Key.Up)) ChangeAbilityLevel(1);
        else if (InputState.WasPressed(Key.Down)) ChangeAbilityLevel(-1);
        else if (InputState.WasPressed(Key.Z)) StepLanguage(-1);
        else if (InputState.WasPressed(Key.X)) StepLanguage(1);
        else
            foreach (Keystroke stroke in InputState.Keystrokes)
                if (stroke.Text is [>= '1' and <= '3' and var digit]) Choose(digit - '1');
    }

    public void OnClickChangeUnit(int direction)
    {
        m_UnitsDropdown.Value = Math.Clamp(m_UnitsDropdown.Value + direction, 0, m_Heroes.Length - 1);
        OnUnitSelected();
    }

    void OnUnitSelected()
    {
        m_UnitsCounterText.Text = $"{m_UnitsDropdown.Value + 1} / {m_Heroes.Length}";
        IReadOnlyList<AbilityInfo> abilities = Hero.GetAbilities();
        for (int i = 0; i < m_AbilityButtons.Length; i++)
        {
            m_AbilityButtons[i].SetActive(i < abilities.Count);
            if (i < abilities.Count) m_AbilityButtons[i].Text = abilities[i].m_Data.Name ?? abilities[i].m_Data.Id;
        }
        Choose(0);
    }

    void OnClickAbility(Chip button) => Choose(Array.IndexOf(m_AbilityButtons, button));

    void Choose(int index)
    {
        if (index >= Hero.GetAbilities().Count) return;
        for (int i = 0; i < m_AbilityButtons.Length; i++) m_AbilityButtons[i].Selected = i == index;
        m_Popup.Show(Hero.GetAbilities()[index], Hero, showDiff: true);
        ShowLevel();
    }

    public void ChangeAbilityLevel(int direction)
    {
        if (m_Popup.Ability is not { } ability) return;
        ability.m_Level = Math.Clamp(ability.m_Level + direction, 1, Math.Max(1, ability.MaxLevel));
        m_Popup.UpdateView();
        ShowLevel();
    }

    void ShowLevel() => m_AbilityLevelText.Text = $"Level: {m_Popup.Ability?.m_Level} / {m_Popup.Ability?.MaxLevel}";

    void StepLanguage(int direction)
    {
        IReadOnlyList<GameLanguage> all = Localization.SupportedTranslations;
        int at = all.Index().FirstOrDefault(static pair => pair.Item == Localization.Instance.ActiveLanguage, (-1, default)).Index;
        if (at >= 0 && at + direction >= 0 && at + direction < all.Count) ChangeLanguage(all[at + direction]);
    }

    void ChangeLanguage(GameLanguage language)
    {
        AbilityTexts.Choose(language);
        m_Popup.UpdateView();
        ShowLanguage();
    }

    void ShowLanguage()
    {
        for (int i = 0; i < m_LanguageButtons.Count; i++)
            m_LanguageButtons[i].Selected = Localization.SupportedTranslations[i] == Localization.Instance.ActiveLanguage;
    }

    void OnClickAbilityText(int index)
    {
        if (m_Popup.Ability?.m_Data is { } data) Copy((index == 0 ? data.Description : data.LevelDescription) ?? "");
    }

    void OnClickCopyInfo()
    {
        if (m_Popup.Ability is not { } ability) return;
        AbilityData data = ability.m_Data;
        Copy($"""
            {m_BalanceText.Text}
            Locale = {Localization.GetLocaleKey(Localization.Instance.ActiveLanguage)}

            Hero: name = {Hero.GetData()!.Name}, id = {Hero.GameDataId}

            Ability: name = {data.Name}, id = {data.Id}, lvl = {ability.m_Level}
            Description: {data.Description}
            Level description: {data.LevelDescription}
            """);
    }

    void Copy(string text)
    {
        PlatformPlugins.SetTextToClipboard(text);
        m_Result.Text = "Copied";
    }

    void OnClickValidateAbilities() => Tell(AbilityTexts.Write(AbilityTexts.ReportFile, AbilityTexts.Validate(m_Heroes)));
    void OnClickTestLevels() => Tell(AbilityTexts.Write(AbilityTexts.LevelsFile, AbilityTexts.TestLevels(m_Heroes)));
    void Tell(string? file) => m_Result.Text = file is null ? "Nothing to complain of" : $"See {file}";
}
