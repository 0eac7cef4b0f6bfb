namespace Tyrmoria.Battle;

public interface IServerApiService
{
    /// <summary>Reports the outcome. The reply becomes the battle's GameOverResult.</summary>
    void SendEndBattleRequest(Contexts contexts);

    void LogTutorialLose(Contexts contexts);
}
