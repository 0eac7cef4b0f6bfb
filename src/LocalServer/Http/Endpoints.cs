using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The document that tells clients which game servers there are: this one.</summary>
static class Endpoints
{
    public static Reply Document(string serverId, string address, bool isHost) => Reply.Json(new JsonObject
    {
        ["connect_timeout"] = 20,
        ["request_timeout"] = 20,
        ["messenger"] = false,
        // There is only one way to this server, so the player needn't wait for a search for a better one.
        ["test_direct"] = false,
        ["net"] = new JsonObject { ["log_size"] = 10 },
        ["api"] = new JsonObject
        {
            ["central"] = Entry(address, "Tyrmoria"),
            ["servers"] = new JsonObject { [serverId] = Entry(address, isHost ? "server_of_this_machine" : "server_of_friend") },
        },
    });

    static JsonObject Entry(string address, string name) => new()
    {
        ["name"] = name,
        ["direct"] = address,
        ["proxy"] = address,
        ["default"] = true,
    };
}
