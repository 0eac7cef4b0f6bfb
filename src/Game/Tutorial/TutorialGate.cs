namespace Tyrmoria.Game;

/// <summary>While a lesson points at something, a press reaches only that. A press beside it is simply lost.</summary>
static class TutorialGate
{
    /// <summary>An object whose drag was allowed may be dragged over anything.</summary>
    public static bool Allows(PointerEvent pointer, SceneObject hit) => pointer.Dragged is not null || Allows(hit);

    public static bool Allows(SceneObject hit)
    {
        TutorialManager lessons = TutorialManager.Instance;
        SceneObject? target = lessons.GetInteractionLockObject();
        return IsAboveLessons(hit) || (!lessons.NeedLockAllInput() && (target is null || TutorialTargets.Reaches(hit, target)));
    }

    /// <summary>Whether the object always works, whatever the lesson wants, such as the buttons of the panel for a lost connection.</summary>
    static bool IsAboveLessons(SceneObject hit)
    {
        for (SceneObject? at = hit; at is not null; at = at.Parent)
            if (at.Get<HudButton>() is { IsAboveLessons: true }) return !TutorialManager.Instance.NeedLockAllInput();
            else if (at is Canvas sheet) return sheet.Order > TutorialPage.AboveDialogs;
        return false;
    }
}
