using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Game;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>Prints the failures that were reported to a server, in a readable form. reports [FOLDER]</summary>
static class ReportsCommand
{
    public static int Run(string[] words)
    {
        List<Report> reports = Reports.Read(words is [var folder] ? folder : OwnServer.Folder);
        foreach (Report report in reports)
        {
            Console.WriteLine($"======== {report.Time.ToString("u", CultureInfo.InvariantCulture)}");
            Print(report.Words);
        }
        Console.WriteLine(reports.Count == 0 ? "Nothing has failed" : $"{reports.Count} reports");
        return 0;
    }

    /// <summary>Prints the failure in lines of its own, and everything else after it. Text that is no report, or was cut off, is printed as it came.</summary>
    static void Print(string words)
    {
        JsonObject? report = null;
        try { report = JsonNode.Parse(words) as JsonObject; }
        catch (JsonException) { }
        if (report?["error"] is JsonObject error)
        {
            foreach (string part in (string[])["user_data", "exception"])
                if (error[part] is JsonValue value && value.TryGetValue(out string? text))
                {
                    Console.WriteLine(Plain(text));
                    error.Remove(part);
                }
            words = report.ToJsonString();
        }
        Console.WriteLine(Plain(words));
    }

    /// <summary>A report may come from anybody, and control characters could move the terminal's cursor.</summary>
    static string Plain(string text) => string.Concat(text.Where(static letter => letter is '\n' or '\t' || !char.IsControl(letter)));
}
