using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A record of the game's design data. It never changes once it is read.</summary>
public interface IDataStorageObject
{
    string Id { get; }

    /// <summary>Fills the record from its element of the table; false leaves it out of the table.</summary>
    bool Init(JsonElement json);
}
