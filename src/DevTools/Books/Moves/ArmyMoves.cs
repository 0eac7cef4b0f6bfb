namespace Tyrmoria.DevTools;

/// <summary>The tactics screen: heroes come, go and change their places, and the army is saved when the player leaves.</summary>
sealed class ArmyMoves : Moves
{
    public bool ChangeArmy(Random dice)
    {
        PlayerArmyInfo army = PlayerProfile.Instance.GetArmy((PlayerArmyType)dice.Next((int)PlayerArmyType.Count))!;
        int[] free = [.. Enumerable.Range(0, Constants.CellsInArmy).Where(cell => !army.m_Squads.Exists(squad => squad.m_SquadIndex == cell))];
        UnitInfo hero = PlayerProfile.Instance.PlayerHeroes.Values.ElementAt(dice.Next(PlayerProfile.Instance.PlayerHeroes.Count));
        int cell = free[dice.Next(free.Length)];

        if (!army.HasUnit(hero))
        {
            if (army.CountUnits() == Constants.MaxSquadsInPlayerArmy) army.RemoveFromArmy(army.m_Squads[0].m_Hero.m_DbId!);
            army.AddToArmy(hero, cell);
        }
        else if (army.CountUnits() > 1 && dice.Next(3) == 0) army.RemoveFromArmy(hero.m_DbId!);
        else army.ChangeSquadIndex(hero.m_DbId!, cell);
        army.Save();
        return true;
    }

    public override IEnumerable<string> Tell() =>
        from type in (PlayerArmyType[])[PlayerArmyType.Default, PlayerArmyType.Defense]
        let army = PlayerProfile.Instance.GetArmy(type)
        select $"{type,-9} {string.Join(", ", army.m_Squads.Select(static squad => squad.m_Hero.GetName()))} "
            + $"with a power of {UIHelper.FormatLongNumber((long)army.GetPower())}";
}
