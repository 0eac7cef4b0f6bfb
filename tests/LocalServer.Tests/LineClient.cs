using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>A client that expects the line to break.</summary>
sealed class LineClient(string address, ServerSettings settings)
{
    readonly HttpClient m_Http = TestServer.NewLine(settings);
    string m_Token = "";
    int m_Sequence;

    public async Task<(string Token, string Identity)> LogIn(string identity)
    {
        JsonObject reply = await Read(await m_Http.PostAsync(address + "/auth/guest", new StringContent(new JsonObject { ["id"] = identity }.ToJsonString())));
        m_Token = (string)reply["token"]!;
        await m_Http.GetAsync($"{address}/profile?token={m_Token}&lite=1");
        return (m_Token, (string)reply["id"]!);
    }

    public async Task<int> CountBadges() => (await Act("NOTIFICATIONS.LIST", null))!["NewHeroes"]!.AsArray().Count;

    public async Task<bool> AddBadge(string id)
    {
        try { return await Act("NOTIFICATIONS.CREATE", new JsonObject { ["ids"] = new JsonArray(id), ["type"] = "NewHeroes" }) is not null; }
        catch (HttpRequestException) { return false; }
    }

    async Task<JsonObject?> Act(string type, JsonObject? payload)
    {
        string body = new JsonObject { ["meta"] = new JsonObject { ["token"] = m_Token }, ["type"] = type, ["payload"] = payload }.ToJsonString();
        using HttpRequestMessage request = new(System.Net.Http.HttpMethod.Post, address + "/action") { Content = new StringContent(body) };
        request.Headers.Add("seq", m_Sequence.ToString());
        request.Headers.Add("hmac", RequestSignature.Create(settings.SigningKey, m_Token, m_Sequence++, body, settings.ClientId));
        return await Read(await m_Http.SendAsync(request));
    }

    static async Task<JsonObject> Read(HttpResponseMessage response) => JsonNode.Parse(await response.Content.ReadAsStringAsync())!.AsObject();
}
