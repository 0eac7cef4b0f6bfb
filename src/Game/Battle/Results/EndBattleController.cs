using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Waits for the server's answer after the last blow, then shows one result dialog, once.</summary>
sealed class EndBattleController(Contexts contexts) : Behaviour
{
    static UIManager Manager => UIManager.Instance!;

    public static void Show(Contexts contexts) =>
        new Node("end of battle", ((EngineViewService)contexts.meta.services.value.View).ViewController.Object).Add(new EndBattleController(contexts));

    protected override void Start() => StartRoutine(Run());

    IEnumerator Run()
    {
        LocalGameState.IsWinLastBattle = contexts.gameState.gameOver.Victory;
        if (!contexts.gameState.hasGameOverResult)
        {
            Manager.ShowGlobalLoadingIndicator();
            yield return Wait.Until(() => contexts.gameState.hasGameOverResult || contexts.gameState.hasExit);
            Manager.HideGlobalLoadingIndicator();
        }
        if (contexts.gameState.hasExit) yield break;
        if (contexts.gameState.stageTime.Value > 0) ShowResult();
        else Manager.ShowNotifyPopup(Localization.Get("alert_battle_time"), ShowResult);
    }

    void ShowResult()
    {
        Object.Destroy();
        if (contexts.gameState.hasExit) return;
        CastleScene.PaintAhead();
        if (contexts.gameState.isGameOverTimeout) Manager.ShowDialog(typeof(BattleTimeoutErrorDialog));
        else BattleOutcome.Of(contexts).Show(contexts);
        // Only now, when the fanfare has begun: the music waits for its end.
        SceneMusic.PlayAfterFight();
    }
}
