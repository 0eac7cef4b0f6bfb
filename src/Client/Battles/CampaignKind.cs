using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Missions of the campaign. A refusal has no notice of its own here: it means that client and server disagree.</summary>
sealed class CampaignKind : BattleKind
{
    public override void Start(BattleStart start)
    {
        CampaignMissionConfig mission = (CampaignMissionConfig)start.Contexts.meta.missionConfig.value;
        CampaignBattles.Start(mission.Data, mission.Difficulty, start.UnitsCheck, start.Load);
    }

    public override void End(BattleEnd end)
    {
        CampaignMissionConfig mission = (CampaignMissionConfig)end.Contexts.meta.missionConfig.value;
        // A lesson counts as won even if the player fell on the way, so its last stage is reported.
        if (end.IsVictory) CampaignBattles.Win(mission.Data, mission.Difficulty, end.MaxStages, end.Store);
        else CampaignBattles.Lose(mission.Data, mission.Difficulty, end.Stage, end.Store);
    }
}
