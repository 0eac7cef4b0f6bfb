namespace Tyrmoria.Battle;

public sealed class AddViewSystem : ISystem
{
    public AddViewSystem(Contexts contexts) { }
}
