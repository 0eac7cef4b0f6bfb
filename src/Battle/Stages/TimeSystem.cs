namespace Tyrmoria.Battle;

public sealed class TimeSystem : ISystem
{
    public TimeSystem(Contexts contexts) { }
}
