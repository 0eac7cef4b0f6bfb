using System.Text.Json;

namespace Tyrmoria.LocalServer;

/// <summary>
/// What the features keep of one owner: a player, or the world. Each has a document of its own, read when it is asked for and
/// written when it differs from what lies in the file.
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

    /// <summary>
    /// A feature's part. Who has none yet, a new player or one from before the feature, gets it as it begins.
    /// </summary>
    public T Part<T>() where T : class => (T)Part(typeof(T));

    /// <summary>For a look and nothing else: what is changed in it isn't saved. Large parts take longer to compare than to read.</summary>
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
        // Known before it begins: two parts may begin with a look at each other.
        if (document is null) Begin(part);
        return page;
    }

    /// <summary>One that cannot be read would keep its player out for good. It is put aside, and the feature begins anew.</summary>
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

    /// <summary>Writes whatever has changed, and says whether anything had; most only read.</summary>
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
