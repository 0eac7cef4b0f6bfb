using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The result of a fight in a siege: the player's damage, and how much the guild has done with it.</summary>
sealed class SiegeOutcome : BattleOutcome
{
    static SiegeManager Sieges => SiegeManager.Instance;

    public override string PriceOfRetreat(Contexts contexts) => Localization.Get("retreat_siege");

    protected override ResultScreen Victory(Contexts contexts) => Defeat(contexts);

    protected override ResultScreen Defeat(Contexts contexts) =>
        Result(EpisodesDataStorage.Instance.GetById(Sieges.ActiveBattleEpisodeId), contexts.gameState.statistics.Value?.GetPlayerDamageDoneInSiege() ?? 0);

    internal static ResultScreen Result(EpisodeData? episode, double damage)
    {
        double counted = damage * GameData.Instance.Global.GetSiegeDamageScaleFactor(Sieges.ActiveBattleDmgMultStep);
        return new ResultScreen
        {
            Word = Localization.Get(episode?.Name ?? ""),
            Text = Localization.Get("siege_fight_over"),
            Facts =
            [
                new(Localization.Get("siege_your_damage"), UIHelper.FormatLongNumber(damage, 0)),
                new(Localization.Get("siege_counts_as"), UIHelper.FormatLongNumber(counted, 0),
                    Localization.Format("current_damage_multiplier_step", "×" + SiegeLook.FactorFor(Sieges.ActiveBattleDmgMultStep))),
                new(Localization.Get("siege_guild_damage"), UIHelper.FormatLongNumber(Sieges.ActiveBattleDamage + counted, 0)),
            ],
            UpLeft = ResultButton.Statistics(),
            BottomLeft = SiegeWays.ToGuild(),
            UpRight = SiegeWays.ToMap(),
            BottomRight = SiegeWays.Again(episode),
        };
    }
}
