using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.Json;
using Tyrmoria.Balance;

namespace Tyrmoria.DevTools;

/// <summary>
/// Some records are known to the program by their id. Such ids are found among the texts that are built into it, so that
/// nobody keeps a second list of them.
/// </summary>
sealed class KnownIds : ICheck
{
    public IEnumerable<string> Run(JsonElement balance)
    {
        HashSet<string?> ids = [];
        foreach (IDataStorage table in BalanceTables.InOrder)
            ids.UnionWith(BalanceTree.Walk(balance, table.GetDeployName() + "/id").Select(static found => found.Value.GetString()));
        return Directory.EnumerateFiles(AppContext.BaseDirectory, "Tyrmoria.*.dll")
            .SelectMany(static file => Texts(file).Select(text => (Text: text, File: Path.GetFileNameWithoutExtension(file))))
            .Where(found => Guid.TryParseExact(found.Text, "D", out _) && !ids.Contains(found.Text))
            .Select(static found => $"{found.File} knows a record '{found.Text}' that no table has");
    }

    static List<string> Texts(string file)
    {
        using PEReader program = new(File.OpenRead(file));
        MetadataReader reader = program.GetMetadataReader();
        List<string> texts = [];
        for (UserStringHandle at = reader.GetNextHandle(default(UserStringHandle)); !at.IsNil; at = reader.GetNextHandle(at))
            texts.Add(reader.GetUserString(at));
        return texts;
    }
}
