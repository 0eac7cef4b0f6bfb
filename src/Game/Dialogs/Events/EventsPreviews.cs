/*
 * Lets the event dialogs be previewed without a server. SampleEvents.Begin prepares the player's
 * bags, resets the manager and installs scripted replies for the three event requests; the preview
 * classes call it first and then open their dialog. Times in the replies are counted from s_Begin,
 * which Begin sets anew. Previews of the smaller dialogs go through With, which fetches the events
 * before it shows anything.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Scripted replies of the server for the events, of which one is active, or none.</summary>
static class SampleEvents
{
    const string Garden = "the_buried_garden", Pot = "the_big_pot";

    /// <summary>
    /// The content of the 15 slabs by index, in the notation that Thing reads. Index 8 is also told
    /// as the top reward, and the previews break slabs 8 and 12, so the order matters.
    /// </summary>
    static readonly string[] s_Field =
    [
        "gold 3000", "crystals 45", "memory_dust 35", "memory_dust 45", "gold 2000", "plain_scroll 3", "iron_dust 30", "gold 2600",
        "crown_that_said_no", "silver_dust 8", "guild_stone 1", "gold 2400", "star_dust 2", "deep_gem 10", "memory_dust 30",
    ];

    /// <param name="active">the active event</param>
    /// <param name="open">number of slabs that are broken already</param>
    /// <param name="points">points in the recipe book</param>
    /// <param name="isReady">whether the quest is done, and a free hammer or spice is available</param>
    public static ScriptedLine Begin(GameEventType active, int open = 4, int hammers = 3, int points = 230, bool isReady = false, bool isEmptyHanded = false)
    {
        SamplePlayer.Enter();
        // Set before any reply is built, as At counts from it.
        s_Begin = ServerTime.UtcNow;
        EventsManager.Instance.Reset();
        Inventory bags = PlayerProfile.Instance.Inventory;
        foreach (AlchemyEventCase recipe in AlchemyEventsDataStorage.Instance.Records.First().Cases)
        {
            // Removed first, so that the player ends up with exactly 3 of the reagent, or with
            // none if empty-handed, whatever an earlier preview left.
            bags.RemoveMaterialById(recipe.ReagentMaterialId!);
            if (!isEmptyHanded) bags.AddMaterial(recipe.ReagentMaterialId, 3);
            bags.AddMaterial(recipe.SourceMaterialId, 12);
        }
        // The replies are built when they are asked for, but from the arguments of this call:
        // acting doesn't change the points or the open slabs that are told later.
        return ScriptedLine.Use(
            ("EVENTS.CURRENT", _ => new JsonObject { ["events"] = new JsonArray(Times(Garden, active), Times(Pot, active)) }),
            ("EVENTS.INFO", asked => new JsonObject { ["event"] = Told((string)asked["ref_id"]!, active, open, hammers, points, isReady) }),
            ("EVENTS.ACT", asked => Act((string)asked["kind"]!, asked["args"]!.AsObject(), points)));
    }

    static DateTime s_Begin;

    /// <summary>
    /// The Z is only copied into the text and converts nothing, so s_Begin has to be in UTC
    /// already.
    /// </summary>
    static string At(double hours) => s_Begin.AddHours(hours).ToString("yyyy-MM-ddTHH:mm:ssZ", System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>
    /// Both kinds of run last 96 hours: the active one from 20.4 hours ago until 75.6 hours ahead,
    /// the other from 180 until 84 hours ago. If active is neither of the two types, both events
    /// are between runs.
    /// </summary>
    static JsonObject Times(string id, GameEventType active)
    {
        GameEventType type = id == Garden ? GameEventType.FieldOfDreams : GameEventType.Alchemy;
        bool isOn = type == active;
        return new JsonObject
        {
            ["type"] = type.ToString(), ["refId"] = id, ["currentStart"] = At(isOn ? -20.4 : -180),
            ["currentEnd"] = At(isOn ? 75.6 : -84), ["nextStart"] = At(isOn ? 315.6 : id == Garden ? 61.7 : 147.6)
        };
    }

    /// <summary>
    /// The open slabs are turn * 7 % 15: with open at 4 these are 0, 7, 14 and 6. As 7 and 15 have
    /// no common factor, no index repeats before all 15 are open.
    /// </summary>
    static JsonObject Told(string id, GameEventType active, int open, int hammers, int points, bool isReady)
    {
        JsonObject told = Times(id, active);
        // When something is to be ready, the last free collection lies 9 hours back instead of
        // 2.3.
        string collected = At(isReady ? -9 : -2.3);
        if (id == Pot)
        {
            (told["score"], told["lastReagentCollect"]) = (points, collected);
            return told;
        }
        told["lastHammerCollect"] = collected;
        told["hammers"] = hammers;
        told["topReward"] = Thing(s_Field[8]);
        // The open slabs are spread over the field, because no player breaks them in a row.
        told["slots"] = new JsonArray([.. Enumerable.Range(0, open).Select(static turn => turn * 7 % s_Field.Length)
            .Select(static index => new JsonObject { ["i"] = index, ["reward"] = Thing(s_Field[index]) })]);
        told["hammerQuest"] = new JsonObject { ["ref_id"] = "garden_market", ["x"] = isReady ? 3 : 1 };
        return told;
    }

    /// <summary>
    /// Reads "gold 3000" or "crystals 45" as currency, "star_dust 2" as a material with its amount,
    /// and a single word as the id of a piece of equipment. Gold and crystals are always written,
    /// if only as 0, and Reward relies on that. A currency without an amount would fail at word[1].
    /// </summary>
    static JsonObject Thing(string words)
    {
        string[] word = words.Split(' ');
        JsonObject thing = new()
        {
            ["gold"] = word[0] == "gold" ? int.Parse(word[1], null) : 0, ["crystals"] = word[0] == "crystals" ? int.Parse(word[1], null) : 0
        };
        if (word.Length == 1) thing["equipment_id"] = word[0];
        else if (word[0] is not ("gold" or "crystals")) thing["material"] = new JsonObject { ["id"] = word[0], ["amount"] = int.Parse(word[1], null) };
        return thing;
    }

    /// <summary>
    /// Cooking also brings a page reward if the last two digits of the points are 90 or more: 190
    /// does, 230 doesn't. That case has to stand before the plain "do_alchemy". Unknown kinds, such
    /// as purchases, get only the time.
    /// </summary>
    static JsonObject Act(string kind, JsonObject args, int points) => kind switch
    {
        "use_hammer" =>
            new() { ["result"] = new JsonObject { ["slot"] = Thing(s_Field[(int)args["slotI"]!]), ["reward"] = Reward(s_Field[(int)args["slotI"]!]) } },
        "refresh_field" => new() { ["result"] = new JsonObject { ["topReward"] = Thing("champions_stone 1") } },
        "do_alchemy" when points % 100 >= 90 =>
            new() { ["result"] = new JsonObject { ["lootbox"] = Reward("star_dust 1", gold: 2400), ["reward"] = Reward("plain_scroll 2") } },
        "do_alchemy" => new() { ["result"] = new JsonObject { ["lootbox"] = Reward("silver_dust 2", gold: 650) } },
        _ => new() { ["now"] = At(0) },
    };

    static JsonObject Reward(string words, int gold = 0)
    {
        // Turns the short form into the lists of a payment; the extra gold is added to what the
        // words give, so "star_dust 1" with 2400 yields both.
        JsonObject thing = Thing(words);
        // Cloned, because a JSON node can have only one parent and this one already belongs to
        // thing.
        JsonArray materials = thing["material"] is { } material ? new(material.DeepClone()) : [];
        JsonArray equipment = thing["equipment_id"] is { } id
            ? new(new JsonObject { ["id"] = "found", ["reference_id"] = (string)id!, ["level"] = 0, ["enhance_xp"] = 0, ["attributes"] = new JsonArray() })
            : [];
        return new()
        {
            ["gold"] = (int)thing["gold"]! + gold, ["crystals"] = thing["crystals"]!.DeepClone(),
            ["materials"] = materials, ["equipment"] = equipment, ["heroes"] = new JsonArray()
        };
    }
}

sealed class EventsDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("garden", static () => Show(GameEventType.FieldOfDreams), 1);
        Add("garden, something waits", static () => Show(GameEventType.FieldOfDreams, isReady: true), 1);
        Add("a slab waits", static () =>
        {
            ScriptedLine line = SampleEvents.Begin(GameEventType.FieldOfDreams);
            Dialog<EventsDialog>().Show();
            // The line falls silent only after the dialog has had time to load, and just before
            // the hit, so that the slab keeps trembling without an answer.
            Later.Do(0.5f, () => { line.IsSilent = true; Break(12); });
            Later.Do(2.5f, () => line.IsSilent = false);
        }, 1.3f);
        Add("a slab breaks", static () => { Show(GameEventType.FieldOfDreams); Later.Do(0.5f, static () => Break(12)); }, 0.88f);
        Add("a slab gives", static () => { Show(GameEventType.FieldOfDreams); Later.Do(0.5f, static () => Break(8)); }, 4.5f);
        Add("all slabs open", static () => Show(GameEventType.FieldOfDreams, open: 15), 1);
        Add("pot", static () => Show(GameEventType.Alchemy), 1);
        Add("pot, something waits", static () => Show(GameEventType.Alchemy, isReady: true), 1);
        Add("dish", static () => Show(GameEventType.Alchemy), 1, press: "Dish");
        Add("recipe book full", static () => Show(GameEventType.Alchemy, points: 3200), 1);
        // Unknown fits neither event, so both are told as over and the placeholder appears.
        Add("between runs", static () => Show(GameEventType.Unknown), 3.5f);
        Add("nothing yet", static () =>
        {
            // Silent from the start, so the list of events never arrives and the dialog stays in
            // its loading state.
            SampleEvents.Begin(GameEventType.Alchemy).IsSilent = true;
            Dialog<EventsDialog>().Show();
        }, 1.2f);
    }

    static void Show(GameEventType active, int open = 4, int points = 230, bool isReady = false)
    {
        // When something is ready, the player has no hammers, so that the free one stands out as
        // the only one to get.
        SampleEvents.Begin(active, open, isReady ? 0 : 3, points, isReady);
        Dialog<EventsDialog>().Show();
    }

    /// <summary>
    /// The slab must still be closed, because a click on an open one does nothing. With the usual 4
    /// open slabs, 8 and 12 are closed.
    /// </summary>
    static void Break(int slab) => SceneObjects.Find<FieldOfDreamsEventView>()!.Slots[slab].OnClickItem();
}

/// <summary>The smaller dialogs of both events, each with the event that it belongs to.</summary>
abstract class EventPartPreview : Preview
{
    /// <summary>
    /// The type must be one of the two real events, or there is no active event to pass on. The
    /// callers cast the event to the class that belongs to this type.
    /// </summary>
    private protected static void With(GameEventType type, Action<EventInfo> show, int points = 230)
    {
        SampleEvents.Begin(type, points: points);
        EventsManager.Instance.UpdateEvents(fullUpdate: true);
        // The short delay gives the scripted replies time to arrive before the active event is
        // looked up.
        Later.Do(0.1f, () => show(EventsManager.Instance.GetActiveEvent()!));
    }
}

sealed class FieldOfDreamsPurchaseDialogPreview : EventPartPreview
{
    protected override void Describe() =>
        Add("usual", static () => With(GameEventType.FieldOfDreams, static info => Dialog<FieldOfDreamsPurchaseDialog>().Show((FieldOfDreamsEventInfo)info)));
}

sealed class AlchemyEventConfirmPurchaseDialogPreview : EventPartPreview
{
    protected override void Describe() =>
        Add("usual", static () => With(GameEventType.Alchemy, static info => Dialog<AlchemyEventConfirmPurchaseDialog>().Show((AlchemyEventInfo)info)));
}

sealed class AlchemyRewardsDialogPreview : EventPartPreview
{
    protected override void Describe()
    {
        // The three scores show the book at different stages, from a few collected pages to many.
        Add("usual", static () => Show(230), 1.6f);
        Add("nearly full", static () => Show(1300), 1.6f);
        Add("full", static () => Show(3000), 1.6f);
    }

    static void Show(int points) => With(GameEventType.Alchemy, static info => Dialog<AlchemyRewardsDialog>().ShowRewards((AlchemyEventInfo)info), points);
}

sealed class AlchemyFXDialogPreview : EventPartPreview
{
    protected override void Describe()
    {
        Add("thrown in", static () => Cook(0), 0.55f);
        Add("stew", static () => Cook(0), 1.5f);
        Add("dish", static () => Cook(0), 3.6f);
        Add("pudding", static () => Cook(1), 2.2f);
        // 190 points make the scripted reply include a page reward, so the text above the dish is
        // the one for a new reward.
        Add("a page is full", static () => Cook(1, 190), 4.4f);
    }

    /// <summary>
    /// The recipe is an index into the cases of the event. Nothing has to happen once it is cooked,
    /// because no other dialog is open that would need refreshing.
    /// </summary>
    static void Cook(int recipe, int points = 230) => With(GameEventType.Alchemy, info =>
        Dialog<AlchemyFXDialog>().ShowAlchemy(((AlchemyEventInfo)info).GetData().Cases[recipe], (AlchemyEventInfo)info, static () => { }), points);
}
