namespace Tyrmoria.Client;

/// <summary>What of a lesson can be seen.</summary>
public interface ITutorialPage
{
    void HideHand();
    void HideStory();
}
