namespace Tyrmoria.Balance;

/// <summary>Sorts enemies by the stage in which they stand.</summary>
static class StageSquads
{
    /// <summary>False if the mission has no such stage.</summary>
    public static bool Place(List<SquadData>?[] stages, SquadData squad)
    {
        int stage = squad.StageNum - 1;
        if ((uint)stage >= (uint)stages.Length) return false;
        (stages[stage] ??= []).Add(squad);
        return true;
    }
}
