using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Battle;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Here a tester gets whatever is needed, goes to any point of the game, and fights any enemies.</summary>
sealed partial class CheatsDialog : BaseDialog
{
    const float StatusSeconds = 2, StatusFade = 0.5f;

    [FromLayout] TextField m_What = null!;
    [FromLayout] DropDown m_MaterialsIdDropdown = null!;
    [FromLayout] TextField m_AddMaterialAmount = null!;
    [FromLayout] DropDown m_AddUnit = null!;
    [FromLayout] TextField m_AddUnitRank = null!;
    [FromLayout] DropDown m_CampaignMissionsDropdown = null!;
    [FromLayout] DropDown m_MissionDifficultyDropdown = null!;
    [FromLayout] DropDown m_TestMissionsDropdown = null!;
    [FromLayout] DropDown m_HeroRankUpId = null!;
    [FromLayout] TextField m_HeroRankUpRank = null!;
    [FromLayout] TextField m_TowerStageNumber = null!;
    [FromLayout] TextField m_LevelProfileInput = null!;
    [FromLayout] TextField m_TargetPvpRankInput = null!;
    [FromLayout] TextField m_PVPOpponentID = null!;
    [FromLayout] CheatQuestPanel m_Quests = null!;
    [FromLayout] Box m_Deeds = null!;
    [FromLayout] Label m_StatusText = null!;

    MaterialData[] m_Materials = [];
    UnitData[] m_Units = [];
    UnitInfo[] m_Heroes = [];
    MissionData[] m_Missions = [];
    Tween? m_StatusAnimation;

    /// <summary>The buttons for testers. A feature adds a line: a name, and an action.</summary>
    public static List<(string Name, Action Do)> Deeds { get; } =
    [
        ("To the castle", static () => UIManager.Instance?.LoadScene(SceneNames.Castle)),
        ("To the map", static () => UIManager.Instance?.LoadScene(SceneNames.Map)),
        ("Arena tickets", static () => Refill("tickets")),
        ("New finds", static () => Refill("scouts")),
        ("New offers", static () => Refill("offers")),
        ("New errands", NewErrands),
        ("Best items", EnhanceItems),
    ];

    static PlayerProfile Player => PlayerProfile.Instance;
    MissionDifficulty Difficulty => (MissionDifficulty)m_MissionDifficultyDropdown.Value;
    MissionData Mission => m_Missions[m_CampaignMissionsDropdown.Value];

    protected override void InitDialog()
    {
        base.InitDialog();
        m_AddMaterialAmount.Text = "100";
        m_MissionDifficultyDropdown.SetOptions("Normal", "Hard", "VeryHard");
        m_MissionDifficultyDropdown.Value = 0;
        foreach ((string name, Action act) in Deeds) new Button(name, m_Deeds) { Text = name, Style = ButtonStyle.Quiet, Height = 38 }.Click.Add(act);
    }

    protected override void OnShow()
    {
        base.OnShow();
        m_StatusText.Text = "";
        // The game may have begun anew with another balance.
        m_Materials = [.. MaterialsDataStorage.Instance.Records.OrderBy(static material => material.Id, StringComparer.Ordinal)];
        m_Units = [.. UnitsDataStorage.Instance.GetAllHeroes().OrderBy(static hero => Localization.Get(hero.Name ?? ""), StringComparer.CurrentCulture)];
        m_Heroes = [.. Player.PlayerHeroes.Values.OrderBy(static hero => hero.GetName(), StringComparer.CurrentCulture)
            .ThenByDescending(static hero => hero.Rank).ThenByDescending(static hero => hero.Level)];
        m_Missions = [.. MissionsDataStorage.Instance.Records.Where(static mission => mission.GetMissionNumber() > 0)
            .OrderBy(static mission => mission.GetMissionNumber())];
        Fill(m_MaterialsIdDropdown, m_Materials.Select(static material => Localization.Get(material.Name ?? material.Id)));
        Fill(m_AddUnit, m_Units.Select(static hero => Localization.Get(hero.Name ?? hero.Id)));
        Fill(m_HeroRankUpId, m_Heroes.Select(static hero => $"{hero.GetName()}, rank {hero.Rank}, level {hero.Level}"));
        Fill(m_CampaignMissionsDropdown,
            m_Missions.Select(static mission => $"{mission.GetMissionNumber()} : {Localization.Get(mission.m_NameLocalizationKey ?? mission.Id)}"));
        Fill(m_TestMissionsDropdown, TestFight.All.Select(static fight => fight.Name));
        m_Quests.Refresh();
    }

    static void Fill(DropDown list, IEnumerable<string> options)
    {
        int before = list.Value;
        list.SetOptions(options);
        list.Value = Math.Clamp(before, 0, list.Options.Count - 1);
    }

    /// <summary>Shows a text for a moment, and fades it out.</summary>
    public void ShowNotification(string text)
    {
        m_StatusAnimation?.Kill();
        (m_StatusText.Text, m_StatusText.Alpha) = (text, 1);
        m_StatusAnimation = m_StatusText.FadeTo(0, StatusFade).After(StatusSeconds).InRealTime();
    }

    /// <summary>Locks everything until the server has answered. Then the game restarts, or the dialog says why not.</summary>
    void Ask(Action<Action> send)
    {
        Waiting.Hold();
        send(() =>
        {
            Waiting.End();
            ShowNotification("The server doesn't understand that");
        });
    }

    static void Refill(string what) => UIManager.Instance?.GetDialog<CheatsDialog>()?.Ask(refused => DevRequests.Refill(what, refused));

    /// <summary>The board is stored on this machine, the time of its last chest on the server.</summary>
    static void NewErrands()
    {
        AdOffersManager.Instance.Reset();
        File.Delete(AdOffersManager.SavePath);
        Refill("errands");
    }

    static void EnhanceItems() => UIManager.Instance?.GetDialog<CheatsDialog>()?.Ask(static refused =>
        new TestEnhanceItems(Player.Inventory.GetEquipmentItems(false, true)).Run(static () => UIManager.Instance?.RestartGame(), refused));

    void OnClickGive()
    {
        if (m_What.Text.Trim() is { Length: > 0 } what) OnClickGive(what);
    }

    void OnClickGive(string what) => Ask(refused => DevRequests.Give(what, refused));

    void AddMaterial()
    {
        if (Number(m_AddMaterialAmount) is { } amount) OnClickGive($"{m_Materials[m_MaterialsIdDropdown.Value].Id} x{amount}");
        else ShowNotification("wrong amount");
    }

    void ResetMaterials()
    {
        string material = m_Materials[m_MaterialsIdDropdown.Value].Id;
        if (Player.Inventory.GetMaterialsAmount(material) is > 0 and var amount) OnClickGive($"{material} x-{amount}");
        else ShowNotification("no materials in inventory");
    }

    void OnClickAddUnit() => OnClickGive(m_Units[m_AddUnit.Value].Id + (Number(m_AddUnitRank) is { } rank ? $" rank {rank}" : ""));
    void OnClickResetGold() => OnClickGive($"gold x-{Player.Gold}");
    void OnClickResetGems() => OnClickGive($"crystals x-{Player.Gems}");

    void Reach(string what, int? number)
    {
        if (number is null) ShowNotification("That is no number");
        else Ask(refused => DevRequests.Reach(new() { [what] = number }, refused));
    }

    void OnClickReachMission() =>
        Ask(refused => DevRequests.Reach(new() { ["mission"] = Mission.GetMissionNumber(), ["difficulty"] = (int)Difficulty }, refused));
    void OnClickReachFloor() => Reach("tower", Number(m_TowerStageNumber));
    void OnClickProfileLevelSet() => Reach("level", Number(m_LevelProfileInput));

    void HeroRankUp()
    {
        if (Number(m_HeroRankUpRank) is not { } rank) ShowNotification("That is no number");
        else if (m_Heroes.Length > 0) Ask(refused => DevRequests.Reach(new() { ["hero"] = m_Heroes[m_HeroRankUpId.Value].m_DbId, ["rank"] = rank }, refused));
    }

    static int? Number(TextField field) => int.TryParse(field.Text.Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : null;

    void OnClickStartCampaignMission() => TestFight.Start(new CampaignMissionConfig(Mission, Difficulty));
    void OnClickStartMission() => TestFight.Start(TestFight.All[m_TestMissionsDropdown.Value].Make());

    void OnClickWinBattle()
    {
        Waiting.Hold();
        StartRoutine(WinnerRoutine(Mission.GetMissionNumber(), Difficulty));
    }

    /// <summary>
    /// Wins one mission after another, by the same calls as a fight, so that their rewards are seen on the way. If none can be won, the scene doesn't change.
    /// </summary>
    IEnumerator WinnerRoutine(int last, MissionDifficulty difficulty)
    {
        bool isAnyWon = false;
        while (Player.GetFirstUncompletedMissionData(difficulty) is { } mission
            && mission.GetMissionNumber() <= last && Player.IsMissionAvailable(mission, difficulty))
        {
            ShowNotification($"Unlocking mission number {mission.GetMissionNumber()}");
            bool isMissionCompleted = false;
            CheatWinBattle(mission, () => isMissionCompleted = true, difficulty);
            while (!isMissionCompleted) yield return null;
            isAnyWon = true;
        }
        Waiting.End();
        if (!isAnyWon)
        {
            ShowNotification("Nothing can be won up to there");
            yield break;
        }
        // The tester hasn't seen these victories, and doesn't want to be congratulated on them later.
        Player.WasLevelUpped = false;
        UIManager.Instance?.LoadScene(SceneNames.Castle);
    }

    public static void CheatWinBattle(MissionData mission, Action callback, MissionDifficulty difficulty) =>
        CampaignBattles.Start(mission, difficulty, null, () =>
            CampaignBattles.Win(mission, difficulty, mission.GetStagesAmount(difficulty), _ => callback()));

    /// <summary>A tester who has no Arena yet isn't taken to the castle: that would interrupt the lesson.</summary>
    void CheatWinArena()
    {
        if (Number(m_TargetPvpRankInput) is not { } target) return;
        if (!Player.IsPvPAvailable())
        {
            ShowNotification(MissionsDataStorage.Instance.OpensAfter(GameData.Instance.PvPData.RequiredMission));
            return;
        }
        Waiting.Hold();
        PvpManager.Instance.TryUpdateSeasonInfo(() =>
        {
            if (PvpManager.Instance.IsSeasonActive()) StartRoutine(WinArena(target));
            else Waiting.End("pvp_is_not_available");
        }, Waiting.End);
    }

    /// <summary>Wins fights until the rating is reached, or the server refuses one.</summary>
    IEnumerator WinArena(int target)
    {
        bool goesOn = true;
        while (goesOn)
        {
            bool isAnswered = false;
            ShowNotification($"Rating {Player.PvpRank}");
            void End(bool isWon) => (isAnswered, goesOn) = (true, isWon && Player.PvpRank < target);
            if (Player.GetPvpTicketsAmount() <= 0) DevRequests.RefillTickets(() => Refuse());
            GameRequest.PvpGetOpponents(reply =>
            {
                if (reply["opponents"]?.AsArray() is not [.., JsonObject last]) End(false);
                else ArenaKind.Begin(new(new PvpOpponentInfo(last), 0, PvpBattleType.Default), [],
                    mission => ArenaKind.Finish(mission, true, null, _ => End(true), _ => Refuse()), _ => Refuse());
            }, _ => Refuse());
            bool Refuse()
            {
                End(false);
                return true;
            }
            while (!isAnswered) yield return null;
        }
        Waiting.End();
        UIManager.Instance?.LoadScene(SceneNames.Castle);
    }

    void OnClickSetupPVPOpponent()
    {
        if (m_PVPOpponentID.Text.Trim() is not { Length: > 0 } id) return;
        Waiting.Hold();
        GameRequest.RequestPlayerInfoWithSupportId(id, reply =>
        {
            Waiting.End();
            Hide();
            UIManager.Instance?.GetDialog<PvpOpponentInfoDialog>()?.Show(new PvpOpponentInfo(reply), isFriendPvp: false, battleId: null);
        }, _ =>
        {
            Waiting.End();
            ShowNotification("Incorrect ID");
            return true;
        });
    }
}
