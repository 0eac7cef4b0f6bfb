namespace Tyrmoria.Battle;

/// <summary>Gives an id to each entity that others refer to, all from one counter.</summary>
public sealed class IdSystem(Contexts contexts) : IInitializeSystem
{
    int _idCounter;

    public void Initialize()
    {
        contexts.unit.EntityCreated += GiveId;
        contexts.action.EntityCreated += GiveId;
        contexts.projectile.EntityCreated += GiveId;
        contexts.fx.EntityCreated += GiveId;
        contexts.ability.EntityCreated += GiveId;
        contexts.abilityImpact.EntityCreated += GiveId;
    }

    void GiveId(IIdEntity entity) => entity.AddId(_idCounter++);
}
