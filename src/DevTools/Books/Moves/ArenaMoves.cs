using System.Text.Json.Nodes;
using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>Fights in the Arena with a random outcome, and what is paid for there.</summary>
sealed class ArenaMoves : Moves
{
    static PvpManager Arena => PvpManager.Instance;
    static PlayerProfile Player => PlayerProfile.Instance;

    public override void Load() => Arena.TryUpdateSeasonInfo();

    /// <summary>The Arena's replies also tell the results of attacks on the player.</summary>
    public override void CatchUp()
    {
        // A new season may have begun while the client stayed open.
        Arena.TryUpdateSeasonInfo(static () =>
        {
            if (CanEnter) GameRequest.PvpGetOpponents(static reply => Player.SetPvpRankAmount(reply.GetInt("pvp_rank")), static _ => false);
        });
    }

    static bool CanEnter => Player.IsPvPAvailable() && Arena.IsInited && Arena.IsSeasonActive();

    public bool FightInArena(Random dice)
    {
        if (!CanEnter || Player.GetPvpTicketsAmount() <= 0) return false;
        bool isWon = dice.Next(2) == 0;
        Session.Current.Wait(done => GameRequest.PvpGetOpponents(list =>
        {
            Player.SetPvpRankAmount(list.GetInt("pvp_rank"));
            PvpOpponentInfo opponent = new(list["opponents"]![dice.Next(list["opponents"]!.AsArray().Count)]!.AsObject());
            ArenaKind.Begin(new PvPMissionConfig(opponent, 0, PvpBattleType.Default), [],
                mission => ArenaKind.Finish(mission, isWon, null, _ => done(), static _ => false), static _ => false);
        }, static _ => false));
        return true;
    }

    [Often(2)]
    public bool BuyTickets(Random dice) => CanEnter && !Player.IsMaxPvpTicketsAmount() && ArenaTickets.TryBuy();
}
