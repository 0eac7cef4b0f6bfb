using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Replaces the rest of the game: there is no player, and nothing is saved.</summary>
sealed class FakeGameService : SilentGameService
{
    public override string GetPlayerName() => "Tester";
}

/// <summary>Replaces the server and answers at once, so that the end of the battle never waits for a result.</summary>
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
