using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A row of the list beside the field, with three heroes. Those in the army are dimmed and have a check mark.</summary>
sealed class ScrollerCellView : ListCell
{
    static readonly SKColor s_Chosen = new(0x80, 0x80, 0x80);

    [FromLayout] BaseUnitPortrait[] Portraits = null!;
    [FromLayout] Sign[] m_Races = null!;
    [FromLayout] Widget[] CheckMarks = null!;
    [FromLayout] AdviceMark[] m_Advised = null!;

    PlayerArmyInfo? _armyInfo;
    Swap[] m_Swaps = [];

    public static DialogEvent<UnitInfo> OnClick { get; } = new();

    /// <param name="swaps">the advised exchanges</param>
    public void SetData(List<UnitInfo> units, int startIndex, PlayerArmyType armyType, Swap[] swaps)
    {
        m_Swaps = swaps;
        _armyInfo = PlayerProfile.Instance.GetArmy(armyType);
        for (int i = 0; i < Portraits.Length; i++)
        {
            UnitInfo? hero = units.ElementAtOrDefault(startIndex + i);
            Portraits[i].Object.SetActive(hero is not null);
            if (hero is not null) Portraits[i].Setup(hero);
            ((Widget)Portraits[i].Object.Parent!).Tip = hero?.GetName();
            m_Races[i].Drawing = hero?.GetData() is { } kind ? ResourcesHelper.GetRaceIcon(kind.Race, light: true) : null;
        }
        RefreshCellView();
    }

    public override void RefreshCellView()
    {
        for (int i = 0; i < Portraits.Length; i++)
        {
            bool isChosen = Portraits[i].UnitInfo is { } hero && Portraits[i].Object.ActiveSelf && (_armyInfo?.HasUnit(hero) ?? false);
            CheckMarks[i].SetActive(isChosen);
            UnitInfo? leaving = isChosen ? null : Array.Find(m_Swaps, swap => swap.Comes == Portraits[i].UnitInfo).Goes;
            m_Advised[i].Show(leaving is null ? null : "i_prev", leaving);
            ((Widget)Portraits[i].Object).Tint = isChosen ? s_Chosen : SKColors.White;
        }
    }

    void OnClickHero(Widget pressed)
    {
        if (Portraits.FirstOrDefault(portrait => portrait.Object == pressed || portrait.Object.Parent == pressed)?.UnitInfo is { } hero)
            OnClick.Raise(this, hero);
    }

    /// <summary>The hero who is shown at this position; null if he is in the army already.</summary>
    public UnitInfo? ReserveAt(Vector2 position) =>
        Portraits.FirstOrDefault(portrait => portrait.Object.ActiveInTree
            && ((Widget)portrait.Object).WorldBox.Contains(position.X, position.Y))?.UnitInfo is { } hero && _armyInfo?.HasUnit(hero) != true ? hero : null;

    /// <summary>The object that takes presses on this hero; null if the row doesn't show him.</summary>
    public SceneObject? PortraitOf(string? unitId) =>
        Portraits.FirstOrDefault(portrait => portrait.Object.ActiveSelf && portrait.UnitInfo?.GameDataId == unitId)?.Object.Parent;
}
