using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The living figure of a hero. Now and then it does something else than stand; a click makes it.</summary>
public sealed class HeroDialogAnimation : BehaviourOn<FigureView>
{
    const string Idle = "idle", Second = "idle1";

    public void Show(string figure)
    {
        if (Home.Shown == figure) return;
        Home.Shown = figure;
        if (Home.Figure is not { } shown) return;
        shown.Play(Idle, loop: !shown.HasClip(Second));
        if (shown.HasClip(Second)) shown.Completed += _ => shown.Play(Random.Shared.Next(2) == 1 ? Second : Idle);
    }

    public void Hide() => Home.Shown = null;

    void OnClick()
    {
        if (Home.Figure is { } shown && shown.HasClip(Second)) shown.Play(Second);
    }
}
