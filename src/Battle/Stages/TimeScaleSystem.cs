namespace Tyrmoria.Battle;

public sealed class TimeScaleSystem : ISystem
{
    public TimeScaleSystem(Contexts contexts) { }
}
