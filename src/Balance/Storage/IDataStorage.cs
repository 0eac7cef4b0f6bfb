using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>One table of the balance, held in memory.</summary>
public interface IDataStorage
{
    /// <summary>The table's key in the balance document.</summary>
    string GetDeployName();

    /// <summary>Reads the table. Does nothing if the table is already filled: a new balance needs <see cref="Reset"/> first.</summary>
    void Init(JsonElement table);

    void Reset();
}
