namespace Tyrmoria.Game;

/// <summary>What the place of a mission is called, and what waits there.</summary>
public sealed class MissionStory : BehaviourOn<Slate>
{
    [FromLayout] Label m_Name = null!;
    [FromLayout] Label m_Text = null!;

    /// <param name="mission">none, or one without a place of its own, tells nothing</param>
    public void Show(MissionData? mission)
    {
        EpisodeData? place = EpisodesDataStorage.Instance.GetById(mission?.EpisodeId);
        Object.SetActive(place is not null);
        (m_Name.Text, m_Text.Text) = (Localization.Get(place?.Name ?? ""), Localization.Get(place?.Description ?? ""));
    }
}
