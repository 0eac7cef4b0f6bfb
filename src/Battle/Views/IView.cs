namespace Tyrmoria.Battle;

/// <summary>The visible part of an entity.</summary>
public interface IView
{
    Vector3D Position { set; }
    float Scale { set; }
    void Initialize(Contexts contexts, Entity entity);

    /// <summary>Called when the entity is destroyed, so that the view can release it.</summary>
    void OnEntityDestroy();
}

public interface IUnitViewController
{
    void PlayAnimation(string name);
    void SetAnimationTimeScale(float value);

    /// <summary>The position of a part of the figure, such as "fire_place" or "hit_effect"; that of the figure itself if it has no such part.</summary>
    Vector3D GetBoneWorldPosition(string boneName);

    void ShowHealthBar();

    /// <summary>Puts the unit's health on the big bar of a world boss.</summary>
    void SetupBossHealthBar();

    void PlaySound(string path);
    void OnImpactOverTimeAddedOrStacked(AbilityImpactEntity impact);
    void OnImpactOverTimeRemoved(AbilityImpactEntity impact);
}
