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
        Add("first evening", static () =>
        {
            SamplePlayer.Enter(static player => (player["missions"], player["level"], player["buildings"]) = (new JsonArray(), 1, new JsonArray()));
            Dialog<BattleMenuDialog>().Show();
        });
    }
}
