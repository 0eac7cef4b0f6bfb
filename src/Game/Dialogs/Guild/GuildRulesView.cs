/*
 * Edits a guild's motto and rules for the dialogs that found a guild or change its settings. They
 * fill it with Show and read Motto and Rules back when the player confirms. A change to the rules
 * goes through Change, which stores them, redraws the texts and raises Changed; the motto stays in
 * its field and raises Changed from there.
 */
using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>The rules that a leader gives the guild: its motto, who may join, and its time zone.</summary>
public sealed partial class GuildRulesView : Behaviour
{
    [FromLayout] CheckedField m_Motto = null!;
    [FromLayout] Label m_LevelText = null!;
    [FromLayout] Button m_PrivacyButton = null!;
    [FromLayout] Label m_PrivacyMeaning = null!;
    [FromLayout] Button m_TimeZoneButton = null!;

    public Signal Changed { get; } = new();

    public GuildRules Rules { get; private set; }
    public string Motto => m_Motto.Written;

    protected override void OnCreated()
    {
        m_Motto.Field.Limit = Constants.GuildDescriptionCharactersLimit;
        m_Motto.Field.Changed.Add(Changed.Raise);
    }

    /// <summary>
    /// The rules come last, so that listeners to the final Changed find both the new motto and the
    /// new rules.
    /// </summary>
    public void Show(string motto, GuildRules rules)
    {
        m_Motto.Field.Text = motto;
        m_Motto.Accept();
        Change(rules);
    }

    public void ComplainOfMotto(string term) => m_Motto.Complain(term);
    public void ComplainOfLetters() => m_Motto.ComplainOfLetters();

    void Change(GuildRules rules)
    {
        // Stored before Changed is raised, because the settings dialog reads Rules in its handler.
        Rules = rules;
        m_LevelText.Text = rules.RequiredLevel.ToString(CultureInfo.InvariantCulture);
        m_PrivacyButton.Text = Helper.GetGuildPrivacyLocalized(rules.Privacy);
        m_PrivacyMeaning.Text = Localization.Get(rules.Privacy switch
        {
            GuildPrivacyType.Open => "guild_type_open_hint",
            GuildPrivacyType.Private => "guild_type_private_hint",
            _ => "guild_type_apply_hint",
        });
        // The time in this text is that of the call: for offset -6 at 4:30 UTC it is 22:30. It
        // doesn't move on until the next change.
        m_TimeZoneButton.Text = GuildTimeZoneDialog.Tell(rules.TimeZone);
        Changed.Raise();
    }

    void OnClickPlus() => SetLevel(Rules.RequiredLevel + 1);
    void OnClickMinus() => SetLevel(Rules.RequiredLevel - 1);

    void SetLevel(int level)
    {
        // A step out of range is ignored: at level 1, minus asks for 0 and nothing changes.
        if (level >= 1 && level <= GameData.Instance.Global.MaxAccountLevel) Change(Rules with { RequiredLevel = level });
    }

    void OnClickPrivacy() => Change(Rules with
    {
        Privacy = Rules.Privacy switch
        {
            GuildPrivacyType.Open => GuildPrivacyType.Private,
            GuildPrivacyType.Private => GuildPrivacyType.Application,
            _ => GuildPrivacyType.Open,
        },
    });

    void OnClickTimeZone() => UIManager.Instance?.GetDialog<GuildTimeZoneDialog>()?.Show(Rules.TimeZone);

    [Listens(typeof(GuildTimeZoneDialog), nameof(GuildTimeZoneDialog.OnChangeTimeZoneOffset))]
    void OnSelectTimeZone(int offset) => Change(Rules with { TimeZone = offset });
}
