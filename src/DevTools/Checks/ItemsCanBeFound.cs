using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Every item is given by some loot: otherwise no player would ever see it.</summary>
sealed class ItemsCanBeFound : ICheck
{
    public IEnumerable<string> Run(JsonElement balance)
    {
        HashSet<string?> given = [.. LootsDataStorage.Instance.Records.SelectMany(static loot => loot.m_Equipment).Select(static entry => entry.m_EquipmentId)];
        return EquipmentDataStorage.Instance.Records
            .Where(item => !given.Contains(item.Id)).Select(static item => $"equipments of '{item.Id}': no loot gives it");
    }
}
