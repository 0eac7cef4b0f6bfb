/*
 * Shows a guild's current rules for editing and sends the changed ones for a price in gems. Show
 * fills the fields from a GuildInfo, which stays the standard for comparison. Each Changed of the
 * rules view sets the apply button again. A click checks the motto and asks about the price, and
 * Apply then sends the edit.
 */
namespace Tyrmoria.Game;

/// <summary>Lets the leader change the rules of the guild. Its name, emblem and country can't be changed.</summary>
public sealed class GuildSettingsDialog : GuildDialog
{
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Icon m_Emblem = null!;
    [FromLayout] Icon m_Flag = null!;
    [FromLayout] Label m_CountryName = null!;
    [FromLayout] GuildRulesView m_Rules = null!;
    [FromLayout] PriceButton m_ApplyButton = null!;

    GuildInfo? m_GuildInfo;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Rules.Changed.Add(UpdateApplyButton);
    }

    public void Show(GuildInfo guildInfo)
    {
        // Must be set before m_Rules.Show, which raises Changed and so makes UpdateApplyButton
        // compare with this guild.
        m_GuildInfo = guildInfo;
        m_NameText.Text = guildInfo.Name ?? "";
        m_Emblem.ShowEmblem(guildInfo.AvatarId);
        m_Flag.ShowCountry(m_CountryName, guildInfo.CountryId);
        m_ApplyButton.Show(Cost.Gems(guildInfo.CostToEdit));
        m_Rules.Show(GuildLook.MottoOf(guildInfo), RulesOf(guildInfo));
        Show();
    }

    /// <summary>
    /// Serves both to fill the view and to compare with it, so that untouched rules count as equal.
    /// </summary>
    static GuildRules RulesOf(GuildInfo guild) => new(guild.Privacy, guild.TimeZone, guild.RequiredLevel);

    /// <summary>The button is enabled only after a change, so that the player doesn't pay for nothing.</summary>
    void UpdateApplyButton() =>
        m_ApplyButton.Interactable = m_GuildInfo is { } guild && m_Rules.Motto.Length > 0
            && (m_Rules.Motto != GuildLook.MottoOf(guild) || m_Rules.Rules != RulesOf(guild));

    void OnClickUnavailableElement() => Navigator.Tell("unable_to_edit");

    void OnClickApply()
    {
        if (m_GuildInfo is not { } guild) return;
        string motto = m_Rules.Motto;
        // An unchanged motto isn't checked, so that an old one which wouldn't pass can't block a
        // change to the other rules.
        if (motto != GuildLook.MottoOf(guild) && !Helper.CheckGuildTextInput(motto))
        {
            m_Rules.ComplainOfLetters();
            return;
        }
        SpendCrystalsDialog.Ask(Cost.Gems(guild.CostToEdit), Localization.Get("guild_settings_title"), () => Apply(guild, motto), deed: "btn_apply");
    }

    void Apply(GuildInfo guild, string motto)
    {
        if (!Player.EnoughGems(guild.CostToEdit, true)) return;
        Waiting.Hold();
        // After a refused motto the dialog stays open, since null is given for what follows the
        // notice, and the player can correct the text.
        GuildManager.Instance.Edit(guild, motto, m_Rules.Rules, () =>
        {
            Waiting.End();
            Hide();
            Navigator.Tell("guild_settings_changed");
        }, Refusals((ErrorCode.WrongNewMotto, "guild_desc_invalid_error", null)));
    }
}
