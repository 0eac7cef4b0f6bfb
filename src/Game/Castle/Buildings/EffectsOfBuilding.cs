using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Dust, sparks and lights around a building. Each effect is created when it is shown for the first time.</summary>
sealed class EffectsOfBuilding(CastleWorld world, string building, Vector2 foot)
{
    static readonly SKColor s_Dust = new(0xd8, 0xcc, 0xc0), s_Gold = new(0xff, 0xe2, 0x8a);

    static readonly ParticleSettings s_Smoke = new()
    {
        Drawing = "g_puff", Loops = true, Rate = 26, Most = 40, Shape = ParticleShape.Box, ShapeSize = new Vector2(250, 24),
        Direction = new Varied(230, 310), Speed = new Varied(10, 40), Lifetime = new Varied(0.5f, 0.8f), Size = new Varied(40, 84),
        Turn = new Varied(0, 360), Spin = new Varied(-40, 40),
        Colours = [s_Dust.WithAlpha(0), s_Dust.WithAlpha(230), s_Dust.WithAlpha(200), s_Dust.WithAlpha(0)], Sizes = [0.4f, 1, 1.15f, 1.2f],
    };

    static readonly ParticleSettings s_Stars = new()
    {
        Drawing = "i_star", Burst = 26, Most = 30, Duration = 0.1f, Shape = ParticleShape.Box, ShapeSize = new Vector2(160, 60),
        Direction = new Varied(215, 325), Speed = new Varied(170, 380), Pull = new Vector2(0, 420), Drag = 0.6f, Lifetime = new Varied(0.9f, 1.5f),
        Size = new Varied(14, 30), Turn = new Varied(0, 360), Spin = new Varied(-220, 220),
        Colours = [SKColors.White, SKColors.White, SKColors.White.WithAlpha(0)],
    };

    static readonly ParticleSettings s_Glints = new()
    {
        Drawing = "g_spark", Loops = true, Rate = 7, Most = 24, Shape = ParticleShape.Box, ShapeSize = new Vector2(240, 170), Glows = true,
        Direction = 270, Speed = new Varied(8, 22), Lifetime = new Varied(1.2f, 2.2f), Size = new Varied(56, 110),
        Colours = [s_Gold.WithAlpha(0), s_Gold, s_Gold.WithAlpha(0)], Sizes = [0.3f, 1, 0.3f],
    };

    ParticleSystem? m_Dust, m_Stars, m_Glints;

    ParticleSystem New(ParticleSettings settings, float height) => new(settings, $"{building} effect", world.Road) { Position = foot - new Vector2(0, height) };

    /// <summary>Shows dust at the foot of the building for this many seconds, while the builder works there.</summary>
    public void Dust(float seconds)
    {
        m_Dust ??= New(s_Smoke, 8);
        m_Dust.Restart();
        new Sequence().AppendInterval(seconds + 0.15f).OwnedBy(m_Dust).OnEnd(() => m_Dust.Stop());
    }

    public void Cheer()
    {
        m_Stars ??= New(s_Stars, 110);
        m_Stars.Restart();
    }

    public void ShowHighlight(bool isOn)
    {
        if (isOn) (m_Glints ??= New(s_Glints, 90)).Play();
        else m_Glints?.Stop();
    }

    public void ShowIdle(bool isRepaired) => world.Chimneys.Light(building, isRepaired);
}
