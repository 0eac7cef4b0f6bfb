using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The white trail of a blade's tip just before it hits.</summary>
sealed class WeaponTrail(FigureModel model) : IDisposable
{
    const float TrailSeconds = 0.11f, FadeSeconds = 0.09f;
    const int Points = 20;

    readonly FigurePose m_Pose = new(model.Rig);
    readonly SKPaint m_Paint = new() { IsAntialias = true };
    readonly int m_Weapon = model.Rig.BoneOf("weapon");
    readonly SKPoint[] m_Ribbon = new SKPoint[2 * (Points + 1)];

    public bool IsSeen(FigureClip? clip, float time) => Seconds(clip, time) > 0.005f;

    float Seconds(FigureClip? clip, float time)
    {
        bool swings = clip is { Hit: >= 0, Name: "attack_melee" or "cast_ultimate" }
            && model.StanceName is "melee" or "guard" && m_Weapon >= 0 && model.Reach > 0;
        return !swings || time > clip!.Hit + FadeSeconds ? 0 : MathF.Min(TrailSeconds, time - (clip.Hit - 0.07f));
    }

    public void Draw(SKCanvas canvas, FigureClip? clip, float time)
    {
        float seconds = Seconds(clip, time);
        if (seconds <= 0.005f) return;
        for (int i = 0; i <= Points; i++)
        {
            float age = 1 - i / (float)Points;
            m_Pose.Set(model.Stance, clip, time - seconds * age, model.Build);
            SKMatrix hand = m_Pose[m_Weapon];
            m_Ribbon[i] = hand.MapPoint(0, -model.Reach);
            m_Ribbon[^(i + 1)] = hand.MapPoint(0, -model.Reach * (0.55f + 0.45f * age));
        }
        float strength = time > clip!.Hit ? 1 - (time - clip.Hit) / FadeSeconds : 1;
        SKColor white = SKColors.White.WithAlpha((byte)(225 * strength));
        using SKShader fade = SKShader.CreateLinearGradient(m_Ribbon[0], m_Ribbon[Points], [white.WithAlpha(0), white], null, SKShaderTileMode.Clamp);
        using SKPath ribbon = Paths.Polygon(m_Ribbon);
        m_Paint.Shader = fade;
        canvas.DrawPath(ribbon, m_Paint);
        m_Paint.Shader = null;
    }

    public void Dispose() => m_Paint.Dispose();
}
