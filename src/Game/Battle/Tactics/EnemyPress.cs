using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Before a fight, a press on an enemy shows what it can do.</summary>
sealed class EnemyPress(Contexts contexts, UnitEntity enemy) : Behaviour, IPointerClickHandler
{
    const float OverHead = 24, UnderFeet = 12, Width = 0.6f;

    /// <param name="height">height of its head, in units of the node</param>
    public static void Create(Contexts contexts, UnitEntity enemy, Node figure, float height)
    {
        Node node = new("press", figure);
        float width = height * Width;
        node.Add(new BoxCollider { Area = new SKRect(-width / 2, -height - OverHead, width / 2, UnderFeet) });
        node.Add(new EnemyPress(contexts, enemy));
    }

    public void OnPointerClick(PointerEvent pointer) => Explain(contexts, enemy);

    /// <summary>Shows who a unit on the field is and what it can do; also used for the player's own heroes.</summary>
    public static void Explain(Contexts contexts, UnitEntity fighter)
    {
        UIManager.Instance?.GetDialog<MissionEnemyInfoDialog>()?.Show(fighter.unitInfo.Data, Describe);

        string? Describe(AbilityData data)
        {
            if (!fighter.hasAbilities) return null;
            foreach (int id in fighter.abilities.List)
                if (contexts.ability.GetEntityWithId(id) is { hasAbilityInfo: true, abilityInfo: var known } && known.Data == data)
                    return AbilityTextParser.ParseDescription(new AbilityInfo(data, known.Level), new Fighter(fighter), false);
            return null;
        }
    }

    protected override void Update()
    {
        if (contexts.gameState.isBattleStarted) Object.Destroy();
    }
}
