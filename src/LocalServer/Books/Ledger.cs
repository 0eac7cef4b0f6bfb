using System.Text.Json;

namespace Tyrmoria.LocalServer;

/// <summary>
/// The data that all features store for one owner: a player, or the world. Each feature has a document of its own, which is read when it is first used and
/// written when it has changed.
/// </summary>
public abstract class Ledger(string owner, PlayerStore store, Func<DateTime> clock)
{
    sealed class Page(string name, object part, byte[]? stored, StoredRecords[] records)
    {
        public readonly string Name = name;
        public readonly object Part = part;
        public readonly StoredRecords[] Records = records;
        public byte[]? Stored = stored;
        public bool IsTouched;
    }

    readonly Dictionary<Type, Page> m_Pages = [];
    readonly List<Page> m_Touched = [];

    protected string Owner => owner;
    protected People People => store.People;
    protected DateTime Now => clock();

    /// <summary>A feature's part. If there is none yet, because the owner is new or the feature is, it is created with its initial values.</summary>
    public T Part<T>() where T : class => (T)Part(typeof(T));

    /// <summary>
    /// A part for reading only: changes to it may not be saved. This spares the comparison when saving, which takes longer than reading for large parts.
    /// </summary>
    protected T Look<T>() where T : class => m_Pages.TryGetValue(typeof(T), out Page? page) ? (T)page.Part : Part<T>();

    protected object Part(Type type)
    {
        if (!m_Pages.TryGetValue(type, out Page? page)) page = Open(type);
        if (!page.IsTouched) m_Touched.Add(page);
        page.IsTouched = true;
        return page.Part;
    }

    Page Open(Type type)
    {
        string name = FeatureCatalogue.StoredName(type);
        byte[]? document = store.ReadPart(owner, name);
        if (Read(type, document, name) is not { } part) (part, document) = (Activator.CreateInstance(type)!, null);
        StoredRecords[] records = [.. StoredRecords.PropertiesOf(type).Select(property => new StoredRecords(store, owner, name, part, property))];
        Page page = m_Pages[type] = new Page(name, part, document, records);
        // The page is stored before its part is initialised, because two parts may look at each other while they begin.
        if (document is null) Begin(part);
        return page;
    }

    /// <summary>Reads a part. If that fails, the document is set aside and the feature begins anew. Otherwise the player could never play again.</summary>
    object? Read(Type type, byte[]? document, string name)
    {
        try { return document is null ? null : StoredDocument.Read(type, document); }
        catch (JsonException exception)
        {
            Log.Error($"The part '{name}' of '{owner}' cannot be read and was put aside", exception);
            store.WritePart(owner, name + ".aside", document!);
            return null;
        }
    }

    protected abstract void Begin(object part);

    /// <summary>Called after a part that had changed was stored.</summary>
    protected virtual void OnStored(object part) { }

    /// <summary>Writes the parts that have changed. Returns whether there were any: most requests only read.</summary>
    internal bool Save()
    {
        bool hasChanged = false;
        foreach (Page page in m_Touched)
        {
            page.IsTouched = false;
            if (StoredDocument.Renew(page.Part, ref page.Stored))
            {
                store.WritePart(owner, page.Name, page.Stored!);
                OnStored(page.Part);
                hasChanged = true;
            }
            foreach (StoredRecords records in page.Records) hasChanged |= records.Save();
        }
        m_Touched.Clear();
        return hasChanged;
    }
}
