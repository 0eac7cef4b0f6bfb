namespace Tyrmoria.Game;

sealed class GameProgressDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () => Show(MissionDifficulty.Normal), 2.5f);
        Add("hard", static () => Show(MissionDifficulty.Hard), 2.5f);
    }

    static void Show(MissionDifficulty difficulty)
    {
        ScriptedLine.Use();
        SamplePlayer.Enter();
        LocalGameState.UpdateChosenCampaignDifficulty(difficulty);
        Dialog<GameProgressDialog>().Show();
    }
}
