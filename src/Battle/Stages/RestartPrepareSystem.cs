namespace Tyrmoria.Battle;

public sealed class RestartPrepareSystem : ISystem
{
    public RestartPrepareSystem(Contexts contexts) { }
}
