using System.Numerics;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// From time to time, the simulated player wants to get on: collects what is waiting, calls heroes, cares for the squad, and then fights the campaign's next
/// missions with Auto, as long as they are won.
/// </summary>
sealed class Ambition(WindowlessGame m_Game, Witness m_Witness, Random m_Dice, Action m_Settle)
{
    /// <summary>Longer than any fight of the campaign may last.</summary>
    const double LongestFight = 400, LongestWay = 20;
    const int MostFights = 6, Improvements = 3, MostCalls = 4, MostClaims = 8, MostDialogs = 12, Tries = 2;
    static readonly string[] s_Givers = ["Mail", "Quests", "GameProgress"];

    readonly HeroCare m_Care = new(m_Settle);
    readonly Finger m_Finger = new(m_Game);
    readonly SmithyMoves m_Smithy = new();

    public int Fights { get; private set; }

    static PlayerProfile Player => PlayerProfile.Instance;

    public void GoOn()
    {
        m_Witness.Remember("cares for the heroes, and goes on with the campaign");
        RepairBuildings();
        TakeLoot();
        foreach (string screen in s_Givers) Claim(screen);
        CallHeroes();
        Care();
        for (int i = 0, lost = 0; i < MostFights && lost < Tries; i++)
        {
            if (Fight()) Care();
            else lost++;
        }
        VisitBuilding();
    }

    /// <summary>Opens a building, because some lie far from the middle of the castle. What happens there is left to the player.</summary>
    void VisitBuilding()
    {
        BaseBuildingType[] open =
            [.. Enumerable.Range(0, (int)BaseBuildingType.expedition).Select(static type => (BaseBuildingType)type).Where(Player.Base.IsBuildingRepaired)];
        if (open.Length == 0 || Scenes.ActiveName != SceneNames.Castle) return;
        Navigator.Current.Open("CastleBuilding", open[m_Dice.Next(open.Length)]);
        m_Game.Run(2);
    }

    /// <summary>Presses highlighted buttons, as long as there are any.</summary>
    void Claim(string screen)
    {
        Navigator.Current.Open(screen);
        m_Game.Run(1);
        for (int i = 0; i < MostClaims && UIManager.Instance?.GetTopDialog() is { } dialog; i++)
        {
            if (new Reach().Things.Where(static thing => thing is Button { Style: ButtonStyle.Go })
                .Select(Reach.PlaceOf).FirstOrDefault(static place => place is not null) is not { } at) break;
            m_Finger.Press(at);
            m_Game.Run(1);
            if (Scenes.ActiveName == SceneNames.Castle && UIManager.Instance?.GetTopDialog() != dialog) m_Finger.Key(Key.Escape);
        }
        Leave();
    }

    void RepairBuildings()
    {
        for (BaseBuildingType building = BaseBuildingType.castle; building < BaseBuildingType.expedition; building++)
            if (Helper.IsBuildingUnlocked(building) && !Player.Base.IsBuildingRepaired(building))
            {
                Navigator.Current.Open("CastleBuilding", building);
                m_Game.RunUntil(() => Player.Base.IsBuildingRepaired(building), LongestWay);
                Leave();
            }
    }

    /// <summary>The squad grows mostly by the loot that it has found on the road.</summary>
    void TakeLoot()
    {
        Navigator.Current.Open("Campaign");
        Press("campaign.collect");
        Leave();
    }

    void CallHeroes()
    {
        if (!Player.Base.IsBuildingRepaired(BaseBuildingType.mage_tower)) return;
        string[] stones = [.. SoulStonesDataStorage.Instance.GetData().Select(static stone => stone.MaterialId)
            .OfType<string>().Where(static stone => Player.Inventory.GetMaterialsAmount(stone) > 0).Take(MostCalls)];
        foreach (string stone in stones)
        {
            Navigator.Current.Open("MageTower");
            Press($"summon.single:{stone}");
            Leave();
        }
    }

    void Care()
    {
        m_Care.Visit();
        for (int i = 0; i < Improvements && m_Smithy.Enhance(m_Dice); i++) m_Settle();
    }

    /// <returns>whether the player has won and is in the castle again</returns>
    bool Fight()
    {
        (Player.m_IsAutoBattleOn, Player.m_IsBattleSpeedUpped) = (true, true);
        bool isWon = false;
        void Notice(MissionInfo mission) => isWon = true;
        PlayerProfile.OnMissionCompleted += Notice;
        Navigator.Current.Open("Campaign");
        if (Press("campaign.next_mission") && m_Game.RunUntil(static () => Scenes.ActiveName == SceneNames.Battle, LongestWay) && Press("tactics.to_battle"))
        {
            Fights++;
            m_Game.RunUntil(static () => Scenes.ActiveName != SceneNames.Battle || UIManager.Instance?.IsAnyDialogShown() == true, LongestFight);
        }
        Leave();
        PlayerProfile.OnMissionCompleted -= Notice;
        return isWon && Scenes.ActiveName == SceneNames.Castle;
    }

    /// <summary>Closes everything that is open, with a look at each, until the player is in the castle.</summary>
    void Leave()
    {
        for (int i = 0; i < MostDialogs && !(Scenes.ActiveName == SceneNames.Castle && UIManager.Instance is { } screens && !screens.IsAnyDialogShown()); i++)
        {
            m_Game.Run(1);
            m_Finger.Key(Key.Escape);
        }
        m_Settle();
    }

    /// <summary>Presses the target as soon as it can be seen.</summary>
    bool Press(string target)
    {
        Vector2? at = null;
        if (!m_Game.RunUntil(() => (at = TutorialTargets.Find(target) is { } thing ? Reach.PlaceOf(thing) : null) is not null, LongestWay)) return false;
        m_Witness.Remember($"presses {target}");
        m_Finger.Press(at!.Value);
        return true;
    }
}
