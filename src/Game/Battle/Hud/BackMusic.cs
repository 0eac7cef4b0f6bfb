using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>The scene's looping music.</summary>
sealed class BackMusic : Behaviour
{
    public void SetMusicPath(string path) { }
    public void Play(bool force) { }
    public void Stop(bool force, Action? stopCallback) => stopCallback?.Invoke();
}
