namespace Tyrmoria.Game;

/// <summary>A door of a floor. It is open if the player has won there, and grey if it can't be chosen yet, or no more.</summary>
public sealed class TowerMissionObject : Behaviour
{
    /// <summary>After this number of floors, the doors look different.</summary>
    public const int DoorSpriteChangePeriod = 50;
    public const int DoorKinds = 3;

    [FromLayout] Icon m_ItemBackground = null!;
    [FromLayout] Icon m_Gift = null!;
    [FromLayout] Icon m_Lock = null!;
    [FromLayout] Widget m_FirstWin = null!;
    [FromLayout] Widget m_Chosen = null!;
    [FromLayout] Plaque m_MissionNumberText = null!;

    TowerStageData? m_StageData;

    public static DialogEvent<TowerStageData> OnClickItem { get; } = new();

    static TowerInfo Tower => PlayerProfile.Instance.Tower;

    static bool CanChoose(TowerStageData stage) => Tower.IsTowerStageAvailable(stage) && !(stage.IsBonusStage() && Tower.IsTowerStageCompleted(stage));

    public static int DoorKind(int floor) => Math.Min(floor / DoorSpriteChangePeriod, DoorKinds - 1);

    public void SetupObject(TowerStageData stage, bool isChosen)
    {
        m_StageData = stage;
        bool isCompleted = Tower.IsTowerStageCompleted(stage);
        m_MissionNumberText.Text = stage.IsBonusStage() ? Localization.Get("tab_bonus") : Localization.Format("tower_floor", stage.Order + 1);
        m_ItemBackground.Drawing = $"tower_{(isCompleted ? "open" : "door")}_{DoorKind(stage.Order) + 1}";
        m_ItemBackground.Look = CanChoose(stage) ? IconLook.Normal : IconLook.Grey;
        m_Gift.SetActive(stage.IsBonusStage() && !isCompleted);
        m_Lock.SetActive(!Tower.IsTowerStageAvailable(stage) && !stage.IsBonusStage());
        // Marks a reward for the first victory that is still to be won. A player who has taken
        // the gift beside this door has passed it, and would never look for that reward.
        m_FirstWin.SetActive(stage.FirstWinLootbox is not null && Tower.IsTowerStageAvailable(stage) && !isCompleted);
        m_Chosen.SetActive(isChosen);
    }

    public void OnClick()
    {
        if (m_StageData is { } stage && CanChoose(stage)) OnClickItem.Raise(this, stage);
    }
}
