using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>The game's server with the actions of <see cref="DevActions"/>.</summary>
static class DevServer
{
    public static int Run(string[] arguments)
    {
        FeatureCatalogue.Add(typeof(DevActions));
        return ServerProgram.Run(arguments).GetAwaiter().GetResult();
    }
}
