/*
 * Follows a siege from the dialog at the wall through a real battle to the damage that is reported
 * at its end. SampleSiege.Enter prepares the player and the server's answers, and the tests add
 * their own answers to change what the server says in the course of a test. Two tests stay in
 * StartSiegeDialog and read its hint and its ratings. The third starts a battle, throws the siege
 * state away in the middle, restores it and checks the one report that is sent.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>From the wall's screen through the fight to what it was good for; and the same fight once more, after a power cut.</summary>
public sealed class SiegeFightTests : BattleTest
{
    /// <summary>Somebody has begun there since the map was opened: "one siege more" would keep others away from their own guild's wall.</summary>
    [Fact]
    public void Where_the_guild_has_begun_meanwhile_nobody_is_warned_of_one_siege_more()
    {
        SampleSiege.Enter(attacked: 3);
        EpisodeData place = SampleSiege.Episode(12);
        // The client must not know of the siege yet; otherwise the hint below could come from old
        // knowledge and not from what the dialog has asked for.
        Assert.False(SiegeManager.Instance.IsEpisodeUnderSiege(place.Id));
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        UIManager.Instance!.GetDialog<StartSiegeDialog>()!.Show(place);
        Host.Run(0.5);
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Format("siege_hint_episode_sieged", SiegeLook.FactorFor(3)));
    }

    /// <summary>The page told two friends that they were first, and the list under it that they were second.</summary>
    [Fact]
    public void After_a_blow_both_lists_are_new()
    {
        // Both answers read this variable when they are asked, so raising it later changes the
        // total and the rating together.
        int damage = 22_205;
        SampleSiege.Enter(more: [("EPISODES.SIEGE.EPISODE.INFO", _ => new() { ["damage_multiplier_step"] = 1, ["total_damage"] = damage + 1 }),
            ("EPISODES.SIEGE.RATINGS.GLOBAL", _ => new()
            {
                ["rating"] = new JsonArray(new JsonObject { ["guild_id"] = "ours", ["guild_name"] = "Key and Kimchi", ["damage"] = damage }),
            })]);
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        StartSiegeDialog dialog = UIManager.Instance!.GetDialog<StartSiegeDialog>()!;
        dialog.Show(SampleSiege.Episode(12));
        Host.Run(0.5);
        dialog.OnClickTab((int)SiegeRatingTab.Guild);
        Host.Run(0.2);
        damage = 42_724;
        // Asked while the guild's tab is open, yet the global tab must show 42,724 afterwards and
        // not the 22,205 of the first answer.
        dialog.AskAgain();
        Host.Run(0.2);
        dialog.OnClickTab((int)SiegeRatingTab.Global);
        Host.Run(0.2);
        Assert.Contains(Shown<Label>(), label => label.Text == UIHelper.FormatLongNumber(damage));
    }

    [Fact, Slow]
    public void A_fight_counts_its_damage_and_goes_on_after_it_was_broken_off()
    {
        List<JsonObject> ends = [];
        SampleSiege.Enter(more: [("EPISODES.SIEGE.BATTLE.START", static _ => new() { ["token"] = "the wall" }), ("EPISODES.SIEGE.BATTLE.END", payload =>
        {
            // The payload is kept for the checks at the end. The answer adds 71,000 to the
            // player's own scaled damage, so the result dialog has to show the server's total.
            ends.Add(payload);
            // Somebody else of the guild has struck the wall meanwhile.
            return new() { ["total_damage"] = 71_000 + Counted(payload) };
        })]);
        EpisodeData place = SampleSiege.Episode(12);
        BattleControllerBehaviour.Host = new PlayerBattleHost();
        BattleScene.Register();
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        StartSiegeDialog dialog = UIManager.Instance!.GetDialog<StartSiegeDialog>()!;
        dialog.Show(place);
        Assert.True(Host.RunUntil(() => dialog.IsShown() && !dialog.IsLocked(), 5), "the wall is never seen");
        Shown<Button>().Single(static button => button.Text == Localization.Get("btn_to_battle")).Click.Raise();
        // The press asks the server for leave to fight; the mission appears here once that answer
        // is in.
        Assert.True(Host.RunUntil(static () => BattleControllerBehaviour.BattleToStart is SiegeMissionConfig, 5), "nobody lets the player fight");
        SiegeMissionConfig mission = (SiegeMissionConfig)BattleControllerBehaviour.BattleToStart!;
        Scenes.Load(SceneNames.Battle);
        PressTarget("tactics.to_battle");
        Reach(BattleState.StageInProgress);

        // The power fails; the player is asked and goes on.
        SiegeManager.Instance.Reset();
        // Same token as before, with 1000 damage already dealt and step 4, as if read from a saved
        // battle. Reset has to come first, so that nothing of the running siege helps.
        SiegeManager.Instance.GoOnWithBattle(place.Id, "the wall", damage: 1000, step: 4);
        BattleControllerBehaviour.BattleToStart = new SiegeMissionConfig(place.Id, mission.Data, true) { IsRestored = true };
        Scenes.Load(SceneNames.Battle);
        // The broken-off fight was in the same state, so the battle contexts are checked as well.
        // The manager may be missing while the scenes change, hence the question mark.
        Assert.True(Host.RunUntil(static () => UIManager.Instance?.BattleContexts is { gameState.hasState: true } && State == BattleState.StageInProgress, 60),
            "the fight doesn't go on");
        Assert.True(Host.RunUntil(static () => UIManager.Instance!.IsDialogShown<DefeatDialog>(), 200), "the result never comes");
        // One report in all: the fight that was broken off must not have sent its own.
        JsonObject end = Assert.Single(ends);
        Assert.Equal(("the wall", place.Id), ((string?)end["token"], (string?)end["episode_id"]));
        double damage = (double)end["damage"]!;
        // More than the 1000 carried over, so both the old damage and the new blows are counted.
        Assert.True(damage > 1000);
        string guild = UIHelper.FormatLongNumber(71_000 + Counted(end), 0);
        Assert.Contains(Shown<Label>(), label => label.Text == guild);

        // Turns reported damage into what counts for the guild. The 4 has to match the step given
        // to GoOnWithBattle.
        static double Counted(JsonObject end) => (double)end["damage"]! * GameData.Instance.Global.GetSiegeDamageScaleFactor(4);
    }
}
