using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The document that tells clients which game servers there are: this one.</summary>
static class Endpoints
{
    public const string ServerId = "local";

    /// <summary>What the client expects to read when nothing stands between it and the server.</summary>
    public const string GreekAnswer = "OK";

    public static Reply Document(GameWorld world) => Reply.Json(new JsonObject
    {
        ["connect_timeout"] = 20,
        ["request_timeout"] = 20,
        ["net"] = new JsonObject { ["log_size"] = 10 },
        ["api"] = new JsonObject
        {
            ["central"] = Entry(world, "Tyrmoria"),
            ["servers"] = new JsonObject { [ServerId] = Entry(world, "This machine") },
        },
    });

    static JsonObject Entry(GameWorld world, string name) => new()
    {
        ["name"] = name,
        ["direct"] = world.Address,
        ["proxy"] = world.Address,
        ["default"] = true,
    };
}
