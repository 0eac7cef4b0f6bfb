namespace Tyrmoria.Game;

/// <summary>The mark of something new on a button, a tab or a building.</summary>
public sealed class RedPoint : Behaviour
{
    public void Show() => Object.SetActive(true);
    public void Hide() => Object.SetActive(false);
}
