using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The player and the opponent face to face; from here every fight against another player begins.</summary>
public sealed partial class PvpOpponentInfoDialog : BaseDialog
{
    [FromLayout] PlacePainting m_Ground = null!;
    [FromLayout] PvpOpponentView m_PlayerInfoView = null!;
    [FromLayout] PvpOpponentView m_OpponentInfoView = null!;
    [FromLayout] StandingArmy m_PlayerArmy = null!;
    [FromLayout] StandingArmy m_OpponentArmy = null!;
    [FromLayout] ArmyHeroesView m_PlayerHeroes = null!;
    [FromLayout] ArmyHeroesView m_OpponentHeroes = null!;
    [FromLayout] Widget m_TicketsBack = null!;
    [FromLayout] Label m_TicketsNumberText = null!;

    PvpOpponentInfo? m_OpponentInfo;
    PvpBattleType m_Type;
    string? m_RevengeBattleId;

    static PlayerProfile Player => PlayerProfile.Instance;
    static PvPData Rules => GameData.Instance.PvPData;

    /// <param name="isFriendPvp">nothing is at stake, and no ticket is needed</param>
    /// <param name="battleId">id of the lost fight that this one is the revenge for; null for any other fight</param>
    public void Show(PvpOpponentInfo info, bool isFriendPvp, string? battleId)
    {
        Show();
        m_OpponentInfo = info;
        m_RevengeBattleId = battleId;
        m_Type = !string.IsNullOrEmpty(battleId) ? PvpBattleType.Revenge : isFriendPvp ? PvpBattleType.Friend : PvpBattleType.Default;
        m_Ground.Place = ResourcesHelper.GetBattleBackground(BattleBackgroundType.Arena);
        ShowSelf();
        m_OpponentInfoView.SetOpponentInfo(info);
        List<PlayerSquadInfo> others = FromTheRear(info.m_Squads);
        m_OpponentArmy.Show(others, looksLeft: true);
        m_OpponentHeroes.Initialize(others, reverse: true);
        m_TicketsBack.SetActive(m_Type != PvpBattleType.Friend);
    }

    void ShowSelf()
    {
        m_PlayerInfoView.ShowPlayer();
        List<PlayerSquadInfo> own = FromTheRear(Player.GetArmy(PlayerArmyType.Default)?.m_Squads ?? []);
        m_PlayerArmy.Show(own);
        m_PlayerHeroes.Initialize(own, reverse: false);
        UpdateTickets();
    }

    protected internal override void Renew()
    {
        ShowSelf();
        m_OpponentInfoView.Renew();
    }

    /// <summary>Sorts an army from the rear to the front. The front heroes then stand in the middle of the screen, face to face with the enemy's.</summary>
    static List<PlayerSquadInfo> FromTheRear(IReadOnlyList<PlayerSquadInfo> squads) => [.. squads.OrderByDescending(static squad => squad.GetFieldCellIndex())];

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnPvpTicketsAmountChanged))]
    void UpdateTickets() =>
        m_TicketsNumberText.Text = $"{UIHelper.FormatLongNumber(Player.GetPvpTicketsAmount())}/{UIHelper.FormatLongNumber(Rules.PvpTicketsAmount)}";

    void StartPvpBattle()
    {
        if (m_OpponentInfo is not { } opponent) return;
        if (m_Type == PvpBattleType.Friend)
        {
            LoadBattle(opponent);
            return;
        }
        if (Player.GetPvpTicketsAmount() <= 0)
        {
            Hide();
            UIManager.Instance?.GetDialog<CastleBuyTicketsDialog>()?.Show();
            Navigator.Tell("you_are_out_of_tickets");
            return;
        }
        Waiting.Hold();
        GameRequest.StartPvpBattleCheck(m_Type, (m_Type == PvpBattleType.Revenge ? m_RevengeBattleId : opponent.OpponentID) ?? "", _ =>
        {
            Waiting.End();
            LoadBattle(opponent);
        }, error => ArenaKind.IsRefused(m_Type, error) && Waiting.End("pvp_is_not_available", Hide));
    }

    void LoadBattle(PvpOpponentInfo opponent) =>
        Battles.Begin(new PvPMissionConfig(opponent, Rules.PvpBattleTimeLimit, m_Type) { RevengeBattleId = m_RevengeBattleId });
}
