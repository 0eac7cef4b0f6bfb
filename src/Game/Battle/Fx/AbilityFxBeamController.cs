using System.Numerics;
using System.Text.Json.Nodes;
using SkiaSharp;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>A ray of light across the field: its head shoots ahead, its tail follows, and sparks stay on the way.</summary>
sealed class AbilityFxBeamController(EffectNode particles, Node layer, JsonObject look) : AbilityFxController(particles)
{
    const float HeadSeconds = 0.14f, TailBegins = 0.3f, TailSeconds = 0.2f;

    static readonly ParticleSettings s_Sparks = new()
    {
        Drawing = "g_spark", Glows = true, Duration = TailBegins, Rate = 220, Shape = ParticleShape.Box, ShapeSize = new(10, 26),
        Speed = new(10, 90), Lifetime = new(0.25f, 0.6f), Size = new(10, 26), Spin = new(-180, 180), Sizes = [1, 0.2f],
    };

    readonly Vector2 m_From = new((float?)look["x"] ?? 0, (float?)look["y"] ?? 0);
    readonly float m_Length = (float?)look["length"] ?? 1000;
    readonly List<Line> m_Lines = [];
    Node m_Head = null!, m_Tail = null!;
    ParticleSystem m_Sparks = null!;
    float m_Time;
    bool m_IsPaused;

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        m_Head = new Node("head", Node) { Position = m_From };
        m_Tail = new Node("tail", Node) { Position = m_From };
        SKColor colour = SKColor.Parse((string?)look["colour"] ?? "#ffffff");
        AddLine((float?)look["width"] ?? 30, colour);
        AddLine(((float?)look["width"] ?? 30) / 4, SKColors.White);
        m_Sparks = new ParticleSystem(s_Sparks with { Colours = [SKColors.White, colour, colour.WithAlpha(0)] }, "sparks", layer)
        {
            SortingOrder = Field.OrderOf(Place)
        };
        m_Sparks.Add(new ParticleEffectScaler(m_Sparks) { From = m_Tail, To = m_Head, Axis = new(1, 0) });
        m_Sparks.Add(new ParticleSystemAutoDestroy());
    }

    void AddLine(float width, SKColor colour)
    {
        Line line = new(2, "beam", layer) { Width = width, Colour = colour, Glows = true, SortingOrder = Field.OrderOf(Place) };
        line.Add(new LaserTargetScript(line, m_Tail, m_Head));
        m_Lines.Add(line);
    }

    protected override void Update()
    {
        if (m_IsPaused) return;
        m_Time += GameTime.DeltaTime;
        m_Head.Position = Along(m_Time / HeadSeconds);
        m_Tail.Position = Along((m_Time - TailBegins) / TailSeconds);
        if (m_Time > TailBegins + TailSeconds) EndLines();
    }

    Vector2 Along(float share) => m_From + new Vector2(m_Length * Math.Clamp(share, 0, 1), 0);

    void EndLines()
    {
        foreach (Line line in m_Lines) line.Destroy();
        m_Lines.Clear();
    }

    protected override void OnPaused(bool paused)
    {
        base.OnPaused(paused);
        m_IsPaused = paused;
        if (m_Sparks.IsDestroyed) return;
        if (paused) m_Sparks.Pause();
        else m_Sparks.Play();
    }

    protected override void OnDestroyed() => EndLines();
}
