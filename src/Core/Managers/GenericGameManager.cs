namespace Tyrmoria.Core;

/// <summary>Knows every manager and resets them together when the game starts anew without the program ending.</summary>
public sealed class GenericGameManager
{
    readonly List<IGameManager> m_Managers = [];

    GenericGameManager() { }

    public static GenericGameManager Instance { get; } = new();

    public void AddManager(IGameManager manager) => m_Managers.Add(manager);

    /// <summary>
    /// In the order of registration. If one manager fails, the others must still forget the previous player, and the game must still start anew.
    /// </summary>
    public void ResetAll()
    {
        m_Managers.RemoveAll(manager => manager is Behaviour { IsDestroyed: true });
        for (int i = 0; i < m_Managers.Count; i++) FrameLoop.Guard(m_Managers[i].Reset, $"Resetting {m_Managers[i].GetType().Name}");
    }
}
