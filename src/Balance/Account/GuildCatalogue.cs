/*
 * Reads what a guild can choose or open: countries, emblems and chests. Each record fills itself
 * from its JSON element in Init, and each storage names the table it belongs to. The storages of
 * countries and emblems also remember one record as the default while the table is being read.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A country that a guild can choose.</summary>
public sealed class CountryData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public string? Flag { get; private set; }

    public bool Init(JsonElement json)
    {
        // The "!" only silences the compiler: a record without an id gets null here.
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        Flag = json.TextOrNone("flag");
        return true;
    }

    public string? GetFlagIconPath() => Flag;
}

public sealed class CountriesDataStorage() : BaseDataStorage<CountryData, CountriesDataStorage>("guild_countries")
{
    /// <summary>The first of the table.</summary>
    public CountryData? DefaultCountry { get; private set; }

    /// <summary>
    /// Only the first call assigns, so the order of the records in the table decides the default.
    /// With an empty table it stays null.
    /// </summary>
    protected override void DataStorageObjectReaded(CountryData country) => DefaultCountry ??= country;
    /// <summary>
    /// Without this, the assignment above would keep the country of the earlier reading when the
    /// table is read again.
    /// </summary>
    protected override void OnReset() => DefaultCountry = null;
}

/// <summary>A guild's emblem.</summary>
public sealed class GuildIconData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Path { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Path = json.TextOrNone("path");
        return true;
    }

    public string? GetIconPath() => Path;
}

public sealed class GuildIconsDataStorage() : BaseDataStorage<GuildIconData, GuildIconsDataStorage>("guild_avatars")
{
    /// <summary>The first of the table.</summary>
    public GuildIconData? DefaultIcon { get; private set; }

    /// <summary>
    /// As with the countries, moving another emblem to the top of the table changes the default.
    /// </summary>
    protected override void DataStorageObjectReaded(GuildIconData icon) => DefaultIcon ??= icon;
    /// <summary>
    /// Lets the next reading choose its own first emblem.
    /// </summary>
    protected override void OnReset() => DefaultIcon = null;
}

/// <summary>A chest that a guild opens with the keys its members collect.</summary>
public sealed class GuildChestsData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? LootboxId { get; private set; }
    public int Keys { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        LootboxId = json.TextOrNone("lootbox_id");
        Keys = json.GetInt("keys_to_open");
        return true;
    }
}

public sealed class GuildChestsDataStorage() : BaseDataStorage<GuildChestsData, GuildChestsDataStorage>("guild_chests");
