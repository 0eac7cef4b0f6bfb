using System.Collections;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Tyrmoria.LocalServer;

/// <summary>The records of one dictionary as they lie in the file.</summary>
sealed class StoredRecords
{
    readonly PlayerStore m_Store;
    readonly string m_Owner, m_Name;
    readonly IDictionary m_Records;
    readonly Dictionary<string, byte[]?> m_Stored = [];

    /// <summary>Fills the dictionary from the file.</summary>
    public StoredRecords(PlayerStore store, string owner, string part, object of, PropertyInfo property)
    {
        (m_Store, m_Owner, m_Name) = (store, owner, $"{part}.{property.Name}");
        m_Records = (IDictionary)property.GetValue(of)!;
        Type type = property.PropertyType.GenericTypeArguments[1];
        foreach ((string id, byte[] document) in store.ReadRecords(owner, m_Name))
        {
            try { m_Records[id] = StoredDocument.Read(type, document); }
            catch (JsonException exception)
            {
                // The record stays in the file, so that a later version can repair it.
                Log.Error($"'{id}' of {m_Name} of '{owner}' cannot be read", exception);
                continue;
            }
            m_Stored[id] = document;
        }
    }

    public static IEnumerable<PropertyInfo> PropertiesOf(Type part) =>
        part.GetProperties().Where(static property => property.IsDefined(typeof(StoredOneByOneAttribute)));

    /// <summary>Writes the records that have changed. Returns whether there were any.</summary>
    public bool Save()
    {
        bool hasChanged = false;
        foreach (DictionaryEntry entry in m_Records)
        {
            string id = (string)entry.Key;
            ref byte[]? stored = ref CollectionsMarshal.GetValueRefOrAddDefault(m_Stored, id, out _);
            if (!StoredDocument.Renew(entry.Value!, ref stored)) continue;
            m_Store.WriteRecord(m_Owner, m_Name, id, stored!);
            hasChanged = true;
        }
        if (m_Stored.Count == m_Records.Count) return hasChanged;
        foreach (string id in m_Stored.Keys.Where(id => !m_Records.Contains(id)).ToArray())
        {
            m_Store.DeleteRecord(m_Owner, m_Name, id);
            m_Stored.Remove(id);
        }
        return true;
    }
}
