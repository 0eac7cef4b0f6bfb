using System.Numerics;
using Tyrmoria.Client;

namespace Tyrmoria.Game;

/// <summary>The world at different distances.</summary>
sealed class MapPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () => Open(), 2);
        Add("far", static () => Open(static view => view.SetZoom(100)), 2);
        Add("near", static () => Open(static view => view.SetZoom(0)), 2);
        Add("marsh", static () => Open(static view => view.SetPosition(new Vector2(13, 7))), 2);
        Add("no siege", static () => Open(static _ => { }, isPeace: true), 2);
        Add("vale", static () => Open(static view => view.SetPosition(new Vector2(6, 2.5f))), 2);
    }

    static void Open(Action<MapCamera>? look = null, bool isPeace = false)
    {
        SampleSiege.Enter(isPeace: isPeace);
        Map map = MapScene.Create();
        if (look is not null) Later.Do(0.1f, () => look(map.m_MapCamera));
    }
}
