namespace Tyrmoria.Client;

/// <summary>Tells the player that the server takes long to reply.</summary>
public interface IReconnectViewController
{
    /// <param name="maxProcessingRequestTime">Seconds that the slowest call of this frame has been under way.</param>
    void UpdateView(float maxProcessingRequestTime);
    void Hide();
}
