/*
 * Links a sound's id to the path of its file; Init accepts each record of the "sounds" table, even
 * one without a path.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class SoundData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Path { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Path = json.TextOrNone("file");
        return true;
    }
}

public sealed class SoundsDataStorage() : BaseDataStorage<SoundData, SoundsDataStorage>("sounds");
