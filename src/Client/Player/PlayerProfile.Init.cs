namespace Tyrmoria.Client;

public sealed partial class PlayerProfile
{
    /// <summary>
    /// Builds everything from the reply of the profile call. What every player needs must be there. A single entry that can't be read is left out: otherwise it
    /// would stop the game at every start.
    /// </summary>
    public void Init(JsonObject profile)
    {
        RequestsManager.Player = this;
        GameData balance = GameData.Instance;

        RegistrationDate = profile.GetTime("created_at");
        ProfileId = profile.Get<string>("user_id");
        PlayerId = profile["support_id"]?.ToString() ?? throw new JsonReadException("'support_id' is missing");
        ReadName(profile);
        m_Gems = profile.GetInt("crystals");
        Level = profile.GetInt("level");
        Experience = profile.GetInt("xp");
        PvpRank = profile.GetInt("pvp_rank", -1);
        m_Gold = profile.GetInt("gold");
        ReadArenaTickets(profile.Needed("tickets"));
        m_CrownBonusEnd = profile.GetTime("bonus_gold_end", Never);
        if (profile.Get<JsonObject>("guild") is { } guild) ReadGuild(guild);
        GuildManager.Instance.Init(profile);
        ReadMissions(profile);
        ReadLootboxes(profile);
        ReadHeroes(profile);
        ReadArmies(profile);
        Inventory = new Inventory(profile.Needed("inventory"), PlayerHeroes);
        Base = new BaseInfo(profile.Needed("base"));
        MineInfo = new MineInfo(profile.Needed("mine"));
        ReadScoutHelp(profile);
        SiegeAttemptsCounter = new GameAttemptsInfo(profile, "episode_siege_attempts",
            "episode_siege_attempts_reset", balance.Global.SiegeDailyAttemptsTimer!, 0);
        MaxPvpLeague = profile.GetInt("max_bracket_number", 0);
        ReadDeals(profile);
        if (profile["map_chests"] is JsonArray) UpdateMapRewards(profile, "map_chests");
        FreeSoulResetTime = Helper.ParseGameTimer(balance.Portal.ResetTimerId, profile.GetTime("soul_stone_update"));
        m_ShowHpBar = true;
        IsHuaweiRewardClaimed = profile.Get<JsonObject>("geshefts")?.GetBool("huawei", false) ?? false;
        IdleGrindInfo = new IdleGrindInfo();
        AdsManager.Instance.Init(profile);
        JsonObject slots = profile.Needed("hero_slots");
        HeroesCollectionSlotsAmount = slots.GetInt("amount");
        HeroesCollectionSlotsExpandStep = slots.GetInt("expand_step");
        UnitsEverOpened.UnionWith(profile.Texts("all_units_ever_been"));
        Tower.Init(profile.Needed("the_tower"));
        TutorialManager.Instance.Init(profile);

        TryPostHeroesPower();
        IsInited = true;
    }
}
