using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>
/// The records of one table by their id, in the order of the table. There is one storage of each kind. Records stay valid after the storage was reset.
/// </summary>
public abstract class BaseDataStorage<TDataObj, TStorage> : IDataStorage
    where TDataObj : class, IDataStorageObject, new()
    where TStorage : BaseDataStorage<TDataObj, TStorage>, new()
{
    static TStorage? m_Instance;

    readonly OrderedDictionary<string, TDataObj> m_Data = [];
    readonly string m_DeployName;
    bool m_Inited;

    protected BaseDataStorage(string deployName)
    {
        m_DeployName = deployName;
        DataStorageManager.Instance.AddStorage(this);
    }

    public static TStorage Instance => m_Instance ??= new TStorage();

    /// <summary>The records in the order of the table, without allocating a list.</summary>
    public OrderedDictionary<string, TDataObj>.ValueCollection Records => m_Data.Values;

    public virtual string GetDeployName() => m_DeployName;

    public TDataObj? GetById(string? id) => id is not null && m_Data.TryGetValue(id, out TDataObj? record) ? record : null;

    /// <summary>A new list of all records in the order of the table.</summary>
    public List<TDataObj> GetData() => [.. m_Data.Values];

    public bool HasData([NotNullWhen(true)] string? id) => !string.IsNullOrEmpty(id) && m_Data.ContainsKey(id);

    public virtual void Init(JsonElement table)
    {
        if (m_Inited) return;
        if (table.ValueKind != JsonValueKind.Array) throw new BalanceException(m_DeployName, null, "the table is missing or no array");

        m_Data.EnsureCapacity(table.GetArrayLength());
        int row = 0;
        foreach (JsonElement element in table.EnumerateArray())
        {
            TDataObj record = new();
            try
            {
                if (element.ValueKind != JsonValueKind.Object) throw new FormatException("not an object");
                if (record.Init(element))
                {
                    Add(record.Id, record);
                    DataStorageObjectReaded(record);
                }
            }
            catch (Exception exception) when (exception is not BalanceException)
            {
                throw new BalanceException(m_DeployName, record.Id ?? $"row {row}", exception.Message, exception);
            }
            row++;
        }
        DataStorageInited();
        m_Inited = true;
    }

    public virtual void Reset()
    {
        m_Data.Clear();
        m_Inited = false;
        OnReset();
    }

    protected void Add(string id, TDataObj record)
    {
        if (id is null) throw new FormatException("'id' is missing");
        if (!m_Data.TryAdd(id, record)) throw new FormatException("the id stands there twice");
    }

    /// <summary>Called after each accepted record.</summary>
    protected virtual void DataStorageObjectReaded(TDataObj record) { }

    /// <summary>Called once, after the whole table.</summary>
    protected virtual void DataStorageInited() { }

    protected virtual void OnReset() { }
}
