using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>What happens to a particle system's node when its last particle is gone.</summary>
public enum AfterParticles { Nothing, SwitchOff, Destroy }

/// <summary>
/// Sends out particles and draws them. It starts whenever its node is switched on. Its
/// methods also apply to the particle systems below it, unless told otherwise.
/// </summary>
public sealed class ParticleSystem : Node, IMovingPicture
{
    const float LongestStep = 1 / 20f;

    /// <summary>
    /// Speeds in units per second. Slower particles move by about a pixel from one picture to the next,
    /// so they are drawn less often; the slowest ones, such as smoke, as rarely as the clouds.
    /// </summary>
    const float Calm = 30, VeryCalm = 25;

    readonly Particle[] m_Particles;
    readonly ParticlePainter m_Painter;
    int m_Count, m_Steps;
    bool m_IsEmitting, m_IsPaused;
    float m_Time, m_Owed, m_Waiting;
    long m_CalmStep;
    uint m_Chance = 2463534242;

    public ParticleSystem(ParticleSettings settings, string name = "", SceneObject? parent = null) : base(name, parent)
    {
        Settings = settings;
        ShapeSize = settings.ShapeSize;
        m_Particles = new Particle[Math.Max(settings.Most, 1)];
        m_Painter = new(settings);
        Add(new PictureClock(this));
    }

    public ParticleSettings Settings { get; }

    /// <summary>Can be changed while it plays: an area that stretches between two moving ends.</summary>
    public Vector2 ShapeSize { get; set; }

    /// <summary>2 plays it twice as fast.</summary>
    public float SimulationSpeed { get; set; } = 1;

    /// <summary>Goes on while the game's time stands still.</summary>
    public bool RealTime { get; set; }

    public AfterParticles WhenOver { get; set; }

    /// <summary>The particles that are alive. Callers may move them.</summary>
    public Span<Particle> Particles => m_Particles.AsSpan(0, m_Count);

    /// <summary>It sends out particles or still has some, or a system below it does.</summary>
    public bool IsAlive => m_IsEmitting || m_Count > 0 || AnyBelow(static system => system.IsAlive);

    /// <summary>Starts it, or lets it go on after a pause.</summary>
    public void Play(bool withChildren = true)
    {
        if (!m_IsPaused && !m_IsEmitting)
        {
            m_Time = -Settings.StartDelay;
            m_Owed = 0;
            m_IsEmitting = true;
        }
        m_IsPaused = false;
        if (withChildren) Below(this, static system => system.Play(false));
    }

    /// <summary>Sends out nothing more. What is flying flies on, unless it is cleared.</summary>
    public void Stop(bool clear = false, bool withChildren = true)
    {
        m_IsEmitting = false;
        if (clear)
        {
            m_Count = 0;
            m_IsPaused = false;
        }
        if (!withChildren) return;
        if (clear) Below(this, static system => system.Stop(true, false));
        else Below(this, static system => system.Stop(false, false));
    }

    public void Pause(bool withChildren = true)
    {
        m_IsPaused = true;
        if (withChildren) Below(this, static system => system.Pause(false));
    }

    /// <summary>Starts from the beginning, without the particles that are still flying.</summary>
    public void Restart(bool withChildren = true)
    {
        Stop(true, withChildren);
        Play(withChildren);
    }

    /// <summary>Lets this much time pass at once, paused or not.</summary>
    public void Simulate(float seconds, bool withChildren = true)
    {
        for (float left = seconds; left > 0; left -= LongestStep) Step(MathF.Min(left, LongestStep));
        if (!withChildren) return;
        foreach (SceneObject child in Children) SimulateIn(child, seconds);
    }

    static void SimulateIn(SceneObject item, float seconds)
    {
        if (item is ParticleSystem system) system.Simulate(seconds);
        else foreach (SceneObject child in item.Children) SimulateIn(child, seconds);
    }

    static void Below(SceneObject item, Action<ParticleSystem> action)
    {
        for (int i = 0; i < item.Children.Count; i++)
        {
            if (item.Children[i] is ParticleSystem system) action(system);
            Below(item.Children[i], action);
        }
    }

    bool AnyBelow(Func<ParticleSystem, bool> condition) => AnyIn(this, condition);

    static bool AnyIn(SceneObject item, Func<ParticleSystem, bool> condition)
    {
        for (int i = 0; i < item.Children.Count; i++)
            if (item.Children[i] is { ActiveSelf: true } child && (child is ParticleSystem system ? condition(system) : AnyIn(child, condition))) return true;
        return false;
    }

    /// <summary>Whether it may be drawn less often: smoke may, but nothing that flashes. Smoke is most of what the CPU draws in a quiet place.</summary>
    bool IsCalm => PixelCopy.AlsoInMotion && Settings.Loops && Settings.Lifetime.Least > 1 && Settings.Speed.Most < Calm && Settings.Pull.Length() < Calm;

    void IMovingPicture.Shown() => Restart(withChildren: false);

    void IMovingPicture.Advance(float seconds)
    {
        if (m_IsPaused) return;
        m_Waiting += seconds;
        long calmStep = PictureClock.CalmStep / (Settings.Speed.Most < VeryCalm ? 2 : 1);
        if (IsCalm && m_CalmStep == calmStep) return;
        (seconds, m_Waiting, m_CalmStep) = (m_Waiting, 0, calmStep);
        bool wasAlive = m_IsEmitting || m_Count > 0;
        for (float left = seconds * SimulationSpeed; left > 0; left -= LongestStep) Step(MathF.Min(left, LongestStep));
        if (!wasAlive || WhenOver == AfterParticles.Nothing || IsAlive) return;
        if (WhenOver == AfterParticles.SwitchOff) SetActive(false);
        else Destroy();
    }

    void Step(float seconds)
    {
        m_Steps++;
        Move(seconds);
        if (m_IsEmitting) Emit(seconds);
    }

    void Move(float seconds)
    {
        float keep = MathF.Max(0, 1 - Settings.Drag * seconds);
        for (int i = m_Count - 1; i >= 0; i--)
        {
            ref Particle particle = ref m_Particles[i];
            particle.Age += seconds / particle.Lifetime;
            if (particle.Age >= 1) { m_Particles[i] = m_Particles[--m_Count]; continue; }
            particle.Velocity = (particle.Velocity + Settings.Pull * seconds) * keep;
            particle.Position += particle.Velocity * seconds;
            particle.Turn += particle.Spin * seconds;
        }
    }

    void Emit(float seconds)
    {
        float before = m_Time;
        m_Time += seconds;
        if (m_Time < 0) return;
        if (before <= 0 && m_Time > 0) EmitNow(Settings.Burst);
        m_Owed += Settings.Rate * MathF.Min(seconds, m_Time);
        EmitNow((int)m_Owed);
        m_Owed -= (int)m_Owed;
        if (m_Time < Settings.Duration) return;
        if (Settings.Loops && Settings.Duration > 0) m_Time = 0;
        else m_IsEmitting = false;
    }

    void EmitNow(int count)
    {
        for (; count > 0 && m_Count < m_Particles.Length; count--) m_Particles[m_Count++] = New();
    }

    Particle New()
    {
        Vector2 half = ShapeSize / 2;
        float angle = Chance() * MathF.Tau;
        Vector2 round = new(MathF.Cos(angle), MathF.Sin(angle));
        Vector2 place = Settings.Shape switch
        {
            ParticleShape.Box => new Vector2(Chance() * 2 - 1, Chance() * 2 - 1) * half,
            ParticleShape.Disc => round * half * MathF.Sqrt(Chance()),
            ParticleShape.Ring => round * half,
            _ => default,
        };
        bool outwards = Settings.Direction.Most - Settings.Direction.Least >= 360;
        float course = outwards ? (place == default ? angle : MathF.Atan2(place.Y, place.X)) : Of(Settings.Direction) * MathF.PI / 180;
        Particle particle = new()
        {
            Position = place,
            Velocity = new Vector2(MathF.Cos(course), MathF.Sin(course)) * Of(Settings.Speed),
            Size = Of(Settings.Size),
            Turn = Of(Settings.Turn),
            Spin = Of(Settings.Spin),
            Lifetime = MathF.Max(Of(Settings.Lifetime), 0.01f),
        };
        if (!Settings.StaysBehind) return particle;
        Matrix3x2 world = WorldMatrix;
        particle.Position = Vector2.Transform(particle.Position, world);
        particle.Velocity = Vector2.TransformNormal(particle.Velocity, world);
        return particle;
    }

    float Of(Varied value) => value.Least == value.Most ? value.Least : float.Lerp(value.Least, value.Most, Chance());

    /// <summary>Random numbers of its own, so that a picture of it is the same each time.</summary>
    float Chance()
    {
        m_Chance ^= m_Chance << 13;
        m_Chance ^= m_Chance >> 17;
        m_Chance ^= m_Chance << 5;
        return (m_Chance >> 8) / (float)(1 << 24);
    }

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        if (m_Count == 0)
        {
            Traces.Leave(this, canvas, SKRect.Empty, 0);
            return;
        }
        int saved = canvas.Save();
        if (Settings.StaysBehind && Matrix3x2.Invert(WorldMatrix, out Matrix3x2 back))
            canvas.Concat(new SKMatrix(back.M11, back.M21, back.M31, back.M12, back.M22, back.M32, 0, 0, 1));
        Traces.Leave(this, canvas, m_Painter.Draw(canvas, Particles, alpha), HashCode.Combine(m_Steps, alpha));
        canvas.RestoreToCount(saved);
    }

    protected override void OnDestroyed() => m_Painter.Dispose();
}
