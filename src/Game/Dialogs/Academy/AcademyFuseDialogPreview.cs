/*
 * Registers named scenes of the academy dialog and of the loot preview, each of which sets up a
 * sample player and brings the screen into one state. The academy scenes go through Open: it has
 * the player's JSON changed, scripts the replies to requests, shows a tab and then presses heroes
 * or scrolls by id. The data must be in place before the dialog is shown, and the clicks come last
 * because they act on the tab that is selected by then. Helpers such as Grow, Rank and Capped edit
 * the JSON in place and can be chained, in an order that matters where one reads what another
 * writes.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class AcademyFuseDialogPreview : Preview
{
    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>Two heroes can rise in rank, and there are others who can be given up for them.</summary>
    static void Grow(JsonObject told)
    {
        // The top level is looked up from the rank in the JSON, so a scene that changes the rank
        // must do so before this runs.
        foreach (JsonNode? hero in told["units"]!.AsArray())
            if ((string?)hero!["id"] is "hero-maren" or "hero-osric") hero["level"] = GameData.Instance.Global.GetUnitMaxLevel((int)hero["rank"]!);
        // The level follows from the rank: rank 2 gives level 5, rank 1 gives level 4. These
        // heroes are added after the loop, because an array can't grow while it is being
        // enumerated.
        foreach ((string id, string unit, int rank) in ((string, string, int)[])[("twin-1", "maren", 2), ("twin-2", "maren", 1),
            ("helper-1", "osric", 2), ("helper-2", "adela", 2), ("helper-3", "tam", 2), ("helper-4", "benna", 1)])
            told["units"]!.AsArray().Add((JsonNode)new JsonObject { ["id"] = id, ["reference_id"] = unit, ["level"] = 3 + rank, ["rank"] = rank });
    }

    /// <summary>
    /// Single throws unless exactly one hero has this id, so a changed sample fails here at once.
    /// </summary>
    static void Rank(JsonObject told, int rank) =>
        told["units"]!.AsArray().Single(static hero => (string?)hero!["id"] == "hero-maren")!["rank"] = rank;

    /// <summary>All heroes are still far from the highest level of their rank.</summary>
    static void Beginner(JsonObject told)
    {
        // This replaces Grow instead of adding to it, so the twins and helpers are missing as
        // well.
        foreach (JsonNode? hero in told["units"]!.AsArray()) hero!["level"] = 3;
    }

    /// <summary>The player has only humans, so the list of any other race is empty.</summary>
    static void Humans(JsonObject told)
    {
        // Grow runs first so that its additions are filtered too.
        Grow(told);
        JsonArray heroes = told["units"]!.AsArray();
        // ToArray makes a copy to walk through, because heroes are removed from the array
        // meanwhile. A hero whose reference_id has no data goes too, since null isn't Human.
        foreach (JsonNode hero in heroes.OfType<JsonNode>().ToArray())
            if (UnitsDataStorage.Instance.GetById((string?)hero["reference_id"])?.Race != UnitRace.Human) heroes.Remove(hero);
    }

    static void OpenOtherRace(AcademyViewType tab)
    {
        Open(tab, Humans);
        // The race is chosen only now, because Show sets the filter from the race that the dialog
        // holds. ChooseRace then raises the event on which the view fills its list again.
        Dialog<AcademyFuseDialog>().ChooseRace(UnitRace.Human + 1);
    }

    /// <summary>All abilities of Maren have reached the cap of her rank.</summary>
    static void Capped(JsonObject told)
    {
        JsonObject hero = told["units"]!.AsArray().Single(static hero => (string?)hero!["id"] == "hero-maren")!.AsObject();
        // The rank itself serves as the cap: at rank 3 the base attack and the abilities of types
        // 0, 1 and 2 all get level 3.
        hero["base_attack_level"] = (int)hero["rank"]!;
        hero["abilities"] = new JsonArray([.. Enumerable.Range(0, 3).Select(type => new JsonObject { ["type"] = type, ["level"] = (int)hero["rank"]! })]);
    }

    /// <summary>A player with 150 heroes.</summary>
    static void Crowd(JsonObject told)
    {
        JsonArray heroes = told["units"]!.AsArray();
        // The number of heroes at the start is kept in own, so only they are copied, in turn. With
        // 12 of them, i = 0 copies the first as "+0" and i = 12 copies him again as "+1", which
        // keeps the ids distinct. The list must not be empty, or the remainder would divide by
        // zero.
        for (int i = 0, own = heroes.Count; heroes.Count < 150; i++)
        {
            // A JsonNode can have only one parent, so the same node can't be added to the array
            // twice.
            JsonObject copy = heroes[i % own]!.DeepClone().AsObject();
            copy["id"] = $"{copy["id"]}+{i / own}";
            heroes.Add((JsonNode)copy);
        }
    }

    /// <summary>
    /// A given change takes the place of Grow, so a scene that also needs the twins or helpers must
    /// call Grow itself.
    /// </summary>
    static void Open(AcademyViewType tab, Action<JsonObject>? change = null, params string[] clicks)
    {
        SampleHeroes.Enter(change ?? Grow);
        // The reply to ABILITY.LEVELUP works out its level when it is asked for, from Maren as she
        // is then, and fails if she or her Cast1 is missing. The reply to UNIT.ABILITY.FUSE is
        // fixed: the base attack at level 5.
        ScriptedLine.Use(("UNIT.FUSE", static _ => []), ("ARMY.UPDATE", static _ => []),
            ("ABILITY.LEVELUP", static _ => new() { ["type"] = 1, ["level"] = Player.GetHero("hero-maren")!.GetAbility(AbilityType.Cast1)!.m_Level + 1 }),
            ("UNIT.ABILITY.FUSE", static _ => new() { ["type"] = Constants.BaseAttackType, ["level"] = 5 }),
            ("UNIT.DECOMPOSE", static _ => new()
            {
                ["reward"] = new JsonObject
                {
                    ["materials"] = new JsonArray(new JsonObject { ["id"] = "essence", ["amount"] = 22 },
                        new JsonObject { ["id"] = "memory_dust", ["amount"] = 80 })
                }
            }));
        Dialog<AcademyFuseDialog>().Show(tab);
        // The order counts: on the abilities tab the first id becomes the learner and the next one
        // what he learns from. Repeating the learner's id would reset the choice.
        foreach (string id in clicks) Click(id);
    }

    /// <summary>Presses a hero, given by his id, or a scroll, given by the id of its material.</summary>
    static void Click(string id) => Dialog<AcademyFuseDialog>().Choose((IAbilityUpgradeResource?)Player.GetHero(id) ?? Player.Inventory.GetMaterial(id)!);

    static void OpenOsric() => Open(AcademyViewType.AbilitiesFuse,
        static told => told["units"]!.AsArray().Single(static hero => (string?)hero!["id"] == "hero-osric")!["base_attack_level"] = 1,
        "hero-osric", "plain_scroll");

    protected override void Describe()
    {
        Add("ranks", static () => Open(AcademyViewType.UnitsFuse));
        Add("nobody can rise", static () => Open(AcademyViewType.UnitsFuse, Beginner));
        Add("nobody of this race can rise", static () => OpenOtherRace(AcademyViewType.UnitsFuse));
        Add("nobody of this race can learn", static () => OpenOtherRace(AcademyViewType.AbilitiesFuse));
        Add("nobody of this race can go", static () => OpenOtherRace(AcademyViewType.UnitsDecompose));
        // Rank comes before Grow, which then gives Maren the highest level of rank 8 and not of
        // her former rank.
        Add("another Maren is wanted", static () => Open(AcademyViewType.UnitsFuse, static told => { Rank(told, 8); Grow(told); }, "hero-maren"));
        Add("places", static () => Open(AcademyViewType.UnitsFuse, clicks: ["hero-maren", "twin-1", "helper-1"]));
        Add("ready", static () => Open(AcademyViewType.UnitsFuse, clicks: ["hero-maren", "twin-1", "helper-1", "helper-2"]));
        Add("rising", static () => Open(AcademyViewType.UnitsFuse, clicks: ["hero-maren", "twin-1", "helper-1", "helper-2"]), press: "FuseButton");
        Add("skills", static () => Open(AcademyViewType.AbilitiesFuse));
        Add("nothing to learn at this rank", static () => Open(AcademyViewType.AbilitiesFuse, static told => { Grow(told); Capped(told); }, "hero-maren"));
        // The view accepts the twin as a resource even though CanLearn is false, so the upgrade
        // group appears with its button asleep.
        Add("a lesson in vain", static () => Open(AcademyViewType.AbilitiesFuse, static told => { Grow(told); Capped(told); }, "hero-maren", "twin-1"));
        Add("learning", static () => Open(AcademyViewType.AbilitiesFuse, clicks: ["hero-maren", "golden_scroll"]));
        Add("much may grow", OpenOsric);
        Add("before a lesson", OpenOsric, press: "HeroAbilityItems");
        // Without materials there are no scrolls, and since Grow isn't called, its twins and
        // helpers can't teach either.
        Add("nothing to learn from",
            static () => Open(AcademyViewType.AbilitiesFuse, static told => told["inventory"]!["materials"] = new JsonArray(), "hero-tolk"));
        Add("high hair", static () => Open(AcademyViewType.AbilitiesFuse, clicks: "hero-saril"));
        Add("learned", static () => Open(AcademyViewType.AbilitiesFuse, clicks: ["hero-maren", "twin-1"]), press: "LevelUpButtonGroup");
        // The press leads to the question about a dear scroll and not to a lesson, provided that
        // the scroll can be paid for and FindPlainer knows a cheaper one.
        Add("a dearer scroll than needed", static () => Open(AcademyViewType.AbilitiesFuse, static told =>
            told["units"]!.AsArray().Single(static hero => (string?)hero!["id"] == "hero-osric")!["base_attack_level"] = 1,
            "hero-osric", "sealed_scroll"), press: "LevelUpButtonGroup");
        Add("a crowd", static () => Open(AcademyViewType.AbilitiesFuse, Crowd));
        Add("release", static () => Open(AcademyViewType.UnitsDecompose));
        Add("filled by itself", static () =>
        {
            Open(AcademyViewType.UnitsDecompose);
            // Take doesn't fail on a shorter list, so fewer than eight heroes would simply all be
            // passed.
            Dialog<ConfirmActionDialog>().Show(ConfirmActionDialog.RedirectMode.DecomposeUnits, null, [.. Player.PlayerHeroes.Values.Take(8)]);
        });
        Add("the last of them", static () => Open(AcademyViewType.UnitsDecompose, clicks: ["hero-bako", "hero-yulla", "twin-1"]), press: "DecomposeButton");
        Add("chosen to go", static () => Open(AcademyViewType.UnitsDecompose, clicks: ["twin-1", "twin-2", "helper-4"]));
    }
}

sealed class LootsPreviewDialogPreview : Preview
{
    protected override void Describe() => Add("usual", static () =>
    {
        // No change is given, so the additions of Grow aren't among these heroes.
        PlayerProfile player = SampleHeroes.Enter();
        Dialog<LootsPreviewDialog>().ShowDecomposeResultPreview([.. player.PlayerHeroes.Values.Take(5)]);
    });
}
