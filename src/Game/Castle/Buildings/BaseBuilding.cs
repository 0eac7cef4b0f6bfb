using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>
/// A building of the castle. A tap repairs it as soon as its mission is won, and later opens its screen; one whose screen
/// doesn't exist yet says so.
/// </summary>
abstract partial class BaseBuilding : Behaviour, IPointerDownHandler, IPointerUpHandler, IDragHandler, IPointerEnterHandler, IPointerExitHandler
{
    /// <summary>A press that moved further than this, in squared pixels, is no tap even if the view stood still.</summary>
    const float BuildingDragDelta = 160000;

    public static event Action? OnBuildingRepaired;

    Vector2 m_OnPointerDownPos;
    bool m_IsInteractable = true, m_ClickEnabled;

    protected CastleWorld World { get; private set; } = null!;
    protected BuildingView View { get; private set; } = null!;

    /// <summary>The lesson in which this building may be repaired.</summary>
    protected virtual TutorialGroupType TutorialGroupToRepairBuilding => TutorialGroupType.Unknown;

    public abstract BaseBuildingType GetBuildingType();

    /// <summary>The name of the building in the painting.</summary>
    protected virtual string Picture => GetBuildingType().ToString();

    protected abstract string TitleTerm { get; }

    /// <summary>The registered name of the screen that a tap opens, or null.</summary>
    protected virtual string? Screen => BuildingScreens.Of(GetBuildingType());

    /// <summary>Places the building where the painting shows it.</summary>
    public static void Create(BaseBuilding building, CastleWorld world)
    {
        string picture = building.Picture;
        Node place = new(picture, world.Marks) { Position = world.Painting.Buildings.First(found => found.Name == picture).Foot };
        (building.World, building.View) = (world, new BuildingView(world, picture, place));
        place.Add(building);
    }

    static PlayerProfile Player => PlayerProfile.Instance;

    public virtual bool IsRepaired() => Player.Base?.IsBuildingRepaired(GetBuildingType()) ?? false;

    /// <summary>The stage that the building's picture shows.</summary>
    protected virtual BuildingStage Stage => IsRepaired() ? BuildingStage.Finished : BuildingStage.Ruined;

    public string GetBuildingName() => Localization.Get(TitleTerm);

    public void Measure() => View.Measure();

    public void BringIntoView()
    {
        View.Measure();
        World.CastleCamera.MoveTo(CastleWorld.ToWorldX(((Node)Object).Position.X));
    }

    protected virtual void OnActivate() { }
    protected virtual void OnDeactivate() { }
    protected virtual void OnRepairBegun() { }
    protected virtual void OnRepair()
    {
        SetNotification();
        ShowLock();
    }

    protected virtual void OnStart() => SetNotification();
    protected void SetNotification() => View.ShowNotification(IsRepaired() && HasScreen && HasNotification());
    protected virtual bool HasNotification() => ScreenMarks.Badges.IsShown(Screen);
    protected void HideNotification() => View.ShowNotification(false);

    protected override void OnEnabled() => OnActivate();
    protected override void OnDisabled() => OnDeactivate();

    [Listens(typeof(ScreenMarks), nameof(ScreenMarks.Badges), nameof(ScreenMarks.OnChanged))]
    void OnBadgeChanged(string screen)
    {
        if (screen == Screen) SetNotification();
    }

    protected override void Start()
    {
        View.SetTitle(GetBuildingName());
        View.ShowStage(Stage);
        if (!IsRepaired()) PlaceRepairHammer();
        HideNotification();
        ShowLock();
        OnStart();
        RefreshHighlight();
    }

    [Listens(typeof(ScreenMarks), nameof(ScreenMarks.Highlights), nameof(ScreenMarks.OnChanged))]
    void OnHighlightChanged(string screen)
    {
        if (screen == Screen) RefreshHighlight();
    }

    /// <summary>Whether the building's screen exists. Without it the building shows neither a badge nor a highlight.</summary>
    protected bool HasScreen => Screen is { } screen && Navigator.Current.CanOpen(screen);

    protected virtual bool NeedsHighlight() => ScreenMarks.Highlights.IsShown(Screen);

    protected void RefreshHighlight() => View.Highlight(IsRepaired() && HasScreen && NeedsHighlight());

    /// <summary>Whether the building shows a padlock, because a tap would only tell why it doesn't open.</summary>
    protected virtual bool IsClosed => IsRepaired() ? !HasScreen : !Helper.IsBuildingUnlocked(GetBuildingType());

    /// <summary>
    /// Without the padlock a closed building would look open, and a locked ruin as if it could be repaired. It is updated whenever a dialog closes, because
    /// everything that opens a building while the player is in the castle is done in a dialog.
    /// </summary>
    [Listens(typeof(BaseDialog), nameof(BaseDialog.OnDialogHide))]
    void ShowLock() => View.ShowLock(IsClosed);

    /// <summary>The key of the text that a tap shows while the building opens nothing.</summary>
    protected virtual string ClosedTerm => "soon_in_the_game_hint";

    /// <summary>Opens a repaired building, and repairs a ruin.</summary>
    public void Enter()
    {
        if (IsRepaired()) OnClickBuilding();
        else RepairBuilding();
    }

    /// <summary>What the building's screen shows first, or null for its usual content.</summary>
    protected virtual object? Wanted => null;

    /// <summary>What a tap on the repaired building does.</summary>
    protected virtual void OnClickBuilding()
    {
        View.Highlight(false);
        if (HasScreen) Navigator.Current.Open(Screen!, Wanted);
        else Greet();
    }

    protected void Greet()
    {
        View.Greet();
        Navigator.Tell(ClosedTerm);
    }

    public void OnPointerEnter(PointerEvent pointer) => View.PointAt(m_IsInteractable);
    public void OnPointerExit(PointerEvent pointer) => View.PointAt(false);

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!m_IsInteractable) return;
        m_ClickEnabled = InputState.Touches.Length < 2;
        m_OnPointerDownPos = pointer.Position * Interface.Scale;
        View.Touch(m_ClickEnabled);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!m_IsInteractable || !m_ClickEnabled) return;
        if (!World.CastleCamera.IsPanning && Vector2.DistanceSquared(pointer.Position * Interface.Scale, m_OnPointerDownPos) <= BuildingDragDelta) return;
        m_ClickEnabled = false;
        View.Touch(false);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (!m_IsInteractable) return;
        View.Touch(false);
        // The player can decide otherwise and release the press beside the building.
        bool isTap = m_ClickEnabled && !World.CastleCamera.IsPanning && pointer.Hit == Object;
        m_ClickEnabled = false;
        if (!isTap) return;
        Enter();
        TutorialManager.Instance.UpdateStep(TutorialStepType.ClickBaseBuilding);
    }
}
