using System.Text.Json.Nodes;
using Tyrmoria.Client;

namespace Tyrmoria.Game;

/// <summary>The castle at different hours of a player's life.</summary>
sealed class CastlePreview : Preview
{
    protected override void Describe()
    {
        Add("evening", static () => Open(), 6);
        Add("west", static () => Open().CastleCamera.DoAutoMoveCameraToWorldPosition(-30), 6);
        Add("east", static () => Open().CastleCamera.DoAutoMoveCameraToWorldPosition(30), 6);
        Add("ruins", static () => Open(static player => player["base"] = new JsonObject { ["tent"] = true }), 2);
    }

    static CastleWorld Open(Action<JsonObject>? change = null)
    {
        ScriptedLine.Use(("NOTIFICATIONS.DELETE", static _ => []), ("BASE.REPAIR", static _ => []));
        SamplePlayer.Enter(change);
        return CastleScene.Create();
    }
}
