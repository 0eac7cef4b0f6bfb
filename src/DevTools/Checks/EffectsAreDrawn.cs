using System.Text.Json;

namespace Tyrmoria.DevTools;

sealed class EffectsAreDrawn : ICheck
{
    public IEnumerable<string> Run(JsonElement balance) => VFxDataStorage.Instance.Records
        .Where(static effect => !ContentFolder.Exists($"art/effects/{effect.TemplateName}.json"))
        .Select(static effect => $"visual_effects of '{effect.Id}': nobody has drawn '{effect.TemplateName}'");
}
