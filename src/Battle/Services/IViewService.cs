namespace Tyrmoria.Battle;

/// <summary>
/// Loads and shows what is seen of a battle. Every callback is called exactly once,
/// also if something can't be loaded: a battle that waits for an asset must go on.
/// </summary>
public interface IViewService
{
    void SetupEnvironment(BattleBackgroundType backgroundType);

    /// <summary>The view of a projectile, an effect or a sector; null when there is nothing at the path.</summary>
    IView? LoadAsset(string asset, IViewableEntity entity);

    /// <summary>Marks every spawn of this unit as preloaded when its assets are there, or dropped when they cannot be loaded.</summary>
    void PreloadUnit(SpawnEntity spawn, UnitData unitData);

    void PreloadUnit(UnitData unitData, Action callbackCompletion);
    void UnloadAssets();

    /// <summary>Null when its assets are not loaded.</summary>
    IView? LoadUnit(UnitEntity unit);

    /// <summary>Ends one use of the unit's assets.</summary>
    void UnloadUnit(UnitEntity unit);

    bool IsUnitPreloaded(UnitData unitData);
    void PreloadUnits(IReadOnlyCollection<string> assets, Action callbackCompletion);
    IView? LoadText(FxEntity fx);
    void StopCameraShake();

    /// <summary>Whether the picture between two stages still covers the field.</summary>
    bool IsStageFadeSplashActive();

    /// <summary>Releases unit assets that aren't in use at once, and the others after their last use.</summary>
    void InvalidateUnits();
}
