/*
 * Passes the battle's background type to the view service at initialization.
 */
namespace Tyrmoria.Battle;

public sealed class EnvironmentInitializeSystem(Contexts contexts) : IInitializeSystem
{
    public void Initialize() => contexts.meta.services.value.View.SetupEnvironment(contexts.meta.background.Type);
}
