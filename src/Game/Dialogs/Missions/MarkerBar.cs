namespace Tyrmoria.Game;

/// <summary>Marks that divide a bar into equal parts and go out as it empties.</summary>
public sealed class MarkerBar : Behaviour
{
    [FromLayout] Icon[] m_Markers = null!;

    public void SetProgress(float progress01)
    {
        float reached = float.IsNaN(progress01) ? 0 : Math.Clamp(progress01, 0, 1) * (m_Markers.Length + 1);
        for (int i = 0; i < m_Markers.Length; i++) m_Markers[i].Look = reached >= i + 1 ? IconLook.Normal : IconLook.Empty;
    }
}
