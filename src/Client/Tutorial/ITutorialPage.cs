namespace Tyrmoria.Client;

/// <summary>The visible parts of a lesson.</summary>
public interface ITutorialPage
{
    void HideHand();
    void HideStory();
}
