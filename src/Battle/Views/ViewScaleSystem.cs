namespace Tyrmoria.Battle;

public sealed class ViewScaleSystem : ISystem
{
    public ViewScaleSystem(Contexts contexts) { }
}
