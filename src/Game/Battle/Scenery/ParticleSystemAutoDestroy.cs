namespace Tyrmoria.Game;

/// <summary>Destroys its object when the last particle is gone.</summary>
sealed class ParticleSystemAutoDestroy : Behaviour
{
    ParticleSystem? m_Particles;

    protected override void OnCreated() => m_Particles = Object as ParticleSystem;

    protected override void Update()
    {
        if (m_Particles is { IsAlive: false }) Object.Destroy();
    }
}
