using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The result of a fight against a world boss: the damage that the player has done, and the health that is left for the others.</summary>
sealed class WorldBossOutcome : BattleOutcome
{
    /// <summary>In percent. Below this damage, a text explains that even a small blow earns the whole reward.</summary>
    const float LooksSmall = 2;

    public override string PriceOfRetreat(Contexts contexts) => Localization.Get("retreat_wounds");

    protected override ResultScreen Victory(Contexts contexts) => Victory(Boss(contexts), WorldBossKind.LastGain);

    public static ResultScreen Victory(WorldBossMissionInfo boss, BossGain? gain)
    {
        return new()
        {
            Text = Tell(boss, gain?.Blow ?? new(boss.CurrentBossLevel, HasFelled: true, 0, 0)),
            Facts = Facts(boss, gain),
            UpLeft = ResultButton.Statistics(),
            BottomLeft = ResultButton.ToBase() with { IsBack = false },
            UpRight = ResultButton.ToGuild(GuildEvents.world_boss) with { IsBack = true },
            BottomRight = ResultButton.ToMap(),
        };
    }

    protected override ResultScreen Defeat(Contexts contexts) =>
        Defeat(Boss(contexts), WorldBossKind.LastGain, Boss(contexts).MissionHp.GetLastEnemyDamagePercent());

    /// <param name="damage">of this fight, in percent</param>
    public static ResultScreen Defeat(WorldBossMissionInfo boss, BossGain? gain, float damage)
    {
        // Other members may have hit the boss at the same time, so the server's account of the fight is used if there is one.
        BossBlow blow = gain?.Blow ?? new(boss.CurrentBossLevel, HasFelled: false, boss.Progress, damage);
        bool wasSmall = !blow.HasFelled && blow.Level == boss.CurrentBossLevel && damage is > 0 and < LooksSmall && !IsOver(boss, blow);
        return new()
        {
            // A world boss can't be beaten alone, so a fight that has damaged it isn't called
            // a defeat. If the boss has fallen, it is a victory for everybody who fought.
            Word = blow.HasFelled ? Localization.Get("battle_victory") : damage > 0 ? Localization.Get("world_boss_fought") : null,
            Text = Tell(boss, blow) + (wasSmall ? $"\n{Localization.Get("world_boss_small_blow")}" : ""),
            Enemy = new(blow.HasFelled ? 0 : 100 - blow.Progress, blow.Damage, Localization.Format("world_boss_damage_done", BossLook.Damage(blow.Damage))),
            Facts = Facts(boss, gain),
            UpLeft = ResultButton.Statistics(),
            BottomLeft = ResultButton.ToBase(),
            UpRight = ResultButton.ToGuild(GuildEvents.world_boss),
            BottomRight = IsOver(boss, blow) ? ResultButton.ToMap() : Again(boss),
        };
    }

    static ResultButton Again(WorldBossMissionInfo boss) =>
        new("btn_retry", ButtonStyle.Go, static () => UIManager.Instance?.ReturnOnPreviousSceneAfterBattle()) { Price = Cost.Gems(boss.GetPrice()) };

    /// <summary>
    /// Whether nothing is left to fight: the boss's time may have run out during the fight, or it has fallen at its last level and doesn't get up again.
    /// </summary>
    static bool IsOver(WorldBossMissionInfo boss, BossBlow? blow) =>
        boss.MissionEndTime <= ServerTime.UtcNow || blow is { HasFelled: true, Progress: >= 100 };

    /// <summary>The text that says whether the boss has fallen, and who has felled it.</summary>
    static string Tell(WorldBossMissionInfo boss, BossBlow blow)
    {
        string name = Localization.Get(boss.Data?.Name ?? "");
        // The boss won't return, so the text must not speak of a next level.
        if (IsOver(boss, blow))
        {
            bool isDown = blow.HasFelled || blow.Level > boss.CurrentBossLevel;
            return isDown ? Localization.Format("mail_boss_reward", name) : Localization.Get("mission_unavailable");
        }
        if (blow.HasFelled) return Localization.Format("world_boss_victory", name, Level(blow.Level));
        return blow.Level == boss.CurrentBossLevel || blow.Damage <= 0 ? Localization.Format("world_boss_defeat", name, Level(blow.Level))
            : Localization.Format("world_boss_fell_before", name, Level(boss.CurrentBossLevel), Level(blow.Level));

        static string Level(int level) =>
            UIHelper.SetTextColor(level.ToString(System.Globalization.CultureInfo.InvariantCulture), TextColors.Yellow, withOutline: true);
    }

    /// <summary>The rewards that the guild has got at once, and those that the player gets by letter.</summary>
    static ResultFact[] Facts(WorldBossMissionInfo boss, BossGain? gain)
    {
        if (gain is null) return [];
        ResultFact guild = new(Localization.Get("world_boss_for_guild"), "") { Things = ResultThing.Of(gain.Guild) };
        string when = gain.Paid > 0 ? "world_boss_waits" : "world_boss_waits_when_down";
        ResultFact letter = new(Localization.Get(when), "") { Things = ResultThing.EachFall(gain) };
        // The boss can't fall again, so its remaining time is left out.
        if (IsOver(boss, gain.Blow)) return gain.Paid > 0 ? [guild, letter] : [guild];
        return
        [
            guild, letter,
            new(Localization.Get("world_boss_leaves"), UIHelper.TimeLeft(boss.MissionEndTime - ServerTime.UtcNow),
                Localization.Format("world_boss_falls", gain.Falls)),
        ];
    }

    static WorldBossMissionInfo Boss(Contexts contexts) => (WorldBossMissionInfo)((WorldBossMissionConfig)contexts.meta.missionConfig.value).Info;
}
