using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>After a fight against a great boss: what the player has taken from it, and what is left for the others.</summary>
sealed class WorldBossOutcome : BattleOutcome
{
    public override string PriceOfRetreat(Contexts contexts) => Localization.Get("retreat_wounds");

    protected override ResultScreen Victory(Contexts contexts)
    {
        WorldBossMissionInfo boss = Boss(contexts);
        return new()
        {
            Text = Localization.Format("world_boss_victory", Localization.Get(boss.Data?.Name ?? ""), boss.CurrentBossLevel),
            UpLeft = ResultButton.Statistics(),
            UpRight = ResultButton.ToGuild(GuildEvents.world_boss) with { IsBack = true },
            BottomRight = ResultButton.ToMap(),
        };
    }

    protected override ResultScreen Defeat(Contexts contexts) => Defeat(Boss(contexts));

    public static ResultScreen Defeat(WorldBossMissionInfo boss)
    {
        float damage = boss.MissionHp.GetLastEnemyDamagePercent();
        string level = UIHelper.SetTextColor(boss.CurrentBossLevel.ToString(System.Globalization.CultureInfo.InvariantCulture), TextColors.Yellow, withOutline: true);
        return new()
        {
            Text = Localization.Format("world_boss_defeat", Localization.Get(boss.Data?.Name ?? ""), level),
            Enemy = new(100 - boss.Progress, damage, Localization.Format("world_boss_damage_done", BossLook.Damage(damage))),
            UpLeft = ResultButton.Statistics(),
            BottomLeft = new("btn_retry", ButtonStyle.Go, () => UIManager.Instance?.ReturnOnPreviousSceneAfterBattle(boss.Id, BattleMode.WorldBoss)),
            UpRight = ResultButton.ToBase(),
            BottomRight = ResultButton.ToGuild(GuildEvents.world_boss),
        };
    }

    static WorldBossMissionInfo Boss(Contexts contexts) => (WorldBossMissionInfo)((WorldBossMissionConfig)contexts.meta.missionConfig.value).Info;
}
