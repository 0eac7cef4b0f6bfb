using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class CriticalErrorPanelPreview : Preview
{
    protected override void Describe()
    {
        Add("no connection", static () =>
        {
            SamplePlayer.Enter();
            CastleScene.Create();
            Show(new GameError(GameErrorCode.REQUEST_TIMED_OUT), static () => { });
        });
        Add("refused", static () => Show(new ServerError(4711, 400)));
        Add("another device", static () => Show(new ServerError(ServerErrorCode.InvalidToken, 400)));
        Add("out of step", static () => Show(new ServerError(ServerErrorCode.SeqDesync, 400)));
        Add("maintenance",
            static () => Show(new ServerError(ServerErrorCode.Maintenance, 503, new JsonObject { ["maintenance_end"] = "2026-05-14T20:00:00Z" })));
        Add("closed account",
            static () => Show(new ServerError(ServerErrorCode.ProfileBlocked, 403, new JsonObject { ["user"] = new JsonObject { ["seq"] = "10482" } })));
    }

    static void Show(Error error, Action? tryAgain = null) => UIManager.Instance!.TryShowErrorPanel(error, tryAgain);
}

sealed class GameUpdatePanelPreview : Preview
{
    protected override void Describe()
    {
        Add("new rules", static () => UIManager.Instance!.ShowUpdatePanel(GameUpdatePanel.Mode.Restart));
        Add("new version", static () => UIManager.Instance!.ShowUpdatePanel(GameUpdatePanel.Mode.Update));
    }
}
