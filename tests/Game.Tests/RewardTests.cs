using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Rewards are the player's before they are shown: whatever is done with the dialog, they are seen and nothing is lost.</summary>
public sealed class RewardTests : GameTest
{
    readonly UIManager m_Manager;
    readonly RewardDialog m_Dialog;
    readonly int m_GoldBefore;

    public RewardTests()
    {
        Node scene = new("scene");
        m_Manager = scene.Add(new UIManager(scene));
        SamplePlayer.Enter();
        m_GoldBefore = PlayerProfile.Instance.Gold;
        ScriptedLine.Use(("NOTIFICATIONS.CREATE", static _ => []), ("HEROES.POWER.POST", static _ => []));
        m_Dialog = m_Manager.GetDialog<RewardDialog>()!;
    }

    public override void Dispose()
    {
        RequestsManager.Instance.StopAndReset();
        ScriptedLine.End();
        base.Dispose();
    }

    static PaymentResult Reward(int cells)
    {
        PaymentResult reward = RewardDialogPreview.Sample(cells);
        Helper.AddPaymentResultToProfile(reward);
        return reward;
    }

    static int Cells => Shown<Widget>().Count(static widget => widget.Get<RewardDialogItem>() is not null);
    static string Gold => Shown<Counter>().First().Text;
    static string OnCounter(int gold) => UIHelper.FormatLongNumber(gold);

    void Tap()
    {
        InputState.PressKey(Key.Escape);
        InputState.ReleaseKey(Key.Escape);
        Host.Run(3.5);
    }

    [Fact]
    public void Cells_come_in_turns_and_the_counter_counts_what_it_has_left_out()
    {
        m_Dialog.Show(Reward(23), RewardSource.Market);
        Host.Run(0.1);
        Assert.Equal(OnCounter(m_GoldBefore), Gold);
        Host.Run(4);
        Assert.Equal(10, Cells);
        Tap();
        Tap();
        Assert.Equal(3, Cells);
        Assert.Equal(OnCounter(PlayerProfile.Instance.Gold), Gold);
        Tap();
        Assert.False(m_Dialog.IsShown());
        Assert.Equal([], Complaints.Where(static text => !text.Contains("signing key")));
    }

    /// <summary>The player was still pressing the heroes' portraits when the fight ended.</summary>
    [Fact]
    public void Whoever_presses_on_without_looking_closes_nothing()
    {
        for (int i = 0; i < 20; i++)
        {
            if (i == 2) m_Dialog.Show(Reward(3), RewardSource.Campaign);
            Press(400 + i % 5 * 100);
            Host.Run(0.3);
        }
        Assert.Equal(3, Cells);
        Host.Run(0.6);
        Press(400);
        Host.Run(1);
        Assert.False(m_Dialog.IsShown());

        void Press(float x)
        {
            InputState.Press(InputState.Mouse, new(x, 650));
            Host.Run();
            InputState.Release(InputState.Mouse, new(x, 650));
            Host.Run();
        }
    }

    /// <summary>One press, after a pause, still meant the fight.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void What_has_just_come_into_sight_stays(bool isLevel)
    {
        BaseDialog dialog = isLevel ? m_Manager.GetDialog<LevelUpDialog>()! : m_Dialog;
        if (isLevel) ((LevelUpDialog)dialog).Show(null);
        else m_Dialog.Show(Reward(3), RewardSource.Campaign);
        Assert.True(Host.RunUntil(() => isLevel ? !dialog.IsLocked() : Shown<Label>().Any(static label => label.Text == Localization.Get("tap_anywhere")), 5));
        foreach (bool isShown in new[] { true, false })
        {
            Host.Run(isShown ? 0.5 : 0.8);
            InputState.Press(InputState.Mouse, new(640, 650));
            Host.Run();
            InputState.Release(InputState.Mouse, new(640, 650));
            Host.Run(0.1);
            Assert.Equal(isShown, dialog.IsShown());
        }
    }

    /// <summary>The money's counter lay above the page and took the press.</summary>
    [Theory, InlineData("RewardDialog/four"), InlineData("LootboxOpenDialog/all of it"), InlineData("NewHeroDialog/story"), InlineData("AlchemyFXDialog/dish")]
    public void Anywhere_is_anywhere(string screen)
    {
        Preview.Play(Preview.Find(screen)!, Host);
        Assert.True(Host.RunUntil(static () => Shown<Label>().Any(static label => label.Text == Localization.Get("tap_anywhere")), 5));
        SceneObject page = UIManager.Instance!.GetTopDialog()!.Object;
        for (float y = 5; y < Interface.Size.Y; y += 20)
            for (float x = 5; x < Interface.Size.X; x += 20)
            {
                SceneObject? hit = Pointers.At(new(x, y));
                while (hit is not null && !Pointers.IsClicked(hit)) hit = hit.Parent;
                // Things that lie side by side tell what they are.
                Assert.True(hit == page || hit?.GetInParents<LootboxItemCellView>() is not null, $"At {x}, {y} a press is for {hit}");
            }
    }

    /// <summary>"Claim all" brings the level, and then the gift for it as well.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_new_level_promises_only_what_still_waits(bool isClaimed)
    {
        JsonArray quests = !isClaimed ? [] : [.. MainQuestsDataStorage.Instance.Records.Where(static quest => quest.Goal == QuestGoalMain.GetAccountLevel)
            .Select(static quest => new JsonObject { ["id"] = quest.Id, ["variants"] = new JsonArray() })];
        SamplePlayer.Enter(static player => player["level"] = 20);
        QuestsManager.Instance.Reset();
        QuestsManager.Instance.Init(new()
        {
            ["daily"] = new JsonArray(), ["main"] = quests, ["repetitive"] = new JsonArray(),
            ["login"] = new JsonObject { ["cycle"] = 0, ["stage"] = 0, ["next_reward"] = "2026-05-14T09:00:00Z" }
        });
        m_Manager.GetDialog<LevelUpDialog>()!.Show(null);
        string gift = Localization.Format("level_up_gift", "").Trim();
        Assert.Equal(!isClaimed, Shown<Label>().Any(label => label.Text.Contains(gift, StringComparison.Ordinal)));
    }

    [Fact]
    public void One_reward_after_the_other_is_shown_and_then_it_is_over()
    {
        m_Dialog.Show(Reward(3), RewardSource.Mail);
        m_Dialog.AddRewardToQueue(Reward(5), RewardSource.Purchase);
        Host.Run(3);
        Tap();
        Assert.Equal(5, Cells);
        // The next one takes its place in the middle of everything.
        m_Dialog.Show(Reward(4), RewardSource.Mail);
        Host.Run(0.4);
        m_Dialog.Hide();
        Host.Run();
        Assert.Equal(0, Cells);
        m_Manager.ResourcesHudShowAlways = true;
        Assert.Equal(OnCounter(m_GoldBefore + 3 * 4800), Gold);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_chest_opens_first_and_an_unknown_one_keeps_nobody_waiting(bool isKnown)
    {
        m_Dialog.Show(Reward(2), RewardSource.Market, isKnown ? LootboxesDataStorage.Instance.Records.First().Id : "no such chest");
        Host.Run(0.5);
        Assert.Equal(isKnown, Shown<Widget>().Any(static widget => widget.Get<LootboxAnimator>() is not null));
        // What is in it can't be seen on the counter before.
        Assert.Equal(OnCounter(m_GoldBefore), Gold);
        Host.Run(4);
        Assert.Equal(2, Cells);
    }

    [Fact]
    public void Quick_presses_do_not_pass_over_a_new_hero()
    {
        UnitData hero = UnitsDataStorage.Instance.GetHeroesByRace()[0];
        m_Manager.GetDialog<NewHeroDialog>()!.Show(hero);
        for (int press = 0; press < 8; press++)
        {
            InputState.Press(InputState.Mouse, new(300, 400));
            Host.Run(0.05);
            InputState.Release(InputState.Mouse, new(300, 400));
            Host.Run(0.05);
        }
        Assert.Contains(Shown<Label>(), label => label.Text == Localization.Format("new_hero", Localization.Get(hero.Name!)));
        Host.Run(2);
        Tap();
        Assert.False(m_Manager.IsAnyDialogShown());
    }

    /// <summary>The last souls of somebody new lead to his page, and a press there calls him.</summary>
    [Fact]
    public void Enough_souls_lead_to_their_hero()
    {
        UnitData stranger = UnitsDataStorage.Instance.GetHeroesByRace().First(static hero => !PlayerProfile.Instance.UnitsEverOpened.Contains(hero.Id));
        MaterialData soul = stranger.SoulData!;
        int needed = Souls.Needed(soul);
        PlayerProfile.Instance.Inventory.RemoveMaterialById(soul.Id);
        ScriptedLine.Use(("UNIT.UNLOCK", _ => new() { ["heroes"] = new System.Text.Json.Nodes.JsonArray() }),
            ("NOTIFICATIONS.CREATE", static _ => []), ("NOTIFICATIONS.DELETE", static _ => []), ("HEROES.POWER.POST", static _ => []));
        foreach (int amount in new[] { needed - 1, 1 })
        {
            PlayerProfile.Instance.Inventory.AddMaterial(soul.Id, amount);
            m_Dialog.ShowSingleMaterialReward(soul.Id, amount);
            Host.Run(3);
            Tap();
            Assert.Equal(amount == 1, m_Manager.IsDialogShown<HeroInfoDialog>());
        }
        Shown<Button>().Single(static button => button.Name == "CallButton").Click.Raise();
        Host.Run(0.5);
        Assert.Equal(0, PlayerProfile.Instance.Inventory.GetMaterialsAmount(soul.Id));
    }

    [Fact]
    public void Great_heroes_are_introduced_one_by_one()
    {
        UnitInfo[] heroes = [.. UnitsDataStorage.Instance.Records.Where(static unit => unit.DefaultUnitKind == UnitKind.Hero)
            .OrderBy(static unit => unit.Rarity).Select(static unit => new UnitInfo(unit))];
        m_Dialog.ShowMultipleSideMaterials([new(LootboxContentItemInfo.Type.Gold, 5, null)], [heroes[0], heroes[^1], heroes[^2]]);
        Host.Run(3);
        Tap();
        for (int hero = 1; hero <= 2; hero++)
        {
            Assert.True(m_Manager.IsDialogShown<NewHeroDialog>());
            Tap();
        }
        Assert.Same(m_Dialog, m_Manager.GetTopDialog());
        Tap();
        Assert.False(m_Manager.IsAnyDialogShown());

        // Out of a stone, everybody is whom the player doesn't have, and enters without being asked.
        UnitInfo[] known = [.. PlayerProfile.Instance.PlayerHeroes.Values.Where(static hero => hero.GetData()!.Rarity < Rarity.Epic)];
        UnitInfo stranger = heroes.First(hero => PlayerProfile.Instance.FindHeroByGameDataId(hero.GameDataId) is null);
        foreach ((UnitInfo hero, bool isIntroduced) in new[] { (new UnitInfo(known[0].GetData()!), false), (stranger, true) })
        {
            m_Dialog.Show(new PaymentResult { m_NewHeroes = [hero] }, RewardSource.SoulStone);
            Host.Run(3);
            Assert.Equal(isIntroduced, m_Manager.IsDialogShown<NewHeroDialog>());
            Tap();
            Assert.False(m_Manager.IsAnyDialogShown());
        }
    }
}
