using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A title before a player's name, given as thanks for something.</summary>
public sealed class TitleData : IDataStorageObject
{
    public string Id { get; private set; } = null!;

    /// <summary>The localization term of a title is its id.</summary>
    public string Name => Id;

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        return true;
    }
}

public sealed class TitlesDataStorage() : BaseDataStorage<TitleData, TitlesDataStorage>("titles");
