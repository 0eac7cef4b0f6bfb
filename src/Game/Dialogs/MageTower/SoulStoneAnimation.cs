using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The chosen stone floats in the light; when it breaks it trembles, swells and bursts.</summary>
public sealed class SoulStoneAnimation : BehaviourOn<Widget>
{
    const float FloatSeconds = 3.2f, FloatHeight = 9, BreakSeconds = 1.6f, BurstAt = 1.25f, Tremble = 9;

    [FromLayout] Icon m_Stone = null!;
    [FromLayout] LightSpot m_Light = null!;
    [FromLayout] EffectView m_Burst = null!;

    float m_Breaking = -1;
    bool m_HasBurst;

    public bool IsBroken => m_Breaking >= BreakSeconds;

    public void Show(MaterialData material)
    {
        m_Stone.Drawing = ResourcesHelper.GetSprite(material.GetIconPath());
        m_Light.Tone = material.Quality switch
        {
            >= ItemQuality.Legendary => "sun",
            >= ItemQuality.Epic => "dusk",
            >= ItemQuality.Rare => "blue",
            _ => "mist",
        };
        Rest();
    }

    public void Break() => (m_Breaking, m_HasBurst) = (0, false);

    public void Rest()
    {
        m_Breaking = -1;
        m_Stone.Alpha = m_Light.Alpha = 1;
        m_Stone.Scale = m_Light.Scale = Vector2.One;
    }

    protected override void Update()
    {
        if (m_Breaking < 0)
        {
            m_Stone.Offset = new(0, FloatHeight * MathF.Sin((float)(GameTime.RealtimeSinceStartup % FloatSeconds) / FloatSeconds * MathF.Tau));
            return;
        }
        m_Breaking += GameTime.UnscaledDeltaTime;
        float share = Math.Clamp(m_Breaking / BurstAt, 0, 1);
        m_Stone.Offset = new(MathF.Sin(m_Breaking * 71) * Tremble * share * share, MathF.Sin(m_Breaking * 53) * Tremble / 2 * share);
        m_Stone.Scale = new(1 + 0.18f * share * share);
        m_Light.Scale = new(1 + 0.9f * share * share);
        if (m_Breaking < BurstAt) return;
        m_Stone.Alpha = 0;
        m_Light.Alpha = Math.Clamp(1 - (m_Breaking - BurstAt) / (BreakSeconds - BurstAt), 0, 1);
        if (m_HasBurst) return;
        m_HasBurst = true;
        m_Burst.Play();
        SoundController.Instance?.PlaySound("Sounds/Battle/summon");
    }
}
