using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>What comes from the sky: shadows of clouds, snow, and now and then a flash.</summary>
sealed class ShowroomWeather : Behaviour
{
    const float MeadowTop = 470, MeadowHeight = 240, Width = 2600;

    static readonly ParticleSettings s_Snow = new()
    {
        Loops = true,
        Rate = 70,
        Most = 700,
        Shape = ParticleShape.Box,
        ShapeSize = new Vector2(1500, 40),
        Direction = new Varied(82, 104),
        Speed = new Varied(70, 130),
        Lifetime = new Varied(6, 9),
        Size = new Varied(4, 13),
        Colours = [SKColors.White, SKColors.White, SKColors.White.WithAlpha(0)],
        StaysBehind = true,
    };

    readonly ParticleSystem m_Snow;
    readonly Line m_Flash;

    /// <param name="x">the middle of the view</param>
    public ShowroomWeather(Node world, float x)
    {
        m_Snow = new ParticleSystem(s_Snow, "snow", world) { Position = new Vector2(x, -30), SortingOrder = 2 };
        m_Snow.Stop(clear: true);
        m_Flash = new Line(9, "flash", world) { Colour = new SKColor(0xd8, 0xf0, 0xff), Width = 7, Glows = true, Alpha = 0, SortingOrder = 2 };
    }

    /// <summary>Below everybody who stands on the meadow.</summary>
    public static void AddShadows(Node world, float x)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(900, (int)MeadowHeight));
        using SKMaskFilter blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 14);
        using SKPaint paint = new() { Color = new SKColor(0x1c, 0x30, 0x5a, 0x38), MaskFilter = blur };
        surface.Canvas.DrawOval(230, 88, 170, 30, paint);
        surface.Canvas.DrawOval(660, 150, 130, 26, paint);
        using SKImage clouds = surface.Snapshot();
        _ = new Ground(clouds, "shadows of clouds", world)
        {
            Position = new Vector2(x, MeadowTop + MeadowHeight / 2), Size = new Vector2(Width, MeadowHeight), Speed = new Vector2(0.02f, 0)
        };
    }

    public void Snow(bool isOn)
    {
        if (isOn) m_Snow.Play();
        else m_Snow.Stop();
    }

    public void Strike(Vector2 at) => StartRoutine(Flash(at));

    IEnumerator Flash(Vector2 at)
    {
        m_Flash.Alpha = 1;
        Tween fading = m_Flash.FadeTo(0, 0.4f).WithEase(Ease.InQuad);
        while (!fading.IsOver)
        {
            for (int i = 0; i < m_Flash.Points.Length; i++)
            {
                float way = i / (m_Flash.Points.Length - 1f);
                float swing = i == m_Flash.Points.Length - 1 ? 0 : Random.Shared.NextSingle() * 60 - 30;
                m_Flash.Points[i] = new Vector2(at.X + 90 * (1 - way) + swing, at.Y * way);
            }
            yield return Wait.Seconds(0.05f);
        }
    }
}
