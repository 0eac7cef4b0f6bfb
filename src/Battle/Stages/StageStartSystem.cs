namespace Tyrmoria.Battle;

public sealed class StageStartSystem : ISystem
{
    public StageStartSystem(Contexts contexts) { }
}
