using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>An effect in the interface, around its middle. It shows nothing until it is played.</summary>
public sealed class EffectView(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    EffectNode? m_Node;

    /// <summary>The effect's name in the art.</summary>
    [AttributeName("name")]
    public string Effect { get; set; } = "";

    /// <summary>1 is its size on a hero 200 high.</summary>
    public float Zoom { get; set; } = 1;

    public bool IsPlaying => m_Node is { IsDestroyed: false };

    /// <summary>Plays the effect from its start, even if the last one isn't over yet.</summary>
    public void Play()
    {
        Stop();
        if (Effect.Length == 0) return;
        m_Node = new EffectNode(Effect, this) { Position = Size / 2, Scale = new Vector2(Zoom), RealTime = true, EndsAlone = true };
    }

    public void Stop()
    {
        if (IsPlaying) m_Node!.Destroy();
        m_Node = null;
    }
}
