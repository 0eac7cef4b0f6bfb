using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A value that is drawn anew for each particle.</summary>
public readonly record struct Varied(float Least, float Most)
{
    public static implicit operator Varied(float value) => new(value, value);
}

public enum ParticleShape { Point, Box, Disc, Ring }

/// <summary>What a particle system sends out, and how it flies. Lengths are those of the node, angles clockwise from the right.</summary>
public sealed record ParticleSettings
{
    /// <summary>A drawing of the art; null is a soft dot.</summary>
    public string? Drawing { get; init; }

    /// <summary>Adds its light to what lies below instead of covering it.</summary>
    public bool Glows { get; init; }

    /// <summary>Seconds of one round of emission.</summary>
    public float Duration { get; init; } = 1;
    public bool Loops { get; init; }
    public float StartDelay { get; init; }

    /// <summary>Particles a second, and particles all at once at the start of each round.</summary>
    public float Rate { get; init; }
    public int Burst { get; init; }

    /// <summary>Never more than this many at a time.</summary>
    public int Most { get; init; } = 100;

    public ParticleShape Shape { get; init; }
    public Vector2 ShapeSize { get; init; } = new(20);

    /// <summary>A full turn lets them fly away from the middle of the shape.</summary>
    public Varied Direction { get; init; } = new(0, 360);
    public Varied Speed { get; init; } = 60;
    public Varied Lifetime { get; init; } = 1;
    public Varied Size { get; init; } = 16;
    public Varied Turn { get; init; }
    public Varied Spin { get; init; }

    /// <summary>The picture points to where it flies.</summary>
    public bool FollowsPath { get; init; }

    /// <summary>Speed gained in a second.</summary>
    public Vector2 Pull { get; init; }

    /// <summary>Share of its speed that it loses in a second.</summary>
    public float Drag { get; init; }

    /// <summary>From birth to death, at equal distances. The sizes are shares of the first size.</summary>
    public SKColor[] Colours { get; init; } = [SKColors.White, SKColors.White.WithAlpha(0)];
    public float[] Sizes { get; init; } = [1];

    /// <summary>Particles stay where they are when their node moves on.</summary>
    public bool StaysBehind { get; init; }
}
