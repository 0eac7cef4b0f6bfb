namespace Tyrmoria.Battle;

public static class StateChangeLogic
{
    const float Countdown = 2, ArenaCountdown = 3.333f, SplashFade = 0.75f;

    /// <summary>Counts down to the start of the stage, which waits until the covering picture is gone.</summary>
    public static void MoveToStagePrepareToStart(Contexts contexts)
    {
        float seconds = contexts.meta.missionConfig.value.Mode() is BattleMode.Pvp or BattleMode.FriendPvP ? ArenaCountdown : Countdown;
        if (contexts.meta.services.value.View.IsStageFadeSplashActive()) seconds += SplashFade;
        ChangeLater(contexts, BattleState.StageStart, seconds);
        contexts.gameState.ReplaceStateToChange(BattleState.StagePrepareToStart);
    }

    /// <summary>Requests the state after this much battle time; without any, in the next frame.</summary>
    public static void ChangeLater(Contexts contexts, BattleState state, float seconds)
    {
        ActionEntity action = contexts.action.CreateAction();
        action.AddGameStateChange(state);
        if (seconds > 0) action.AddDuration(seconds);
    }
}
