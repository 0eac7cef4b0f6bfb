using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Begins the fight or asks the guild for help, and handles the errors with which the server may refuse that.</summary>
public sealed partial class ScoutMissionDialog
{
    /// <summary>Only checks the price. It is paid when the fight begins.</summary>
    void OnClickToBattle()
    {
        ScoutMissionInfo mission = m_MissionInfo;
        int price = mission.PriceAs(m_MissionMode);
        if (mission.Fighter is null && !Player.EnoughGems(price, redirectToShopOnFail: true)) return;
        ScoutMissionConfig battle = new(mission, m_MissionMode, price);
        Waiting.Hold();
        GameRequest.ScoutMissionStartCheck(mission.m_Id!, _ =>
        {
            Waiting.End();
            // Another member has just ended a fight here: the player first sees what is left of the enemies, and the price.
            if (mission.Fighter is not null)
            {
                AskAgain();
                return;
            }
            Map.ClearMapFocusCache();
            Battles.Begin(battle);
        }, OnStartRefused);
    }

    void OnClickHelp()
    {
        ScoutMissionInfo mission = m_MissionInfo;
        Waiting.Hold();
        GameRequest.ScoutMissionShare(mission.m_Id!, _ =>
        {
            mission.Share();
            ShowHelpButton();
            Waiting.End("scout_mission_shared_hint");
        }, error => error.m_ServerErrorCode switch
        {
            ErrorCode.ScoutWithoutGuild => LeaveGuild(),
            ErrorCode.FindBeaten => Waiting.End("scout_mission_completed"),
            ErrorCode.FindTooOld => Waiting.End("mission timed out"),
            _ => false,
        });
    }

    bool OnInfoRefused(Error error)
    {
        if (error.m_ServerErrorCode == ErrorCode.ScoutWithoutGuild) return LeaveGuild();
        if (error.m_ServerErrorCode is not (ErrorCode.FindCompleted or ErrorCode.FindForgotten)) return false;
        Waiting.End("scout_mission_completed");
        m_MissionInfo.SetCompleted();
        OnNotifiedMissionCompleted.RaiseSafely(m_MissionInfo);
        Hide();
        return true;
    }

    bool OnStartRefused(Error error)
    {
        switch (error.m_ServerErrorCode)
        {
            case ErrorCode.ScoutWithoutGuild:
                Waiting.End();
                Helper.ClearGuildWithAlert(Hide);
                return true;
            case ErrorCode.FindBeaten:
                m_MissionInfo.SetCompleted();
                return Waiting.End("scout_mission_completed", Hide);
            case ErrorCode.FindTaken:
                return Waiting.End("scout_mission_token_taken");
            default:
                return ScoutKind.IsGone(error) && Waiting.End("mission_unavailable", Hide);
        }
    }

    bool LeaveGuild()
    {
        Waiting.End();
        Helper.ClearGuildWithAlert();
        Hide();
        return true;
    }
}
