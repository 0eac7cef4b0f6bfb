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

    /// <summary>Its name in the painting.</summary>
    protected virtual string Picture => GetBuildingType().ToString();

    protected abstract string TitleTerm { get; }

    /// <summary>What a tap opens, by its registered name; none opens nothing.</summary>
    protected virtual string? Screen => BuildingScreens.Of(GetBuildingType());

    /// <summary>Puts it where the painting shows it.</summary>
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

    /// <summary>A building that opens nothing yet doesn't promise anything either.</summary>
    protected bool HasScreen => Screen is { } screen && Navigator.Current.CanOpen(screen);

    protected virtual bool NeedsHighlight() => ScreenMarks.Highlights.IsShown(Screen);

    protected void RefreshHighlight() => View.Highlight(IsRepaired() && HasScreen && NeedsHighlight());

    /// <summary>A press would only tell why it opens nothing.</summary>
    protected virtual bool IsClosed => IsRepaired() ? !HasScreen : !Helper.IsBuildingUnlocked(GetBuildingType());

    /// <summary>
    /// From afar a finished house looks open, and a ruin as if one could begin. Whatever opens a building while the player is in
    /// the castle was done in a dialog.
    /// </summary>
    [Listens(typeof(BaseDialog), nameof(BaseDialog.OnDialogHide))]
    void ShowLock() => View.ShowLock(IsClosed);

    /// <summary>What it says while it opens nothing.</summary>
    protected virtual string ClosedTerm => "soon_in_the_game_hint";

    /// <summary>Opens what stands, and repairs what doesn't.</summary>
    public void Enter()
    {
        if (IsRepaired()) OnClickBuilding();
        else RepairBuilding();
    }

    /// <summary>What its screen shows first; none: as it likes.</summary>
    protected virtual object? Wanted => null;

    /// <summary>What a tap on the standing building does.</summary>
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
        // Who changes his mind lets go beside the building.
        bool isTap = m_ClickEnabled && !World.CastleCamera.IsPanning && pointer.Hit == Object;
        m_ClickEnabled = false;
        if (!isTap) return;
        Enter();
        TutorialManager.Instance.UpdateStep(TutorialStepType.ClickBaseBuilding);
    }
}
