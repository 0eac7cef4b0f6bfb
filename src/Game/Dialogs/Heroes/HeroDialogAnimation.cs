using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The living figure of a hero. Now and then it does something else than stand; a click makes it.</summary>
public sealed class HeroDialogAnimation : Behaviour
{
    const string Idle = "idle", Second = "idle1";

    FigureView View => (FigureView)Object;

    public void Show(string figure)
    {
        if (View.Shown == figure) return;
        View.Shown = figure;
        if (View.Figure is not { } shown) return;
        shown.Play(Idle, loop: !shown.HasClip(Second));
        if (shown.HasClip(Second)) shown.Completed += _ => shown.Play(Random.Shared.Next(2) == 1 ? Second : Idle);
    }

    public void Hide() => View.Shown = null;

    void OnClick()
    {
        if (View.Figure is { } shown && shown.HasClip(Second)) shown.Play(Second);
    }
}
