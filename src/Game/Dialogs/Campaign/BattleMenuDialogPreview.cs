using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class BattleMenuDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () =>
        {
            SampleDungeons.Enter();
            SampleArena.Enter();
            Dialog<BattleMenuDialog>().Show();
        });
        Add("a difficulty is won", static () =>
        {
            PlayerProfile player = SamplePlayer.Enter();
            foreach (Balance.MissionData mission in Balance.MissionsDataStorage.Instance.Records)
                if (mission.GetMissionNumber() > 0) player.AddCompletedMission(mission.Id, MissionDifficulty.Normal);
            LocalGameState.UpdateChosenCampaignDifficulty(MissionDifficulty.Normal);
            Dialog<BattleMenuDialog>().Show();
        });
        Add("first evening", static () =>
        {
            SamplePlayer.Enter(static player => (player["missions"], player["level"], player["buildings"]) = (new JsonArray(), 1, new JsonArray()));
            Dialog<BattleMenuDialog>().Show();
        });
    }
}
