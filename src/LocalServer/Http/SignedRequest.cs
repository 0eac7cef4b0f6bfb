using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Tyrmoria.LocalServer;

/// <summary>A game action as it comes over the line: the envelope, its number and its signature.</summary>
public sealed class SignedRequest : IDisposable
{
    readonly JsonDocument m_Document;

    public int Sequence { get; }
    public string Signature { get; }
    public string Token { get; }
    public ActionEnvelope Envelope { get; }

    SignedRequest(JsonDocument document, ActionEnvelope envelope, int sequence, string signature)
    {
        m_Document = document;
        Envelope = envelope;
        Sequence = sequence;
        Signature = signature;
        Token = envelope.Token;
    }

    public static SignedRequest Read(byte[] body, string? sequence, string? signature)
    {
        if (!int.TryParse(sequence, NumberStyles.None, CultureInfo.InvariantCulture, out int number) || signature is not { Length: 64 })
            throw RefusedException.NotUnderstood("the request is not signed");
        JsonDocument document = ParseBody(body);
        try { return new SignedRequest(document, ActionEnvelope.Read(new Payload(document.RootElement)), number, signature); }
        catch { document.Dispose(); throw; }
    }

    public static JsonDocument ParseBody(byte[] body)
    {
        JsonDocument document;
        try { document = JsonDocument.Parse(body, new JsonDocumentOptions { MaxDepth = 32 }); }
        catch (JsonException) { throw RefusedException.NotUnderstood("the body is no JSON"); }
        if (document.RootElement.ValueKind == JsonValueKind.Object && Helper.HasWholeTexts(body)) return document;
        document.Dispose();
        throw RefusedException.NotUnderstood("the body is no object, or has broken characters");
    }

    internal bool IsSignedBy(Visitor visitor, byte[] body)
    {
        string expected = RequestSignature.Create(visitor.Key, Token, Sequence, Encoding.UTF8.GetString(body), visitor.ClientId);
        return CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(expected), Encoding.ASCII.GetBytes(Signature));
    }

    public void Dispose() => m_Document.Dispose();
}

/// <summary>{"meta":{"token"},"type","payload"}</summary>
public readonly record struct ActionEnvelope(string Token, string Type, Payload Payload)
{
    /// <summary>The type for the log: always one short line, whatever was sent.</summary>
    public string PrintableType => new([.. Type.Take(60).Select(c => char.IsAsciiLetterOrDigit(c) || c is '.' or '_' ? c : '?')]);

    public static ActionEnvelope Read(Payload envelope)
    {
        string token = envelope.Object("meta").TextOrNone("token") ?? "";
        return new ActionEnvelope(token, envelope.Text("type"), envelope.Has("payload") ? envelope.Object("payload") : default);
    }
}
