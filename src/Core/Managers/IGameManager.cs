namespace Tyrmoria.Core;

/// <summary>Keeps state of the logged-in account.</summary>
public interface IGameManager
{
    /// <summary>Forgets all of it, so that the next start can fill the manager again.</summary>
    void Reset();
}
