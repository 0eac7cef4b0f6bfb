namespace Tyrmoria.Game;

/// <summary>The scenes of the game, by the names that the code and the server's data use.</summary>
static class SceneNames
{
    public const string Castle = "Castle", Map = "Map", Battle = "Battle", Loading = "Loading", SceneLoader = "SceneLoader";
}
