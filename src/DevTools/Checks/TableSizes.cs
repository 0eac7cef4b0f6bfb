using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Lists of the configuration that are read by index: one entry for each role, rarity or quality.</summary>
sealed class TableSizes : ICheck
{
    static readonly (string Section, string List, int Size)[] s_All =
    [
        ("config/global", "class_modifier", 4),
        ("config/global", "class_k", 4),
        ("config/global", "soulsToUnlock", 5),
        ("config/base/smithy", "upgrade", 4),
        ("config/base/smithy", "craft", 4),
        ("config/base/dungeons", "free_attempts", 7),
    ];

    public IEnumerable<string> Run(JsonElement balance)
    {
        foreach ((string section, string list, int size) in s_All)
            foreach ((_, JsonElement found) in BalanceTree.Walk(balance, section))
                if (found.GetProperty(list).GetArrayLength() != size)
                    yield return $"{section}/{list}: {found.GetProperty(list).GetArrayLength()} entries, not {size}";
    }
}
