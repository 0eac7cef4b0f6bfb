/*
 * Runs the dialog from which the player attacks a besieged place. Show fills in what is known
 * locally, then Ask fetches the guild's damage, and only its reply selects the first tab and loads
 * a rating. AskAgain repeats the question and reloads the ratings if the damage has changed.
 * OnClickStartBattle checks siege and price, lets the server confirm, and then begins the battle.
 * The current episode, the active tab and the total damage are shared by these steps, and replies
 * that arrive later read them again.
 */
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The dialog before the battle of a siege: the defender, what the guild has done there, and the player's next attempt.</summary>
[ScreenName(Map.StartSiegeScreen)]
public sealed partial class StartSiegeDialog : BaseDialog
{
    [FromLayout] Label m_EpisodeName = null!;
    [FromLayout] PlacePainting m_Ground = null!;
    [FromLayout] FigureView m_BossIcon = null!;
    [FromLayout] Icon m_BossRaceIcon = null!;
    [FromLayout] Label m_BossName = null!;
    [FromLayout] Icon m_RewardIcon = null!;
    [FromLayout] Label m_RewardText = null!;
    [FromLayout] Label m_FreeTriesText = null!;
    [FromLayout] Price m_TokenPriceText = null!;
    [FromLayout] Icon m_GuildIcon = null!;
    [FromLayout] Label m_GuildName = null!;
    [FromLayout] Widget m_GuildContributionBack = null!;
    [FromLayout] Label m_GuildDamageDoneText = null!;
    [FromLayout] Label m_HintText = null!;
    [FromLayout] DialogTab[] m_RatingTabs = null!;
    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] EmptyNote m_NobodyYet = null!;

    SiegeRatings m_Ratings = null!;
    EpisodeData m_CurrentEpisodeData = null!;
    SiegeRatingTab m_CurrentActiveTab;
    /// <summary>
    /// The guild's damage here as of the last reply. AskAgain compares against it, and the battle
    /// is given it at its start.
    /// </summary>
    double m_TotalDamageValue;

    TabViews Tabs => field ??= new(m_RatingTabs, OnClickTab);

    static GlobalData Rules => GameData.Instance.Global;
    static PlayerProfile Player => PlayerProfile.Instance;
    static SiegeManager Sieges => SiegeManager.Instance;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Ratings = new SiegeRatings(this);
    }

    /// <param name="what">the episode; without one nothing opens, because the player chooses it on the map</param>
    protected internal override void Open(object? what)
    {
        if (what is EpisodeData episode) Show(episode);
    }

    public void Show(EpisodeData episode)
    {
        // Checked before anything changes, so a refused call leaves the dialog as it was.
        if (!SiegeLook.CanBesiege() || SiegeLook.FindBoss(episode) is not { } boss) return;
        m_CurrentEpisodeData = episode;
        Show();
        m_EpisodeName.Text = Localization.Get(episode.Name ?? "");
        // Clears the rows of the episode shown before, which would otherwise stay until the new
        // rating arrives.
        m_Scroller.Show<SiegeRatingItem, SiegeRatingInfo>([], static (_, _) => { });
        m_NobodyYet.SetActive(false);
        m_Ground.Place = SiegeLook.GroundOf(episode);
        m_BossIcon.Shown = boss.TemplateName;
        m_BossIcon.Figure?.Mirrored = true;
        m_BossRaceIcon.ShowRace(boss);
        m_BossName.Text = Localization.Get(boss.Name ?? "");
        m_RewardIcon.ShowReward(episode);
        m_RewardText.Text = Localization.Format("reward_quantity_per_day", UIHelper.FormatLongNumber(SiegeLook.RewardOf(episode).Amount));
        ShowTries();
        m_GuildIcon.ShowEmblem(Player.GuildAvatarId);
        m_GuildName.Text = Player.GuildName ?? "";
        // Only the contribution area waits; the rest of the dialog is already filled in.
        Waiting.Hold(m_GuildContributionBack);
        Ask(() =>
        {
            Waiting.End();
            OnClickTab(0);
        });
    }

    void Ask(Action answered)
    {
        // Remembers which episode was asked about, to recognise a late reply.
        EpisodeData episode = m_CurrentEpisodeData;
        GameRequest.SiegeGetEpisodeInfo(episode.Id, reply =>
        {
            // The player may have opened another episode meanwhile, whose numbers this reply must
            // not overwrite.
            if (m_CurrentEpisodeData != episode) return;
            m_TotalDamageValue = reply.GetDouble("total_damage");
            // Without "is_besieged" in the reply, any damage above 0 counts as besieged. The
            // manager hears this before Hint is called, because Hint reads its state.
            Sieges.HearPlace(episode.Id, reply.GetInt("damage_multiplier_step"), reply.GetBool("is_besieged", m_TotalDamageValue > 0));
            m_GuildDamageDoneText.Text = UIHelper.FormatLongNumber(m_TotalDamageValue, 0);
            m_HintText.Text = Hint();
            answered();
        }, error => SiegeErrors.Leave(error, this));
    }

    protected internal override void AskAgain()
    {
        // Copied before Ask, whose reply overwrites the field before the comparison below runs.
        double known = m_TotalDamageValue;
        // After new fights, the lists have changed as well.
        Ask(() =>
        {
            if (!IsShown() || m_TotalDamageValue == known) return;
            // The visible list stays cached, so the player keeps seeing it until the new one
            // replaces it. The other tab is loaded when it is next selected.
            m_Ratings.ForgetAllBut(m_CurrentActiveTab);
            m_Ratings.Fetch(m_CurrentEpisodeData.Id, m_CurrentActiveTab, () => m_Scroller.StayFor(Redraw));
        });
    }

    /// <summary>Tells the factor for the damage of the next battle, and how one more besieged place would change it.</summary>
    string Hint()
    {
        // The order of the cases matters. Without a place there is no factor to tell, and at the
        // highest step or at a place already besieged only the present factor is told. Otherwise
        // both are: with 3 places, the factor for 4 and then the one for 3.
        int places = Sieges.EpisodesUnderAttack;
        if (places <= 0) return Localization.Get("siege_hint_first_episode");
        if (Sieges.IsMaxSiegeStep()) return Localization.Format("siege_hint_min_multiplier", SiegeLook.FactorFor(places));
        if (Sieges.IsEpisodeUnderSiege(m_CurrentEpisodeData.Id)) return Localization.Format("siege_hint_episode_sieged", SiegeLook.FactorFor(places));
        return Localization.Format("siege_hint_can_reduce_multiplier", SiegeLook.FactorFor(places + 1), SiegeLook.FactorFor(places));
    }

    void ShowTries()
    {
        bool isFree = SiegeKind.HasFreeAttempt;
        int tokens = Player.Inventory.GetMaterialsAmount(Rules.SiegeTokenId);
        m_FreeTriesText.Text = isFree ? Localization.Format("free_mission_attempts", SiegeKind.FreeAttempts) : Localization.Format("siege_token_tries", tokens);
        m_TokenPriceText.SetActive(!isFree);
        // Only the icon of this cost is used, so the amount of 1 has no effect.
        m_TokenPriceText.Icon = Cost.Of(Rules.SiegeTokenId, 1).Icon;
        m_TokenPriceText.Text = UIHelper.FormatLongNumber(Rules.SiegeBattleTokenPrice);
        m_TokenPriceText.TooDear = tokens < Rules.SiegeBattleTokenPrice;
    }

    [Listens(typeof(MaterialPlayerItem), nameof(MaterialPlayerItem.OnAmountChanged))]
    void OnAmountChanged(MaterialPlayerItem material)
    {
        // The event comes for other materials too, but only siege tokens change what is shown
        // here.
        if (material.m_Data.MaterialType == MaterialType.SiegeToken) ShowTries();
    }

    /// <summary>An empty list is loaded again each time, because somebody may have fought since.</summary>
    internal void OnClickTab(int index)
    {
        // Set before Redraw, which reads it. Redraw is also what runs after the fetch, so a reply
        // that arrives after another tab was chosen draws that other tab's list, not its own.
        m_CurrentActiveTab = (SiegeRatingTab)index;
        Tabs.Select(index);
        Redraw();
        if (m_Ratings[m_CurrentActiveTab] is not { Count: > 0 }) m_Ratings.Fetch(m_CurrentEpisodeData.Id, m_CurrentActiveTab, Redraw);
    }

    void Redraw()
    {
        List<SiegeRatingInfo>? rows = m_Ratings[m_CurrentActiveTab];
        // The place is the position in the sorted list. The rows are compared by reference, so two
        // entries with equal values still get different places. With no rows the callback isn't
        // needed, which is why it may assume a list.
        m_Scroller.Show<SiegeRatingItem, SiegeRatingInfo>(rows ?? [], (row, info) => row.SetInfo(info, rows!.IndexOf(info)));
        m_NobodyYet.SetActive(rows is { Count: 0 });
    }

    protected override void OnHide()
    {
        m_Ratings.Forget();
        base.OnHide();
    }

    /// <summary>The siege may be over, or a new day may have brought new attempts.</summary>
    protected internal override void Renew()
    {
        if (SiegeLook.CanBesiege()) ShowTries();
        else Hide();
    }

    void OnClickStartBattle()
    {
        // The siege may have ended while the dialog was open.
        if (!SiegeLook.CanBesiege())
        {
            Hide();
            return;
        }
        // Decided once at the click and passed on to the mission, so the reply can't change
        // whether this attempt is free.
        bool isFree = SiegeKind.HasFreeAttempt;
        if (!isFree && Player.Inventory.GetMaterialsAmount(Rules.SiegeTokenId) < Rules.SiegeBattleTokenPrice)
        {
            TellNoMedal();
            return;
        }
        Waiting.Hold();
        // The battle begins only after the server agrees. The damage so far is handed to the
        // manager before that, and a refusal goes to IsRefused.
        GameRequest.SiegeStartBattleCheck(m_CurrentEpisodeData.Id, _ =>
        {
            Waiting.End();
            Sieges.ActiveBattleDamage = m_TotalDamageValue;
            Battles.Begin(new SiegeMissionConfig(m_CurrentEpisodeData.Id, MissionsDataStorage.Instance.GetById(m_CurrentEpisodeData.SiegeMissionId)!, isFree));
        }, IsRefused);
    }

    /// <summary>Opens the shop if there is a medal among the gifts of the day. Otherwise the player is told when there are new free attempts.</summary>
    static void TellNoMedal()
    {
        // A deal whose loot isn't found gives null here, which doesn't count as containing the
        // medal.
        if (Player.FreeDailyDeals
            .Any(static deal => Player.GetDealsLeft(deal) > 0 && LootsDataStorage.Instance.GetById(deal.LootId)?.HasMaterial(Rules.SiegeTokenId) == true))
        {
            UIManager.Instance?.GetDialog<ShopDialog>()?.ShowDealWithMaterial(Rules.SiegeTokenId);
            Navigator.Tell("siege_medal_in_shop");
        }
        else Navigator.Current.Toast(Localization.Format("siege_no_medal", UIHelper.TimeLeft(NextFreeTries - ServerTime.UtcNow)));
    }

    /// <summary>The next morning, or the start of the next siege if the present one ends before that morning.</summary>
    static DateTime NextFreeTries => Helper.ParseGameTimer(Rules.SiegeDailyAttemptsTimer!) is var morning && morning < Sieges.CurrentSiegeEnd
        ? morning : Sieges.NextSiegeStart;

    bool IsRefused(Error error)
    {
        // An error without an explanation is left unhandled, and the dialog isn't touched.
        if (SiegeKind.ExplainRefusal(error) is not { } notice) return false;
        Waiting.End();
        // If the guild is gone, Hide is passed along with the alert. Otherwise a toast tells the
        // reason, and Hide goes with it only if the siege or the place is gone; after other
        // refusals the dialog stays open, so the player can try again.
        if (SiegeKind.IsGuildGone(error)) Helper.ClearGuildWithAlert(Hide);
        else Navigator.Current.Toast(notice, SiegeKind.IsSiegeGone(error) || SiegeKind.IsPlaceGone(error) ? Hide : null);
        return true;
    }

    void OnClickRatings() => UIManager.Instance?.GetDialog<SiegeRatingsDialog>()?.Show(m_CurrentEpisodeData.Id);
    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Siege);
}
