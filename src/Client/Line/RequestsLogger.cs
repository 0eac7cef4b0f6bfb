/*
 * Keeps signed calls in a queue of limited length and turns them into JSON only when a report asks
 * for them.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>The last signed calls that were completed, for error reports.</summary>
public sealed class RequestsLogger(int size)
{
    readonly record struct Entry(int Seq, string Body, DateTime Time);

    readonly Queue<Entry> m_Data = new(size);

    public int Size() => size;
    public void Clear() => m_Data.Clear();

    public void Enqueue(int seq, string body)
    {
        // Makes room first, so with size 3 a fourth call pushes out the oldest. The size must be
        // above 0, because Dequeue throws on an empty queue; InitLogger creates no logger for 0.
        if (m_Data.Count == size) m_Data.Dequeue();
        m_Data.Enqueue(new Entry(seq, body, ServerTime.UtcNow));
    }

    /// <summary>The oldest first; null when the log is empty.</summary>
    public JsonArray? ToJsonArray()
    {
        if (m_Data.Count == 0) return null;
        JsonArray entries = [];
        foreach (Entry entry in m_Data)
            entries.Add((JsonNode)new JsonObject
            {
                ["seq"] = entry.Seq, ["ts"] = entry.Time.ToString("O", CultureInfo.InvariantCulture), ["body"] = Redaction.Text(entry.Body)
            });
        return entries;
    }
}
