using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>One star of a hero's rank.</summary>
public sealed class EvolveStarFx : BehaviourOn<Icon>
{
    public enum StarType { NotActive = 0, Gold = 1, Red = 2 }

    const float StepSeconds = 0.1f, Largest = 2, Large = 1.2f, RaysZoom = 0.5f;

    static readonly SKColor s_Red = new(0xff, 0x5c, 0x6c);

    public void SetStar(StarType type)
    {
        Home.Drawing = "i_star";
        Home.Look = type == StarType.NotActive ? IconLook.Empty : IconLook.Normal;
        Home.Tint = type == StarType.Red ? s_Red : SKColors.White;
    }

    /// <summary>Five stars for ten ranks: golden ones come first, then they turn red one by one.</summary>
    internal static void ShowRank(ReadOnlySpan<EvolveStarFx> stars, int rank)
    {
        const int Golden = Constants.GoldToRedStarChangeRank;
        bool isAwake = rank > Golden;
        for (int i = 0; i < stars.Length; i++)
            stars[i].SetStar(i < (isAwake ? rank - Golden : rank) ? isAwake ? StarType.Red : StarType.Gold : isAwake ? StarType.Gold : StarType.NotActive);
    }

    /// <summary>Shows that the star has just been earned: it leaps up, shines and settles.</summary>
    public Tween AnimateStar(bool isAwakeStar) => new Sequence()
        .Append(Home.ScaleTo(Largest, StepSeconds))
        .AppendCallback(() =>
        {
            SetStar(isAwakeStar ? StarType.Red : StarType.Gold);
            new EffectNode(isAwakeStar ? "blood_hit" : "light_hit", Home)
            {
                Position = Home.Size / 2, Scale = new Vector2(RaysZoom), RealTime = true, EndsAlone = true
            }.Play();
        })
        .Append(Home.ScaleTo(Large, StepSeconds))
        .Append(Home.ScaleTo(1, StepSeconds))
        .InRealTime().OwnedBy(Home);
}
