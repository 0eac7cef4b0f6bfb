/*
 * Feeds a prepared TestBattle into the normal battle controller, with fresh contexts and, if the
 * battle has a seed, repeatable random numbers.
 */
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Starts a test battle at once, without the line-up.</summary>
sealed class BattleControllerBehaviourTest(BattleViewController viewController, TestBattle battle) : BattleControllerBehaviour(viewController)
{
    protected override void OnCreated()
    {
        Contexts contexts = new();
        // Set before Begin; a preview of units is the one mode that doesn't count as started.
        contexts.gameState.isBattleStarted = battle.Mission.Mode() != BattleMode.DebugUnitsPreview;
        Begin(contexts, battle.Mission, battle.Army, battle.IsAutoBattle, HealthBarsViewMode.Show);
        Object.Add(new BattleCheats()).Initialize(contexts);
    }

    protected override IRandomService CreateRandom() => battle.Seed is { } seed ? new SeededRandomService(seed) : base.CreateRandom();
}
