using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>The smoke, steam and glow that rise from buildings that aren't ruins.</summary>
sealed class Chimneys
{
    static readonly SKColor s_Pale = new(0xf4, 0xee, 0xf0), s_Ice = new(0xb8, 0xf4, 0xff), s_Water = new(0xd8, 0xf4, 0xff);

    static readonly ParticleSettings s_Smoke = new()
    {
        Drawing = "g_puff", Loops = true, Rate = 1.1f, Most = 12, ShapeSize = new Vector2(10, 4), Shape = ParticleShape.Box,
        Direction = new Varied(268, 284), Speed = new Varied(17, 24), Pull = new Vector2(3.5f, 0), Lifetime = new Varied(6, 8), Size = new Varied(44, 62),
        Turn = new Varied(-30, 30), Spin = new Varied(-7, 7),
        Colours = [s_Pale.WithAlpha(0), s_Pale.WithAlpha(200), s_Pale.WithAlpha(120), s_Pale.WithAlpha(0)], Sizes = [0.35f, 0.8f, 1.2f, 1.6f],
    };

    static readonly ParticleSettings s_Steam = s_Smoke with
    {
        Rate = 1.6f, Most = 8, Lifetime = new Varied(2.4f, 3.4f), Size = new Varied(16, 26), Speed = new Varied(14, 20)
    };

    static readonly ParticleSettings s_Hum = new()
    {
        Loops = true, Rate = 3, Most = 14, Glows = true, Shape = ParticleShape.Disc,
        ShapeSize = new Vector2(60, 70), Direction = 270, Speed = new Varied(4, 16),
        Lifetime = new Varied(1.8f, 3.2f), Size = new Varied(5, 13), Colours = [s_Ice.WithAlpha(0), s_Ice, s_Ice.WithAlpha(0)], Sizes = [0.4f, 1, 0.4f],
    };

    static readonly ParticleSettings s_Drops = new()
    {
        Loops = true, Rate = 16, Most = 20, Shape = ParticleShape.Box,
        ShapeSize = new Vector2(52, 2), Direction = new Varied(245, 295), Speed = new Varied(34, 62),
        Pull = new Vector2(0, 190), Lifetime = new Varied(0.4f, 0.6f), Size = new Varied(4, 7), Colours = [s_Water, s_Water, s_Water.WithAlpha(0)],
    };

    readonly Dictionary<string, ParticleSystem> m_Fires = [];

    public Chimneys(CastleWorld world)
    {
        // The smoke of upper buildings rises behind the lower ones, whose walls hide where it begins.
        Add("smithy", world.Terrace, s_Smoke, 1003, 436);
        Add("tent", world.Road, s_Steam, 1536, 592);
        Add("mage_tower", world.Terrace, s_Hum, 832, 114);
        Add("portal", world.Terrace, s_Hum with { Rate = 6, Most = 26, ShapeSize = new Vector2(130, 150) }, 2240, 350);
        Add("fountain", world.Road, s_Drops, 1300, 618);
    }

    void Add(string building, Node room, ParticleSettings settings, float x, float y)
    {
        ParticleSystem fire = new(settings, building, room) { Position = new Vector2(x, y), SortingOrder = 10_000 };
        // Simulates some seconds in advance, so that the smoke is complete from the first frame.
        fire.Restart();
        fire.Simulate(9);
        m_Fires[building] = fire;
    }

    /// <summary>Switches the smoke of a building on or off. A ruin has none.</summary>
    public void Light(string building, bool isLit)
    {
        if (!m_Fires.TryGetValue(building, out ParticleSystem? fire)) return;
        if (isLit) fire.Play();
        else fire.Stop(clear: true);
    }
}
