namespace Tyrmoria.Balance;

/// <summary>Enemies by the stage that they stand in.</summary>
static class StageSquads
{
    /// <summary>False when there is no such stage.</summary>
    public static bool Place(List<SquadData>?[] stages, SquadData squad)
    {
        int stage = squad.StageNum - 1;
        if ((uint)stage >= (uint)stages.Length) return false;
        (stages[stage] ??= []).Add(squad);
        return true;
    }
}
