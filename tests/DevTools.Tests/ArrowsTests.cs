using System.Xml.Linq;

namespace Tyrmoria.DevTools.Tests;

/// <summary>Keeps the arrows between the rooms as docs/architecture.md draws them.</summary>
public class ArrowsTests
{
    static readonly Dictionary<string, string[]> s_Allowed = new()
    {
        ["Core"] = [],
        ["Core.Generator"] = [],
        ["Balance"] = ["Core"],
        ["Sources"] = ["Balance"],
        ["Entities"] = ["Core"],
        ["Entities.Generator"] = [],
        ["Engine"] = ["Core", "Core.Generator"],
        ["Battle"] = ["Balance", "Entities", "Entities.Generator"],
        ["Client"] = ["Battle", "Core.Generator"],
        ["LocalServer"] = ["Sources"],
        ["Game"] = ["Battle", "Client", "Core.Generator", "Engine", "LocalServer", "Sources"],
    };

    public static string Root
    {
        get
        {
            string? at = AppContext.BaseDirectory;
            while (at is not null && !File.Exists(Path.Combine(at, "Tyrmoria.slnx"))) at = Path.GetDirectoryName(at);
            return at ?? throw new InvalidOperationException("The tests run outside the project");
        }
    }

    [Fact]
    public void Rooms_refer_only_to_the_rooms_below_them()
    {
        foreach (string file in Directory.GetFiles(Path.Combine(Root, "src"), "*.csproj", SearchOption.AllDirectories))
        {
            string room = Path.GetFileNameWithoutExtension(file);
            if (room == "DevTools") continue;
            Assert.True(s_Allowed.TryGetValue(room, out string[]? allowed), $"{room} has no place in the design yet");
            foreach (XElement reference in XDocument.Load(file).Descendants("ProjectReference"))
            {
                string to = Path.GetFileNameWithoutExtension(reference.Attribute("Include")!.Value.Replace('\\', '/'));
                Assert.True(allowed!.Contains(to), $"{room} may not refer to {to}");
            }
        }
    }
}
