namespace Tyrmoria.Battle;

/// <summary>Requests a sound at a unit.</summary>
[Sound]
public sealed class SoundComponent : IComponent
{
    public string? SoundId;
    public int UnitId;
}
