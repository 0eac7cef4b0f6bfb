using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>A small splash of light wherever the player presses.</summary>
sealed class ClickEffectSpawner(Camera camera, Node layer) : Behaviour
{
    const string Effect = "click";

    protected override void Update()
    {
        if (!InputState.AnyPressBegan) return;
        EffectNode splash = new(Effect, layer)
        {
            Position = camera.ScreenToNodes(InputState.PointerPosition), Scale = new Vector2(Measures.FigureScale), EndsAlone = true
        };
        splash.Play();
    }
}
