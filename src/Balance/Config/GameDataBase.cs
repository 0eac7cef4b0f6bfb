using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A section of the configuration. Each load makes new ones, so a section never changes while it is used.</summary>
public abstract class GameDataBase(string configName)
{
    readonly string m_ConfigName = configName;

    /// <summary>Reads the section out of the object that holds it.</summary>
    public void Init(JsonElement parent)
    {
        if (!parent.TryGetProperty(m_ConfigName, out JsonElement section) || section.ValueKind != JsonValueKind.Object)
            throw new BalanceException("config", m_ConfigName, "the section is missing or no object");
        try
        {
            OnInit(section);
        }
        catch (Exception exception) when (exception is not BalanceException)
        {
            throw new BalanceException("config", m_ConfigName, exception.Message, exception);
        }
    }

    protected abstract void OnInit(JsonElement json);
}
