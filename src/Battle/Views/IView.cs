namespace Tyrmoria.Battle;

/// <summary>What shows an entity.</summary>
public interface IView
{
    Vector3D Position { set; }
    float Scale { set; }
    void Initialize(Contexts contexts, Entity entity);

    /// <summary>The entity is gone: let go of it.</summary>
    void OnEntityDestroy();
}

public interface IUnitViewController
{
    void PlayAnimation(string name);
    void SetAnimationTimeScale(float value);

    /// <summary>Where a part of the figure is, as "fire_place" or "hit_effect"; the figure's own place when it has no such part.</summary>
    Vector3D GetBoneWorldPosition(string boneName);

    void ShowHealthBar();

    /// <summary>Puts the unit's health on the big bar of a world boss.</summary>
    void SetupBossHealthBar();

    void PlaySound(string path);
    void OnImpactOverTimeAddedOrStacked(AbilityImpactEntity impact);
    void OnImpactOverTimeRemoved(AbilityImpactEntity impact);
}
