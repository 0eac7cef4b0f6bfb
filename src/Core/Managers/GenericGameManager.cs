namespace Tyrmoria.Core;

/// <summary>Knows every manager and resets them together when the game starts anew without the program ending.</summary>
public sealed class GenericGameManager
{
    readonly List<IGameManager> m_Managers = [];

    GenericGameManager() { }

    public static GenericGameManager Instance { get; } = new();

    public void AddManager(IGameManager manager) => m_Managers.Add(manager);

    /// <summary>In the order of registration. A failing manager must not leave the others with the previous player's data.</summary>
    public void ResetAll()
    {
        m_Managers.RemoveAll(manager => manager is Behaviour { IsDestroyed: true });
        List<Exception> failures = [];
        for (int i = 0; i < m_Managers.Count; i++)
        {
            try { m_Managers[i].Reset(); }
            catch (Exception exception) { failures.Add(new InvalidOperationException($"{m_Managers[i].GetType().Name} could not be reset", exception)); }
        }
        if (failures.Count > 0) throw new AggregateException(failures);
    }
}
