/*
 * Collects a guild's name, motto, rules, country and emblem, checks them and sends them to be
 * founded. OnShow puts the form back to its starting values each time. The chosen country and
 * emblem come back through SelectCountry and SelectEmblem, which keep the ids that Found sends
 * later. OnClickCreate looks for the first thing that is wrong and calls Found only if there is
 * none.
 */
namespace Tyrmoria.Game;

/// <summary>Lets the player found a guild. Its name, emblem and country can't be changed later.</summary>
public sealed class GuildCreateDialog : GuildDialog
{
    [FromLayout] CheckedField m_Name = null!;
    [FromLayout] Icon m_Emblem = null!;
    [FromLayout] Icon m_Flag = null!;
    [FromLayout] Label m_CountryName = null!;
    [FromLayout] GuildRulesView m_Rules = null!;
    [FromLayout] PriceButton m_CreateButton = null!;

    /// <summary>
    /// Null if the storage has no default. The pictures then stay as they were, and Found sends an
    /// empty id.
    /// </summary>
    string? m_CountryId, m_IconId;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Name.Field.Limit = Constants.GuildNameCharactersLimit;
    }

    /// <summary>Resets everything except the privacy, which stays as it was chosen last.</summary>
    protected override void OnShow()
    {
        base.OnShow();
        m_Name.Field.Text = "";
        m_Name.Accept();
        // The rules hold whole hours, so halves go to the even number: 5.5 becomes 6, and 4.5
        // becomes 4.
        int offset = (int)Math.Round(TimeZoneInfo.Local.GetUtcOffset(ServerTime.DeviceUtcNow).TotalHours, MidpointRounding.ToEven);
        // The old privacy is read before Show replaces the rules. The level is at least 1, the
        // lowest that GuildRulesView.SetLevel accepts.
        m_Rules.Show("", new GuildRules(m_Rules.Rules.Privacy, offset, Math.Max(1, Rules.MinimalMemberLevel)));
        SelectCountry(CountriesDataStorage.Instance.DefaultCountry?.Id);
        SelectEmblem(GuildIconsDataStorage.Instance.DefaultIcon?.Id);
        m_CreateButton.Show(Cost.Gold(Rules.CostToCreate));
    }

    protected override void BeforeHide() => m_Name.Field.Leave();

    void SelectCountry(string? id)
    {
        m_CountryId = id;
        m_Flag.ShowCountry(m_CountryName, id);
    }

    void SelectEmblem(string? id)
    {
        m_IconId = id;
        m_Emblem.ShowEmblem(id);
    }

    void OnCountryClick() => UIManager.Instance?.GetDialog<GuildSelectIconView>()?.Show(countryShow: true, m_CountryId, SelectCountry);
    void OnIconClick() => UIManager.Instance?.GetDialog<GuildSelectIconView>()?.Show(countryShow: false, m_IconId, SelectEmblem);

    void OnClickCreate()
    {
        // One click reports one problem. Empty texts are looked for before wrong letters, so that
        // they get their own hint, and gold comes last, once the texts are in order.
        string name = m_Name.Written, motto = m_Rules.Motto;
        if (name.Length == 0) m_Name.Complain("enter_name_hint");
        else if (motto.Length == 0) m_Rules.ComplainOfMotto("enter_desc_hint");
        else if (!Helper.CheckGuildNameInput(name)) m_Name.ComplainOfLetters();
        else if (!Helper.CheckGuildTextInput(motto)) m_Rules.ComplainOfLetters();
        else if (Player.Gold < Rules.CostToCreate) Navigator.Tell("alert_need_resources");
        else Found(name, motto);
    }

    void Found(string name, string motto)
    {
        // Both ways out end the waiting: the success callback does it itself, and Refusals does it
        // for the codes listed here.
        Waiting.Hold();
        GuildManager.Instance.Found(name, motto, m_CountryId ?? "", m_IconId ?? "", m_Rules.Rules, () =>
        {
            Waiting.End();
            Hide();
            UIManager.Instance?.HideDialog(typeof(GuildChooseDialog));
            UIManager.Instance?.GetDialog<GuildViewDialog>()?.ShowPlayerGuild();
        }, Refusals((ErrorCode.GuildNameTaken, "guild_already_exist_error", () => m_Name.Complain("guild_already_exist_error")),
            (ErrorCode.WrongGuildName, "guild_invalid_name_error", () => m_Name.Complain("guild_invalid_name_error")),
            (ErrorCode.WrongMotto, "guild_desc_invalid_error", () => m_Rules.ComplainOfMotto("guild_desc_invalid_error")),
            (ErrorCode.FounderInGuild, "guild_already_in_guild_hint", LookForGuild), (ErrorCode.FounderHasToWait, "guild_create_timeout", Hide)));
    }

    /// <summary>A guild has accepted the player's application meanwhile. The list of guilds finds out which one, and opens its page.</summary>
    void LookForGuild()
    {
        Hide();
        UIManager.Instance?.ShowDialog(typeof(GuildChooseDialog));
    }
}
