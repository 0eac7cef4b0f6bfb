namespace Tyrmoria.Game;

/// <summary>
/// What a result dialog shows. Buttons that are null stay hidden. The way home is always at the
/// lower left and the statistics above it, because players press a familiar place without reading.
/// </summary>
sealed record ResultScreen
{
    /// <summary>Replaces "Victory" or "Defeat" where nobody wins or loses.</summary>
    public string? Word { get; init; }

    /// <summary>The line below that word.</summary>
    public required string Text { get; init; }

    /// <summary>An enemy that was wounded but not beaten, or null.</summary>
    public EnemyLeft? Enemy { get; init; }

    /// <summary>The results of a fight that isn't fought to be won. They take the place of the hints how to get stronger.</summary>
    public ResultFact[] Facts { get; init; } = [];

    public ResultButton? UpLeft { get; init; }
    public ResultButton? MiddleLeft { get; init; }
    public ResultButton? BottomLeft { get; init; }
    public ResultButton? UpRight { get; init; }
    public ResultButton? BottomRight { get; init; }

    /// <summary>The harder difficulties show stars.</summary>
    public bool HasStars { get; init; }

    /// <summary>The experience that the account has gained. It has been added already.</summary>
    public int Experience { get; init; }

    /// <summary>What a fight against another player has brought; null if nothing.</summary>
    public ArenaGain? Gain { get; init; }

    /// <summary>The mission to which the button at the lower right leads. Its power is compared with the squad's.</summary>
    public MissionData? Next { get; init; }
    public MissionDifficulty Difficulty { get; init; }

    /// <summary>A reward that is shown after everything else.</summary>
    public PaymentResult? Reward { get; init; }
    public RewardSource Source { get; init; } = RewardSource.Campaign;
}

/// <param name="Name">what was counted</param>
/// <param name="Note">a remark beside the value, or null</param>
sealed record ResultFact(string Name, string Value, string? Note = null)
{
    /// <summary>Pictures of things, shown in place of the value.</summary>
    public IReadOnlyList<ResultThing> Things { get; init; } = [];
}

sealed record ResultThing(string? Icon, string Amount, string Tip)
{
    public static ResultThing[] Of(IEnumerable<(MaterialData Material, int Amount)> materials) =>
        [.. materials.Select(
            static line => new ResultThing(Cost.Of(line.Material, line.Amount).Icon, UIHelper.FormatLongNumber(line.Amount), line.Material.GetFullName()))];

    /// <summary>The rewards that come by letter when a great boss falls, or has fallen.</summary>
    public static ResultThing[] EachFall(BossGain gain)
    {
        ResultThing[] things = Of(gain.EachFall.Select(line => (line.Material, line.Amount * Math.Max(1, gain.Paid))));
        return gain.Chest is { } chest ? [.. things, Of(chest)] : things;
    }

    public static ResultThing Of(LootboxData chest) => new(ResourcesHelper.GetSprite(chest.GetIconPath()), "", Localization.Get(chest.Name ?? ""));
}
