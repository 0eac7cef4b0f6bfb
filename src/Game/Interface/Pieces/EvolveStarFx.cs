using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>One star of a hero's rank.</summary>
public sealed class EvolveStarFx : BehaviourOn<Icon>
{
    public enum StarType { NotActive = 0, Gold = 1, Red = 2 }

    static readonly SKColor s_Red = new(0xff, 0x5c, 0x6c);

    public void SetStar(StarType type)
    {
        Home.Drawing = "i_star";
        Home.Look = type == StarType.NotActive ? IconLook.Empty : IconLook.Normal;
        Home.Tint = type == StarType.Red ? s_Red : SKColors.White;
    }
}
