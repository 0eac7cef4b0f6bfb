using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Climbing the Tower: each door costs energy, and behind most doors the player has to fight.</summary>
static class TowerActions
{
    static TowerData Rules => GameData.Instance.Tower;

    [Answers("THE_TOWER.MISSION.START")]
    public static JsonObject Start(ActionContext context)
    {
        TowerStageData stage = Enter(context, ErrorCode.FightOfPastSeason);
        if (stage.IsBonusStage()) throw RefusedException.NotUnderstood("nobody waits behind this door");
        if (context.Payload.Has("units_check")) CheckUnits(context, stage, context.Payload.Object("units_check"));
        TowerState tower = context.Player.Tower;
        int energy = tower.EnergyAt(context.Now);
        Pay(context, stage, ErrorCode.NoEnergyForFight);
        tower.Fight = new TowerFight(Guid.NewGuid().ToString(), stage.Id, energy);
        return new JsonObject { ["token"] = tower.Fight.Token, ["the_tower"] = tower.Tell() };
    }

    /// <summary>Ends a fight that was won. If the season has ended meanwhile, the player still gets the reward, and the climb begins anew afterwards.</summary>
    [Answers("THE_TOWER.MISSION.END")]
    public static JsonObject Win(ActionContext context)
    {
        TowerState tower = context.Player.Tower;
        if (tower.Fight is not { } fight || fight.Token != context.Payload.Text("token")) throw RefusedException.OutOfStep("this fight was never started");
        tower.Fight = null;
        return new JsonObject { ["reward"] = Complete(context, Stage(fight.StageId)) };
    }

    /// <summary>A defeat costs no energy, so that players can try another squad.</summary>
    [Answers("THE_TOWER.MISSION.LOST")]
    public static JsonObject Lose(ActionContext context)
    {
        TowerState tower = context.Player.Tower;
        if (tower.Fight?.Token == context.Payload.Text("token")) GiveBack(context);
        return new JsonObject { ["the_tower"] = tower.Tell() };
    }

    /// <summary>
    /// Gives back the energy of a fight that wasn't won. With what has come by itself meanwhile, the player gets no more than there is room for or than there
    /// was before the fight.
    /// </summary>
    public static void GiveBack(ActionContext context)
    {
        TowerState tower = context.Player.Tower;
        if (tower.Fight is not { } fight) return;
        tower.Fight = null;
        int room = Math.Max(0, Math.Max(Rules.MaxEnergy, fight.Energy) - tower.EnergyAt(context.Now));
        if (TowerStagesDataStorage.Instance.GetById(fight.StageId) is { } stage) tower.ChangeEnergy(Math.Min(stage.EnergyCost, room), context.Now);
    }

    [Answers("THE_TOWER.CLAIM.REWARD")]
    public static JsonObject TakeGift(ActionContext context)
    {
        TowerStageData stage = Enter(context, ErrorCode.GiftOfPastSeason);
        if (!stage.IsBonusStage()) throw RefusedException.NotUnderstood("somebody waits behind this door");
        if (context.Player.Tower.IsCompleted(stage)) throw RefusedException.OutOfStep("the gift was taken already");
        Pay(context, stage, ErrorCode.NoEnergyForGift);
        JsonObject reward = Complete(context, stage);
        return new JsonObject { ["the_tower"] = context.Player.Tower.Tell(), ["reward"] = reward };
    }

    [Answers("THE_TOWER.BUY_ENERGY")]
    public static JsonObject BuyEnergy(ActionContext context)
    {
        TowerState tower = context.Player.Tower;
        tower.Refresh(context.Now);
        if (tower.EnergyAt(context.Now) >= Rules.MaxEnergy) throw Refuse(tower, ErrorCode.TowerEnergyFull, "there is no room for more energy");
        context.Player.Purse.SpendCrystals(Rules.BuyEnergyCost);
        tower.ChangeEnergy(Rules.BuyEnergyAmount, context.Now);
        return new JsonObject { ["the_tower"] = tower.Tell() };
    }

    static TowerStageData Stage(string id) => TowerStagesDataStorage.Instance.GetById(id) ?? throw RefusedException.NotUnderstood("the tower has no such door");

    /// <param name="pastSeason">
    /// the error code when the floor isn't reached. A correct client asks for such a floor only when a new season has begun meanwhile.
    /// </param>
    static TowerStageData Enter(ActionContext context, int pastSeason)
    {
        TowerStageData stage = Stage(context.Payload.Text("tower_stage_id"));
        if (context.Player.Account.Level < Rules.AvailableFromLevel) throw RefusedException.OutOfStep("the tower is not open to the player yet");
        context.Player.Tower.Refresh(context.Now);
        return context.Player.Tower.IsReached(stage) ? stage : throw new RefusedException(pastSeason, "this floor is not reached in this season");
    }

    static void CheckUnits(ActionContext context, TowerStageData stage, Payload units)
    {
        MissionActions.CheckUnits(context, units);
        UnitData[] squad = [.. units.Json.EnumerateObject().Select(unit => context.Hero(unit.Name).Data)];
        if (!stage.LetsIn(squad)) throw RefusedException.OutOfStep("the floor doesn't let this squad in");
    }

    static void Pay(ActionContext context, TowerStageData stage, int tooLittle)
    {
        TowerState tower = context.Player.Tower;
        if (tower.EnergyAt(context.Now) < stage.EnergyCost) throw Refuse(tower, tooLittle, "not enough energy");
        tower.ChangeEnergy(-stage.EnergyCost, context.Now);
    }

    /// <summary>Books a floor in the same order as the client does: the reward, the floor, the quests.</summary>
    public static JsonObject Complete(ActionContext context, TowerStageData stage)
    {
        TowerState tower = context.Player.Tower;
        Reward reward = new();
        if (!tower.IsCompleted(stage) && stage.FirstWinLootbox is { } first) LootRoll.Open(first, reward, context.Dice);
        if (stage.PermanentLootbox is { } always) LootRoll.Open(always, reward, context.Dice);
        JsonObject told = reward.Give(context.Player);
        tower.Complete(stage);
        context.Player.Count(Deed.TowerStageWon(stage.Order));
        context.Player.Celebrate($"tower floor {stage.Order + 1}");
        return told;
    }

    static RefusedException Refuse(TowerState tower, int code, string reason) => new(code, reason, more: new JsonObject { ["the_tower"] = tower.Tell() });
}
