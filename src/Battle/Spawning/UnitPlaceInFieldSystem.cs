namespace Tyrmoria.Battle;

public sealed class UnitPlaceInFieldSystem : ISystem
{
    public UnitPlaceInFieldSystem(Contexts contexts) { }
}
