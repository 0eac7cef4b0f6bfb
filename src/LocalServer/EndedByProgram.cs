namespace Tyrmoria.LocalServer;

/// <summary>
/// Keeps the web host from reacting to the system's signals. <see cref="ServerProgram"/> does that, because it knows whether the server belongs to a game.
/// </summary>
sealed class EndedByProgram : IHostLifetime
{
    public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
}
