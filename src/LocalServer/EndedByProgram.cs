namespace Tyrmoria.LocalServer;

/// <summary>The system's signals are heard by <see cref="ServerProgram"/>, which knows whose server it is.</summary>
sealed class EndedByProgram : IHostLifetime
{
    public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
}
