namespace Tyrmoria.Game;

/// <summary>A door of a floor. An open one was won; through a grey one nobody gets yet, or nobody again.</summary>
public sealed class TowerMissionObject : Behaviour
{
    /// <summary>So many floors have doors of the same kind.</summary>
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
        // Whoever has taken the gift beside it has come past this door, and would never look for what still lies behind it.
        m_FirstWin.SetActive(stage.FirstWinLootbox is not null && Tower.IsTowerStageAvailable(stage) && !isCompleted);
        m_Chosen.SetActive(isChosen);
    }

    public void OnClick()
    {
        if (m_StageData is { } stage && CanChoose(stage)) OnClickItem.Raise(this, stage);
    }
}
