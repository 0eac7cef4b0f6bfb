namespace Tyrmoria.Core;

/// <summary>A plain manager: made on first use, then the same object for the rest of the run.</summary>
public abstract class GameManagerSingleton<TManager> where TManager : class, IGameManager, new()
{
    static TManager? m_Instance;

    public static TManager Instance
    {
        get
        {
            if (m_Instance is null)
            {
                m_Instance = new TManager();
                GenericGameManager.Instance.AddManager(m_Instance);
            }
            return m_Instance;
        }
    }
}
