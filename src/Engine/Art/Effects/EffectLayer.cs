using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Where a layer lies: on the ground and behind the unit, behind it, in front of it, or circling around it.</summary>
enum EffectPlace { Front, Back, Ground, Around }

/// <summary>One place, turn, size and colour of a glyph.</summary>
readonly record struct EffectParticle(int Glyph, float X, float Y, float Turn, float Size, SKColor Colour, bool IsBehind);

/// <summary>
/// Many equal particles that are born, move and die. Nothing is remembered between two frames: where a particle is follows
/// from its number and the time alone, so an effect can be shown at any moment, stopped, slowed down or run backwards.
/// </summary>
sealed class EffectLayer
{
    readonly int[] m_Glyphs;
    readonly float m_Start, m_During, m_X, m_Y, m_Tilt, m_StepX, m_StepY, m_Gravity, m_Drag, m_Orbit, m_Flicker, m_Even;
    readonly EffectSpread m_Life, m_AroundX, m_AroundY, m_Radius, m_Out, m_Speed, m_Turn, m_Spin, m_Scale, m_Sway;
    readonly float m_Direction, m_Fan;
    readonly bool m_FacesWay;
    readonly LifeCurve m_Size, m_Alpha;
    readonly LifeColours m_Colours;

    public EffectLayer(ArtNode file, ColourSet colours, Func<string, int> glyph)
    {
        file.Allow("glyph", "place", "add", "at", "n", "for", "life", "x", "y", "dx", "dy", "step", "ring", "tilt", "even", "out",
            "speed", "dir", "gravity", "drag", "orbit", "sway", "turn", "spin", "way", "scale", "size", "alpha", "colour", "flicker");
        ArtNode names = file.Need("glyph");
        m_Glyphs = [.. (names.IsList ? names.Items : [names]).Select(name => name.Read(glyph))];
        if (m_Glyphs.Length == 0) throw names.Fault("expected at least one glyph");
        IsFine = (names.IsList ? names.Items : [names]).All(static name => LightGlyphs.Find(name.Text) is { Fineness: > 1 });
        Place = Enum.TryParse(file.Get("place", "front"), true, out EffectPlace place)
            ? place : throw file["place"]!.Fault("expected front, back, ground or around");
        Adds = file.Get("add", false);
        Count = Math.Clamp((int)file.Get("n", 1f), 1, 400);
        m_Start = file.Get("at", 0f);
        m_During = file.Get("for", 0f);
        m_Life = EffectSpread.Read(file.Need("life"));
        m_X = file.Get("x", 0f);
        m_Y = file.Get("y", 0f);
        m_AroundX = EffectSpread.Read(file["dx"]);
        m_AroundY = EffectSpread.Read(file["dy"]);
        float[] step = file["step"]?.Numbers(2) ?? [0, 0];
        (m_StepX, m_StepY) = (step[0], step[1]);
        m_Radius = EffectSpread.Read(file["ring"]);
        m_Tilt = file.Get("tilt", Place == EffectPlace.Around ? 0.32f : 1);
        m_Even = file.Get("even", 0f);
        m_Out = EffectSpread.Read(file["out"]);
        m_Speed = EffectSpread.Read(file["speed"]);
        EffectSpread direction = EffectSpread.Read(file["dir"], -90);
        (m_Direction, m_Fan) = file["dir"] is { IsList: true } ? (direction.From, direction.To) : (direction.From, 0);
        m_Gravity = file.Get("gravity", 0f);
        m_Drag = file.Get("drag", 0f);
        m_Orbit = file.Get("orbit", 0f);
        m_Sway = EffectSpread.Read(file["sway"]);
        m_Turn = EffectSpread.Read(file["turn"]);
        m_Spin = EffectSpread.Read(file["spin"]);
        m_FacesWay = file.Get("way", false);
        m_Scale = EffectSpread.Read(file["scale"], 1);
        m_Size = LifeCurve.Read(file["size"], 0, 1);
        m_Alpha = LifeCurve.Read(file["alpha"], 0, 1, 0.6f, 1, 1, 0);
        m_Colours = new LifeColours(ReadColours(file["colour"], colours));
        m_Flicker = file.Get("flicker", 0f);
    }

    public EffectPlace Place { get; }

    /// <summary>Whether all its glyphs are drawn so finely that neighbouring pixels needn't be mixed.</summary>
    public bool IsFine { get; }

    /// <summary>Adds light instead of covering what is behind it.</summary>
    public bool Adds { get; }
    public int Count { get; }

    /// <summary>The second at which the last particle is gone.</summary>
    public float End => m_Start + m_During + m_Life.Largest;
    public float LongestLife => m_Life.Largest;

    static SKColor[] ReadColours(ArtNode? value, ColourSet colours)
    {
        if (value is null) return [SKColors.White];
        return [.. (value.IsList ? value.Items : [value]).Select(item => item.Read(word =>
        {
            (string name, float step) = PartWords.SplitSteps(word);
            return colours[name].Step(step);
        }))];
    }

    /// <summary>The particle of this number in this pass of the effect, if it lives at this moment.</summary>
    /// <param name="stopped">nothing is born after this time</param>
    public bool Get(int number, int pass, float passStart, float time, float stopped, uint seed, out EffectParticle particle)
    {
        particle = default;
        float birth = passStart + m_Start + (Count > 1 ? m_During * number / Count : 0);
        if (birth > stopped) return false;
        float age = time - birth;
        if (age < 0) return false;
        Chance chance = new(seed + (uint)pass * 7919u, (uint)number);
        float life = m_Life.At(chance.Next());
        if (age >= life) return false;
        float share = age / life;
        if (m_Flicker > 0) chance = new Chance(seed + (uint)(age * m_Flicker) * 104729u, (uint)number);

        float angle = m_Even > 0 ? 2 * MathF.PI * (number + (1 - m_Even) * chance.Next()) / Count : 2 * MathF.PI * chance.Next();
        angle += m_Orbit * age * MathF.PI / 180;
        // With drag a thing slows down and comes to rest at speed / drag.
        float way = m_Drag > 0 ? (1 - MathF.Exp(-m_Drag * age)) / m_Drag : age;
        float radius = m_Radius.At(chance.Next()) + m_Out.At(chance.Next()) * way;
        (float sin, float cos) = MathF.SinCos(angle);
        float speed = m_Speed.At(chance.Next());
        float direction = (m_Direction + m_Fan * (chance.Next() - 0.5f)) * MathF.PI / 180;
        (float up, float along) = MathF.SinCos(direction);
        float fall = 0.5f * m_Gravity * age * age;
        float sway = m_Sway.To > 0 ? m_Sway.From * MathF.Sin(2 * MathF.PI * (age / m_Sway.To + chance.Next())) : 0;
        float x = m_X + m_StepX * number + m_AroundX.At(chance.Next()) + cos * radius + along * speed * way + sway;
        float y = m_Y + m_StepY * number + m_AroundY.At(chance.Next()) + sin * radius * m_Tilt + up * speed * way + fall;

        float turn = m_Turn.At(chance.Next()) + m_Spin.At(chance.Next()) * age;
        if (m_FacesWay)
        {
            float slow = m_Drag > 0 ? MathF.Exp(-m_Drag * age) : 1;
            float outwards = m_Out.From + m_Out.To == 0 && m_Radius.Largest > 0 && speed == 0 ? 1 : m_Out.From * slow;
            turn += MathF.Atan2(up * speed * slow + m_Gravity * age + sin * outwards * m_Tilt, along * speed * slow + cos * outwards) * 180 / MathF.PI;
        }
        float size = m_Size.At(share) * m_Scale.At(chance.Next());
        SKColor colour = m_Colours.At(share).Fade(m_Alpha.At(share));
        if (size <= 0.001f || colour.Alpha == 0) return false;
        int glyph = m_Glyphs[(int)(chance.Next() * m_Glyphs.Length) % m_Glyphs.Length];
        particle = new EffectParticle(glyph, x, y, turn, size, colour, sin < 0);
        return true;
    }

    /// <summary>Random numbers that are the same for the same particle in every frame.</summary>
    struct Chance(uint seed, uint number)
    {
        uint m_State = seed * 2654435761u ^ (number + 1) * 2246822519u;

        public float Next()
        {
            m_State += 0x9e3779b9;
            uint x = m_State;
            x = (x ^ (x >> 16)) * 0x85ebca6b;
            x = (x ^ (x >> 13)) * 0xc2b2ae35;
            return ((x ^ (x >> 16)) >> 8) * (1f / (1 << 24));
        }
    }
}
