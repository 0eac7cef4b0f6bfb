using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The result of a fight in the Arena: rating, league and prize, and a button to the next opponent.</summary>
sealed class ArenaOutcome : BattleOutcome
{
    public override string PriceOfRetreat(Contexts contexts) =>
        Localization.Get(PlayerProfile.Instance.IsQualified() ? "retreat_arena" : "retreat_arena_first");

    protected override ResultScreen Victory(Contexts contexts)
    {
        PlayerProfile player = PlayerProfile.Instance;
        string league = player.IsQualified() ? League : Localization.Get("pvp_victory_not_qualified");
        string text = Localization.Format("your_league", UIHelper.SetTextColor(league, TextColors.Yellow, withOutline: true));
        return new ResultScreen
        {
            Text = player.IsQualified() ? text : $"{Localization.Get("pvp_victory_need_more_battles")}\n{text}",
            Gain = Gain(contexts),
            UpLeft = ResultButton.Statistics(),
            BottomLeft = ResultButton.ToBase(),
            BottomRight = ResultButton.Arena(),
        };
    }

    protected override ResultScreen Defeat(Contexts contexts) => new()
    {
        Text = Localization.Get("defeat_hint"),
        Gain = Gain(contexts) is { } loss ? loss with { League = League } : null,
        UpLeft = ResultButton.Statistics(),
        BottomLeft = ResultButton.ToBase(),
        BottomRight = ResultButton.Arena(),
    };

    static string League => PvpManager.Instance.GetPlayerLeague(PlayerProfile.Instance.PvpRank)?.Name ?? "";
    static ArenaGain? Gain(Contexts contexts) => contexts.gameState.gameOverResult.Response is { } reply ? ArenaGain.Read(reply) : null;
}

/// <summary>The result of a fight against a friend, in which nothing is won or lost.</summary>
sealed class FriendlyOutcome : BattleOutcome
{
    protected override ResultScreen Victory(Contexts contexts) => Result("friend_pvp_victory");
    protected override ResultScreen Defeat(Contexts contexts) => Result("defeat_hint");

    static ResultScreen Result(string term) => new() { Text = Localization.Get(term), UpLeft = ResultButton.Statistics(), BottomRight = ResultButton.ToBase() };
}
