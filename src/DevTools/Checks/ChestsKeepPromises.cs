using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Screens show a chest's money as "~3, 100%". So there must always be some in it, and the amount must not vary much.</summary>
sealed class ChestsKeepPromises : ICheck
{
    const int MostTimes = 3;

    public IEnumerable<string> Run(JsonElement balance) =>
        from chest in LootboxesDataStorage.Instance.Records
        from money in new[] { (Name: "gold", Least: chest.GoldMin, Most: chest.GoldMax), (Name: "crystals", Least: chest.CrystalsMin, Most: chest.CrystalsMax) }
        where money.Most > money.Least * MostTimes
        select $"lootboxes of '{chest.Id}': {money.Least} to {money.Most} {money.Name} is no promise";
}
