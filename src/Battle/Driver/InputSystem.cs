namespace Tyrmoria.Battle;

/// <summary>Applies what the player has requested during the fight. A request lives for one frame.</summary>
public sealed class InputSystem(Contexts contexts) : IExecuteSystem, ICleanupSystem
{
    readonly Group<InputEntity> _inputGroup = contexts.input.GetGroup(InputMatcher.InputType);
    readonly List<InputEntity> _buffer = [];

    public void Execute()
    {
        if (_inputGroup.Count == 0) return;
        foreach (InputEntity input in _inputGroup.GetEntities(_buffer))
        {
            if (input.inputType.Value == InputType.SwitchAutoBattle) SwitchAutoBattle();
            else if (input.inputType.Value == InputType.CastAbility && input.hasAbility) CastAbility(input.ability.Id);
        }
    }

    void SwitchAutoBattle()
    {
        if (BattleLogic.IsAutoBattleChangeAllowed(contexts)) contexts.gameState.isAutoBattle = !contexts.gameState.isAutoBattle;
    }

    void CastAbility(int id)
    {
        if (contexts.gameState.state.Value != BattleState.StageInProgress) return;
        if (contexts.ability.GetEntityWithId(id) is not { isDeactivated: false } ability) return;
        if (contexts.unit.GetEntityWithId(ability.owner.UnitId) is not { } unit || !unit.IsAlive()) return;
        if (!UnitLogic.CanApplyAbility(unit, ability)) return;
        AbilityTriggerLogic.ManualTriggerAbility(contexts, ability);
        contexts.gameState.statistics.Value?.LogPress();
    }

    public void Cleanup()
    {
        if (_inputGroup.Count == 0) return;
        foreach (InputEntity input in _inputGroup.GetEntities(_buffer)) input.Destroy();
    }
}
