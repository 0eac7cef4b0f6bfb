using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The result of a fight against a find of the scouts: the reward, or what is left of the enemies and a button to ask the guild for help.</summary>
sealed class ScoutOutcome : BattleOutcome
{
    public override string PriceOfRetreat(Contexts contexts) => Localization.Get("retreat_wounds");

    protected override ResultScreen Victory(Contexts contexts)
    {
        (ScoutMissionInfo find, bool isShared) = Find(contexts);
        return new()
        {
            Text = Localization.Format("scout_victory", ScoutMissionDialog.NameOf(find)),
            UpLeft = ResultButton.Statistics(),
            BottomLeft = ResultButton.ToBase(),
            BottomRight = WayBack(isShared),
            HasStars = true,
            Reward = ScoutKind.LastReward,
        };
    }

    protected override ResultScreen Defeat(Contexts contexts)
    {
        (ScoutMissionInfo find, bool isShared) = Find(contexts);
        return Defeat(find, isShared);
    }

    public static ResultScreen Defeat(ScoutMissionInfo find, bool isShared)
    {
        float damage = find.MissionHp.GetLastEnemyDamagePercent();
        return new()
        {
            Text = ScoutMissionDialog.NameOf(find),
            Enemy = new(100 - find.Damage, damage, Localization.Format("scout_damage_done", BossLook.Damage(damage))),
            UpLeft = isShared ? null : find.IsShared ? Known : new("guild_help", ButtonStyle.Plain, () => AskGuild(find)),
            MiddleLeft = ResultButton.Statistics(),
            BottomLeft = ResultButton.ToBase(),
            UpRight = WayBack(isShared),
            BottomRight = new("btn_retry", ButtonStyle.Go, () => Retry(find))
            {
                Price = Cost.Gems(find.PriceAs(isShared ? ScoutMissionMode.SharedMission : ScoutMissionMode.Mission))
            },
        };
    }

    static ResultButton Known => new("scout_mission_shared", ButtonStyle.Plain, null);

    static ResultButton? WayBack(bool isShared) => isShared ? ResultButton.ToGuild(GuildEvents.scout) : ResultButton.ToMap();

    static (ScoutMissionInfo, bool IsShared) Find(Contexts contexts)
    {
        ScoutMissionConfig mission = (ScoutMissionConfig)contexts.meta.missionConfig.value;
        return ((ScoutMissionInfo)mission.Info, mission.MissionMode == ScoutMissionMode.SharedMission);
    }

    static void Retry(ScoutMissionInfo find)
    {
        if (find.IsAvailable()) UIManager.Instance?.ReturnOnPreviousSceneAfterBattle();
        else Navigator.Tell("scout_mission_is_over");
    }

    static void AskGuild(ScoutMissionInfo find)
    {
        if (UIManager.Instance?.GetDialog<DefeatDialog>() is not { } dialog) return;
        DialogWait wait = dialog.Waiting;
        wait.Hold();
        GameRequest.ScoutMissionShare(find.m_Id!, _ =>
        {
            find.Share();
            dialog.Answer(Known);
            wait.End("scout_mission_shared_hint");
        }, error =>
        {
            if (error.m_ServerErrorCode == ErrorCode.FindBeaten) return wait.End("scout_mission_completed");
            if (error.m_ServerErrorCode == ErrorCode.FindTooOld) return wait.End("mission timed out");
            if (error.m_ServerErrorCode != ErrorCode.ScoutWithoutGuild) return false;
            wait.End();
            Helper.ClearGuildWithAlert();
            return true;
        });
    }
}
