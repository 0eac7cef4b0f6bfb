using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>A figure has a clip for everything that its unit does in a battle, and a blow has a moment in which it hits.</summary>
sealed class FiguresHaveClips : ICheck
{
    static readonly string[] s_Always = ["idle", "walking", "death", "victory", "summon", "resurrect"];

    public IEnumerable<string> Run(JsonElement balance)
    {
        foreach (UnitData unit in UnitsDataStorage.Instance.Records)
        {
            if (!UnitsCanFight.HasFigure(unit)) continue;
            Dictionary<string, float> hits = ArtLibrary.Shared.ClipsOf(unit.TemplateName!).ToDictionary(static clip => clip.Name, static clip => clip.Hit);
            foreach (string clip in s_Always)
                if (!hits.ContainsKey(clip)) yield return $"units of '{unit.Id}': its figure has no clip '{clip}'";
            foreach (string blow in Blows(unit).Distinct())
                if (hits.GetValueOrDefault(blow, -1) < 0)
                    yield return $"units of '{unit.Id}': the clip '{blow}' of its figure is missing or never hits";
        }
    }

    /// <summary>Archers strike with their hands when an enemy stands before them.</summary>
    static IEnumerable<string> Blows(UnitData unit) =>
        ((string[])["attack_melee", .. unit.IsRanged() ? ["attack_range"] : Array.Empty<string>()])
        .Concat(unit.Abilities.Select(AbilitiesDataStorage.Instance.GetById).Select(static ability => ability?.Animation).OfType<string>());
}
