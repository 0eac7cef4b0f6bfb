namespace Tyrmoria.Battle;

public sealed class InputSystem : ISystem
{
    public InputSystem(Contexts contexts) { }
}
