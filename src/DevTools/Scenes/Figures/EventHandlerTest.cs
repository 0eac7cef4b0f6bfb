using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Passes on the events of a figure's clips while they play, such as the moment in which a blow hits.</summary>
sealed class EventHandlerTest(Action<string> told)
{
    Figure? m_Figure;

    public void Listen(Figure? figure)
    {
        if (m_Figure is not null) m_Figure.EventReached -= Tell;
        m_Figure = figure;
        if (figure is not null) figure.EventReached += Tell;
    }

    void Tell(ClipEntry clip, ClipEvent reached) => told(reached.Name);
}
