namespace Tyrmoria.Game;

/// <summary>The living figure of a hero. Now and then it does something else than stand; a click makes it.</summary>
public sealed class HeroDialogAnimation : BehaviourOn<FigureView>
{
    const string Idle = "idle", Second = "idle1";

    float m_Zoom;

    protected override void OnCreated() => m_Zoom = Home.Zoom;

    protected override void OnDisabled() => Hide();

    public void Show(UnitData? kind)
    {
        if (kind is null || Home.Shown == kind.TemplateName) return;
        Home.Zoom = m_Zoom * kind.HeightFactor;
        Home.Shown = kind.TemplateName;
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
