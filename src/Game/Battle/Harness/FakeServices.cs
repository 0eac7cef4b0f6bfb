using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Stands in for the rest of the game: there is no player, and nothing is kept.</summary>
sealed class FakeGameService : SilentGameService
{
    public override string GetPlayerName() => "Tester";
}

/// <summary>Stands in for the server, and answers at once: nobody waits for a result that never comes.</summary>
sealed class FakeServerApiService : IServerApiService
{
    public void SendEndBattleRequest(Contexts contexts) => contexts.gameState.ReplaceGameOverResult(null);
    public void LogTutorialLose(Contexts contexts) { }
}

sealed class TestBattleHost : QuietBattleHost
{
    public override IServerApiService ServerApi { get; } = new FakeServerApiService();
    public override IGameService Game { get; } = new FakeGameService();
}
