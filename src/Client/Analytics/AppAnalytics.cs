/*
 * Turns game events into lines of text for the sink that Init receives. Booked replies are looked
 * up in a table by their action, while fights, levels, ranks and equipment report through events
 * of their own. Gains and costs are found by comparing the purse with the last one counted, and
 * are credited to the action remembered in s_Origin or s_Asked. InitProfile sets the purse to
 * start from and does nothing before Init. All lines leave through Send, mostly by way of Custom.
 */
using System.Globalization;
using System.Text;
using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>
/// Logs what a player does, one line for each event, in developers' builds. It only listens to other classes' events. Where a reward came from follows from the
/// action whose reply is being booked.
/// </summary>
public static class AppAnalytics
{
    /// <summary>What the client sent, and what the server replied.</summary>
    sealed record Booked(JsonObject Asked, JsonObject Reply)
    {
        /// <summary>
        /// Looks in the request and not in the reply, so the ids in the log are those that the
        /// client sent.
        /// </summary>
        public string? TextOrNone(string key) => Asked.Get<string>(key);
    }

    /// <summary>
    /// A relative tolerance: for an attribute value of 500, a difference of up to 0.0005 counts as
    /// no change.
    /// </summary>
    const float Same = 1e-6f;

    /// <summary>Results of a reroll: the attribute has the same type as before, or another one.</summary>
    const int SameKind = 0, OtherKind = -2;

    /// <summary>Actions that follow from what the player does, and never cost anything.</summary>
    static readonly string[] s_Free = ["NOTIFICATIONS.CREATE", "NOTIFICATIONS.DELETE", "HEROES.POWER.POST"];

    /// <summary>
    /// Null until the first Init, which is also how Init knows that it has yet to subscribe.
    /// </summary>
    static Action<string>? s_Sink;
    /// <summary>
    /// The amounts at the last count or login. CountPurse replaces them even when it logs nothing.
    /// </summary>
    static Dictionary<string, int> s_Purse = [];
    /// <summary>
    /// The better explanation of a change: the action whose reply is being booked, or a hero's new
    /// level. It goes before s_Asked, and each count clears both.
    /// </summary>
    static (string Action, JsonObject Asked)? s_Origin;
    /// <summary>
    /// The latest request sent since the last count, apart from the free ones. It is used only if
    /// s_Origin is null.
    /// </summary>
    static (string Action, JsonObject Asked)? s_Asked;

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>What to log about an action whose reply is booked. A new feature is one line here.</summary>
    static readonly Dictionary<string, Action<Booked>> s_Actions = new()
    {
        ["SCOUT.SHARE"] = static _ => Custom("ScoutMissionShare"),
        ["ABILITY.LEVELUP"] = static told => TellAbility(told, "unit_id"),
        ["UNIT.ABILITY.FUSE"] = static told => TellAbility(told, "target_unit_id"),
        ["QUESTS.LOGIN.REWARD"] = static told =>
            Custom("CompleteLoginQuest", ("day", told.Reply.GetInt("stage", 0) + told.Reply.GetInt("cycle", 0) * Constants.LoginRewardsPerCycle)),
        ["QUESTS.DAILY.REWARD"] = static told => Custom("CompleteDailyQuest", ("name", told.TextOrNone("quest_id"))),
        ["QUESTS.REPETITIVE.REWARD"] = static told => Custom(
            $"Complete{RepetitiveQuestsDataStorage.Instance.GetById(told.TextOrNone("quest_id"))?.QuestType}Quest", ("name", told.TextOrNone("quest_id"))),
        ["QUESTS.MAIN.REWARD"] = static told => Custom("CompleteMainQuest", ("name", told.TextOrNone("quest_id")), ("variant", told.TextOrNone("variant_id"))),
        ["OFFER.BUY"] = static told => Custom("OfferPurchaseForResources", ("name", told.TextOrNone("offer_id"))),
        ["GUILDS.CREATE"] = static _ => Custom("GuildCreate"),
        ["GUILDS.LEAVE"] = static _ => Custom("GuildLeave"),
        ["GUILDS.JOIN"] = static _ => Custom("GuildEnter"),
        ["GUILDS.ENTRY.REQUEST"] = static _ => Custom("GuildEnterRequest"),
        ["GUILDS.MEMBERS.EXCLUDE"] = static _ => Custom("GuildExcludeMember"),
    };

    /// <summary>For builds whose log is read. Only the first call subscribes to the events.</summary>
    public static void Init(Action<string> sink)
    {
        // Must be read before the sink is set. A later call only swaps the sink, since subscribing
        // again would log each event twice.
        bool isFirst = s_Sink is null;
        s_Sink = sink;
        if (!isFirst) return;
        RequestsManager.OnReplyBooked += TakeBooked;
        RequestsManager.OnAsked += TakeAsked;
        EngineGameService.OnBattleStarted += TellStart;
        EngineGameService.OnBattleOver += TellEnd;
        // Gold, gems and materials share one handler, because it compares the whole purse and
        // needn't know which of them changed.
        PlayerProfile.OnGoldAmountChanged += WatchPurse;
        PlayerProfile.OnGemsAmountChanged += WatchPurse;
        Inventory.OnInventoryChanged += WatchPurse;
        TutorialManager.OnStageReached += static stage => Send("Tutorial", ("step", stage));
        PlayerProfile.OnAccountLevelReached +=
            static level => Send("LevelUp", [("level", level), .. Purse().Select(static money => (money.Key, (object?)money.Value))]);
        PlayerProfile.OnHeroHired += static hero => Custom("HeroAccrual", ("name", hero.GetData()?.Name));
        UnitInfo.OnLevelChanged += TellLevel;
        UnitInfo.OnRankChanged += static hero => Custom("HeroRankUp", ("name", hero.GetData()?.Name), ("rank", hero.Rank));
        AdOffersManager.OnOfferCompleted +=
            static offer => Custom("AdOfferCompleted", ("slot", offer.SlotData.m_AnalyticsKey), ("number", offer.OfferData.m_Id));
        IdleGrind.OnCollected += static stretches => { if (stretches > 0) Custom("IdleGrindCollect", ("ticks", stretches)); };
        MineInfo.OnMineUpgraded += static () => Custom("MineUpgrade", ("level", Player.MineInfo.m_Level));
        Inventory.OnItemFound += static item => Custom("EquipmentAccrual",
            [("name", item.m_Data?.Name), .. item.Attributes.Select(static (attribute, i) => ($"attr_{i}", (object?)attribute.Type))]);
        Smithy.OnEnhanced += static change => TellEnhanced(change.Before, change.Item);
        // Only the types are compared, so a new value of the same type still counts as the same
        // kind. An IsKept of null is logged as 0, like false.
        Reroll.OnDecided += static told => Custom("EquipmentReroll", ("name", told.Item.m_Data?.Name), ("price_type", told.PriceKind), ("attr", told.OldType),
            ("result", told.NewType == told.OldType ? SameKind : OtherKind), ("save", told.IsKept == true ? 1 : 0));
    }

    /// <summary>Remembers what the player has now, so that it isn't logged as a change.</summary>
    public static void InitProfile(bool unarchived, string? status)
    {
        if (s_Sink is null) return;
        (s_Purse, s_Origin, s_Asked) = (Purse(), null, null);
        // A status that is null or empty is logged as "organic", any other in lower case.
        Send("Login", ("supportId", Player.PlayerId), ("legacyPlayer", unarchived),
            ("status", status is { Length: > 0 } ? status.ToLowerInvariant() : "organic"));
    }

    static void TakeBooked(NetworkRequest call, JsonObject reply)
    {
        // Passes over requests that Read can't make out and actions without an entry in the table.
        if (Read(call) is ({ } action, var asked) && s_Actions.TryGetValue(action, out Action<Booked>? tell)) tell(new(asked, reply));
    }

    /// <summary>A request explains only the changes of its own frame, nothing later.</summary>
    static void TakeAsked(NetworkRequest call)
    {
        // A free action must not get into s_Asked, or it would take the place of the request that
        // really caused a change in the same frame.
        if (Read(call) is not ({ } action, var asked) || s_Free.Contains(action)) return;
        s_Asked = (action, asked);
        // Needed even if no money moves, because the count clears s_Asked and so keeps this
        // request from explaining a later change.
        FrameLoop.OncePerFrame(s_CountPurse);
    }

    /// <summary>Each level is paid at once, but the server is told of several together. So the price has no request of its own to explain it.</summary>
    static void TellLevel(UnitInfo hero)
    {
        Custom("HeroLevelUp", ("name", hero.GetData()?.Name), ("level", hero.Level));
        // An action made up in the form that CountPurse expects. The cost is logged with the id
        // unit_award_level, and the hero's id as what it was spent on.
        s_Origin = ("UNIT.AWARD.LEVEL", new JsonObject { ["unitUUID"] = hero.m_DbId });
        FrameLoop.OncePerFrame(s_CountPurse);
    }

    /// <summary>
    /// Null if there is no request, its body is empty, or it names no type. A missing payload
    /// becomes an empty object, so callers can read keys without a check.
    /// </summary>
    static (string Action, JsonObject Asked)? Read(NetworkRequest? call) =>
        call is { m_Body.Length: > 0 } && Helper.ParseJson(call.m_Body) is var envelope && envelope.Get<string>("type") is { } action
            ? (action, envelope.Get<JsonObject>("payload") ?? []) : null;

    /// <summary>
    /// The keys are the names in the log. Both CountPurse and the LevelUp event go through this
    /// list, so a currency added here appears in both.
    /// </summary>
    static Dictionary<string, int> Purse() => new()
    {
        ["Gold"] = Player.Gold,
        ["Crystals"] = Player.Gems,
        ["UnitLevelingDust"] = AmountOf(MaterialsDataStorage.Instance.UnitLevelingDust),
        ["HeroEssence"] = AmountOf(MaterialsDataStorage.Instance.HeroEssence),
    };

    static int AmountOf(MaterialData? material) => Player.Inventory.GetMaterialsAmount(material?.Id);

    static void WatchPurse()
    {
        if (!Player.IsInited) return;
        // The request is noted now, as its booking may be over when the count runs. With no
        // booking under way, an origin set earlier stays, such as that of a new level.
        s_Origin = Read(RequestsManager.Booking) ?? s_Origin;
        FrameLoop.OncePerFrame(s_CountPurse);
    }

    /// <summary>
    /// The methods that ask for a count all pass this same instance.
    /// </summary>
    static readonly Action s_CountPurse = CountPurse;

    /// <summary>Logs what the player has gained and spent. Prices and small rewards are booked in the frame that sends their action.</summary>
    static void CountPurse()
    {
        (string Action, JsonObject Asked)? origin = s_Origin ?? s_Asked;
        (Dictionary<string, int> before, s_Purse, s_Origin, s_Asked) = (s_Purse, Purse(), null, null);
        // The purse is already renewed here, so a change without a known cause is dropped and not
        // credited to the next action.
        if (!Player.IsInited || origin is not ({ } action, var payload)) return;
        string place = action.Replace('.', '_').ToLowerInvariant();
        // Takes the first text in the payload, so the order of its keys matters. Numbers, nested
        // objects and nulls are skipped: a count of 3 followed by the id "a" gives "a".
        string? what = payload.Select(static pair => pair.Value).OfType<JsonValue>()
            .Select(static value => value.TryGetValue(out string? text) ? text : null).FirstOrDefault(static text => text is not null);
        List<(string, object?)> spent = [];
        // Each gain gets its own event, but costs are collected, since one purchase can take
        // several currencies.
        foreach ((string money, int now) in s_Purse)
        {
            // Going from 500 to 380 gives -120, logged as a cost of 120. A currency that the
            // earlier purse lacks falls back to its present amount, which gives 0 and logs
            // nothing.
            int change = now - before.GetValueOrDefault(money, now);
            if (change > 0) Custom("ResourceAccrual", ("resource", money), ("amount", change),
                ("accrual", action.EndsWith(".BUY", StringComparison.Ordinal) ? "Purchased" : "Earned"), ("place", place), ("sub_place", what));
            else if (change < 0) spent.Add((money, -change));
        }
        // Goes through Send and not Custom, so the player's level and balances aren't added to the
        // costs.
        if (spent.Count > 0) Send("InGamePurchase", [("id", place), ("of", what), .. spent]);
    }

    /// <summary>
    /// Fights are logged by the battle's events, not by their actions: those of a lesson are sent with its report, and a resumed fight has no new start.
    /// </summary>
    static void TellStart(Contexts battle)
    {
        // Campaign fights log a start and an end, world boss and scout fights only a start,
        // dungeon and arena fights only an end.
        switch (battle.meta.missionConfig.value)
        {
            case CampaignMissionConfig campaign:
                Send("ProgressionStart", ("name", $"Mission_{campaign.Data.GetMissionNumber()}"), ("difficulty", (int)campaign.Difficulty));
                break;
            case WorldBossMissionConfig { Info: WorldBossMissionInfo boss }:
                Custom("WorldBossMissionStart", ("name", boss.Data?.Name), ("attempt", boss.Attempts), ("level", boss.CurrentBossLevel));
                break;
            case ScoutMissionConfig { Info: ScoutMissionInfo find }:
                Custom("ScoutMissionStart", ("name", find.m_MissionData?.Name), ("attempt", find.Attempts), ("shared", find.IsShared));
                break;
        }
    }

    static void TellEnd(Contexts battle)
    {
        (string, object?) victory = ("victory", battle.gameState.gameOver.Victory);
        switch (battle.meta.missionConfig.value)
        {
            case CampaignMissionConfig campaign:
                // Normal fights give CampaignMissionEnd. At another difficulty its name follows
                // "Campaign", in the events for the heroes too.
                string kind = campaign.Difficulty == MissionDifficulty.Normal ? "Campaign" : $"Campaign{campaign.Difficulty}";
                (string, object?) mission = ("mission", campaign.Data.GetMissionNumber());
                Custom($"{kind}MissionEnd", mission, ("power", Player.GetArmy(PlayerArmyType.Default)?.GetPower()), victory);
                TellHeroes($"{kind}MissionHero", mission);
                break;
            case DungeonMissionConfig dungeon:
                (string, object?)[] depth = [("dungeon", dungeon.Data.DungeonId), ("level", dungeon.Data.LevelNumber)];
                Custom("DungeonMissionEnd", [.. depth, victory]);
                TellHeroes("DungeonMissionHero", depth);
                break;
            // An arena fight in any other mode matches no case and isn't logged.
            case PvPMissionConfig arena when arena.Mode() == BattleMode.Pvp:
                Custom("PvpBattleEnd", victory);
                break;
        }
    }

    /// <summary>
    /// Logs one line for each hero in the default army as it stands when the battle ends, with the
    /// same place added to each.
    /// </summary>
    static void TellHeroes(string name, params ReadOnlySpan<(string, object?)> where)
    {
        foreach (UnitInfo hero in Player.GetArmyUnitsList(PlayerArmyType.Default)) Custom(name, [("hero", hero.GetData()?.Name), .. where]);
    }

    /// <summary>
    /// The key differs because the two ways to raise an ability name the hero differently in their
    /// requests: unit_id with scrolls, target_unit_id with another hero.
    /// </summary>
    static void TellAbility(Booked told, string key)
    {
        // The ability and its level come from the reply, since the server draws which one grows.
        int type = told.Reply.GetInt("type", -1);
        if (Player.GetHero(told.TextOrNone(key)) is { } hero)
            Custom("HeroAbilityLevelUp", ("name", hero.GetData()?.Name),
                ("ability", type == Constants.BaseAttackType ? "Attack" : (AbilityType)type), ("level", told.Reply.GetInt("level", 0)));
    }

    static void TellEnhanced(EquipmentPlayerItem before, EquipmentPlayerItem item)
    {
        // Needs the item's state from before the change as a separate object. If both were the
        // same object, the levels would be equal and nothing would be logged.
        if (before.Level != item.Level && ChangedAttribute(before, item) is { } changed)
            Custom("EquipmentEnhance", ("name", item.m_Data?.Name), ("level", item.Level), ("attr", changed));
    }

    /// <summary>The first attribute that has changed, or the one that was added.</summary>
    static AttributeType? ChangedAttribute(EquipmentPlayerItem before, EquipmentPlayerItem item) => before.Attributes.Length != item.Attributes.Length
        ? item.Attributes.LastOrDefault()?.Type
        : item.Attributes.Where((attribute, i) => attribute.Type != before.Attributes[i].Type
            || MathF.Abs(attribute.Value - before.Attributes[i].Value) > Same * MathF.Abs(attribute.Value)).FirstOrDefault()?.Type;

    /// <summary>Adds the player's level, progress and resources to the event.</summary>
    static void Custom(string name, params ReadOnlySpan<(string Name, object? Value)> values) => Send(name, Player.IsInited
        ? [.. values, ("sp_level", Player.Level), ("sp_gold", Player.Gold), ("sp_crystals", Player.Gems),
            ("sp_lvl_dust", AmountOf(MaterialsDataStorage.Instance.UnitLevelingDust)),
            ("sp_campaign_mission", Player.GetLastCompletedMission(MissionDifficulty.Normal)?.m_Data?.GetMissionNumber() ?? 0),
            ("sp_hero_essence", AmountOf(MaterialsDataStorage.Instance.HeroEssence))]
        : values);

    /// <summary>Sends nothing about testers, who aren't players.</summary>
    static void Send(string name, params ReadOnlySpan<(string Name, object? Value)> values)
    {
        if (s_Sink is not { } sink || LocalGameState.IsQaModeActive) return;
        StringBuilder line = new(name);
        // A null value leaves out its key as well. Numbers are written in the invariant culture,
        // so a decimal point doesn't depend on the device: a step of 3 gives "Tutorial step=3".
        foreach ((string key, object? value) in values)
            if (value is not null) line.Append(CultureInfo.InvariantCulture, $" {key}={value}");
        sink(line.ToString());
    }
}
