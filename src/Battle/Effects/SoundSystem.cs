namespace Tyrmoria.Battle;

public sealed class SoundSystem : ISystem
{
    public SoundSystem(Contexts contexts) { }
}
