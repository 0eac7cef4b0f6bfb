namespace Tyrmoria.Battle;

public sealed class RenderPositionSystem : ISystem
{
    public RenderPositionSystem(Contexts contexts) { }
}
