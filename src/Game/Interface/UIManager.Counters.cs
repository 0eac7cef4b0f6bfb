using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The scene's own controls at the top and bottom edge, which slide out while something large covers the picture.</summary>
public sealed partial class UIManager
{
    /// <summary>The dialog that tells a story over the scene.</summary>
    const string Story = "StoryDialogueDialog";

    /// <summary>The scene says which they are; it may have none.</summary>
    public Widget? TopGroup { get; set; }
    public Widget? BottomGroup { get; set; }

    /// <summary>They are booked already: coins fly to the counter, if it can be seen.</summary>
    /// <param name="from">where they come from; none: the middle of the window</param>
    public void AddGoldAnimated(long amount, Widget? from = null) => AddAnimated(HudResourceType.Gold, amount, from);
    public void AddGemsAnimated(long amount, Widget? from = null) => AddAnimated(HudResourceType.Crystals, amount, from);

    void AddAnimated(HudResourceType type, long amount, Widget? from)
    {
        if (amount > 0 && m_ResourcesHud is { Object.ActiveInTree: true } hud) hud.AddCurrency(type, amount, from);
    }

    static (float Top, float Bottom) Distances => Scenes.ActiveName == SceneNames.Castle ? (267, 400) : (100, 167);

    /// <summary>Only a story is told, or nothing is open: the scene's controls would be seen behind it.</summary>
    public bool NeedHideHUDAnimated() =>
        TopGroup is not null && BottomGroup is not null && !m_Dialogs.Values.Any(static dialog => dialog.IsShown() && dialog.GetType().Name != Story);

    public Sequence HideHUDAnimated(float disappearTime) => Slide(true, true, 1, disappearTime);
    public Sequence ShowHUDAnimated(float appearTime) => Slide(true, true, 0, appearTime);
    public void HideHUD(bool top, bool bottom) => Slide(top, bottom, 1, 0);
    public void ShowHUD(bool top, bool bottom) => Slide(top, bottom, 0, 0);

    Sequence Slide(bool top, bool bottom, float away, float seconds)
    {
        Sequence way = new();
        if (top) Add(TopGroup, -Distances.Top);
        if (bottom) Add(BottomGroup, Distances.Bottom);
        return way;

        void Add(Widget? group, float distance)
        {
            if (group is null) return;
            Vector2 place = new(0, away * distance);
            if (seconds <= 0) group.Offset = place;
            else way.Insert(0, Tweens.To(seconds, () => group.Offset, value => group.Offset = value, place).WithEase(Ease.OutQuad).OwnedBy(group));
        }
    }
}
