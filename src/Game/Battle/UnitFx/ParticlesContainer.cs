namespace Tyrmoria.Game;

/// <summary>The particles of one clip, which run as fast as the clip does.</summary>
sealed class ParticlesContainer
{
    readonly List<(EffectNode Particles, float Speed)> m_Systems = [];

    public void Add(EffectNode particles) => m_Systems.Add((particles, particles.Speed));

    public void SetSimulationTimeScale(float scale)
    {
        foreach ((EffectNode particles, float speed) in m_Systems) particles.Speed = speed * scale;
    }
}
