using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Lets the player stroke the cat. Many players try, and without this their press would open the tent behind the cat.</summary>
sealed class Stroked(Passer cat) : Behaviour, IPointerClickHandler
{
    /// <summary>The area around the cat that reacts to a press, in units of its figure. It is generous, because the cat is small and walks.</summary>
    static readonly SKRect s_Reach = new(-130, -190, 130, 30);

    static readonly ParticleSettings s_Hearts = new()
    {
        Drawing = "i_heart", Burst = 3, Duration = 0.2f, Shape = ParticleShape.Box, ShapeSize = new Vector2(90, 10), Direction = new Varied(255, 285),
        Speed = new Varied(50, 90), Lifetime = new Varied(0.9f, 1.4f), Size = new Varied(56, 78), Sizes = [0.3f, 1, 0.9f],
        Colours = [SKColors.White, SKColors.White, SKColors.White.WithAlpha(0)],
    };

    public static void Create(Passer cat)
    {
        // Nearer than the buildings behind it.
        cat.Object.Add(new BoxCollider { Area = s_Reach, Distance = -9_000 });
        cat.Object.Add(new Stroked(cat));
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        cat.Stay();
        _ = new ParticleSystem(s_Hearts, "hearts", Object) { Position = new Vector2(0, -150), WhenOver = AfterParticles.Destroy };
        SoundController.Instance?.PlaySound("Sounds/UI/cat_purr");
    }
}
