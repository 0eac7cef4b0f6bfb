using System.Collections.Concurrent;
using System.Text.Json;
using Tyrmoria.Engine;
using Tyrmoria.Engine.Synthesis;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Places, effects, layouts and sounds contain only what the game understands: it would leave out the rest.</summary>
sealed class FilesCanBeRead : ICheck
{
    readonly ConcurrentQueue<string> m_Problems = [];

    public IEnumerable<string> Run(JsonElement balance)
    {
        Log.Written += Hear;
        ReadArt();
        ReadLayouts();
        Parallel.ForEach(SoundCatalogue.Names.Where(static name => !SoundCatalogue.IsMusic(name)), ReadSound);
        Log.Written -= Hear;
        return m_Problems;
    }

    void Hear(LogLevel level, string text)
    {
        if (level > LogLevel.Info) m_Problems.Enqueue(text);
    }

    static void ReadArt()
    {
        ArtLibrary art = ArtLibrary.Shared;
        foreach (string place in art.PlaceNames) new BackdropNode(place, null, art).DestroyNow();
        foreach (string effect in art.EffectNames) new EffectNode(effect, null, art).DestroyNow();
    }

    void ReadLayouts()
    {
        Layouts.Register(typeof(BaseDialog).Assembly);
        foreach (string name in Layouts.Names)
        {
            Layouts.Create(name, null, out IReadOnlyList<LayoutException> faults)?.DestroyNow();
            foreach (LayoutException fault in faults) m_Problems.Enqueue(fault.Message);
        }
    }

    void ReadSound(string name)
    {
        try { SoundCatalogue.Render(name, 0); }
        catch (SoundRecipeException fault) { m_Problems.Enqueue(fault.Message); }
    }
}
