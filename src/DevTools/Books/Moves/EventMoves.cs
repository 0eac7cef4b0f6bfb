namespace Tyrmoria.DevTools;

/// <summary>Events behind the Portal: slabs are broken, quests are done, and everything that can be cooked is cooked.</summary>
sealed class EventMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    public override void Load() => EventsManager.Instance.UpdateEvents(fullUpdate: true);

    public override IEnumerable<object> Books => [EventsManager.Instance];

    /// <summary>Forgets events that are over and requests those that have begun, because no screen does so here.</summary>
    public override void CatchUp()
    {
        if (!EventsManager.Instance.NeedUpdateEvents() && EventsManager.Instance.GetActiveEvent()?.NeedUpdateState() == false) return;
        EventsManager.Instance.Reset();
        Load();
    }

    /// <summary>The active event with its complete state, or null.</summary>
    T? Visit<T>() where T : EventInfo
    {
        CatchUp();
        Session.Current.Settle();
        return EventsManager.Instance.GetActiveEvent() is T { } info && !info.NeedUpdateState() ? info : null;
    }

    [Often(20)]
    public bool BreakSlab(Random dice)
    {
        if (Visit<FieldOfDreamsEventInfo>() is not { } field) return false;
        int[] closed = [.. Enumerable.Range(0, 15).Where(index => field.GetSlotInfo(index) is null)];
        if (closed.Length == 0) Session.Current.Wait(done => field.RefreshField(done, done));
        else if (!field.TryUseHammer()) return false;
        else Session.Current.Wait(done => field.BreakSlot(new(closed[dice.Next(closed.Length)], null), _ => done(), done));
        return true;
    }

    public bool GetHammer(Random dice)
    {
        if (Visit<FieldOfDreamsEventInfo>() is not { } field) return false;
        if (field.IsQuestCompleted()) Session.Current.Wait(done => field.CompleteQuest(done, done));
        else if (field.IsFreeHammerAvailable()) Session.Current.Wait(done => field.CollectFreeHammer(done, done));
        else return false;
        return true;
    }

    [Often(5)]
    public bool BuyHammer(Random dice)
    {
        if (Visit<FieldOfDreamsEventInfo>() is not { } field || !Player.EnoughGems(field.GetData().HammerPurchasePrice)) return false;
        Session.Current.Wait(done => field.BuyHammer(done, done));
        return true;
    }

    [Often(20)]
    public bool Cook(Random dice)
    {
        if (Visit<AlchemyEventInfo>() is not { } pot) return false;
        AlchemyEventCase[] possible =
            [.. pot.GetData().Cases.Where(static recipe => AlchemyEventInfo.HasReagent(recipe) && AlchemyEventInfo.HasSource(recipe))];
        if (possible.Length == 0) return false;
        Session.Current.Wait(done => pot.Create(possible[dice.Next(possible.Length)], (_, _) => done(), done));
        return true;
    }

    [Often(5)]
    public bool BuyReagent(Random dice)
    {
        if (Visit<AlchemyEventInfo>() is not { } pot) return false;
        AlchemyEventCase recipe = pot.GetData().Cases[dice.Next(pot.GetData().Cases.Length)];
        if (!Player.EnoughGems(recipe.ReagentPurchasePrice)) return false;
        Session.Current.Wait(done => pot.BuyReagent(recipe, done, done));
        return true;
    }

    public bool GetReagent(Random dice)
    {
        if (Visit<AlchemyEventInfo>() is not { } pot || !pot.IsFreeReagentAvailable()) return false;
        Session.Current.Wait(done => pot.CollectFreeReagent(done, done));
        return true;
    }

    public override IEnumerable<string> Tell() => EventsManager.Instance.GetActiveEvent() switch
    {
        FieldOfDreamsEventInfo field => [$"garden    {field.GetOpenedSlotsAmount()} slabs open, {field.HammersAmount} hammers"],
        AlchemyEventInfo pot => [$"pot       {pot.CurrentPoints} points"],
        _ => [],
    };
}
