namespace Tyrmoria.Battle;

/// <summary>Gives floating texts a view and adds them to the list of their unit, which lays out all texts of a frame at once.</summary>
public sealed class FxTextSystem(Contexts contexts) : ReactiveSystem<FxEntity>(contexts.fx.CreateCollector(FxMatcher.Text))
{
    protected override bool Filter(FxEntity fx) => fx is { hasText: true, hasTargetUnit: true, isDestroyed: false, hasView: false };

    protected override void Execute(List<FxEntity> texts)
    {
        foreach (FxEntity text in texts)
        {
            if (contexts.unit.GetEntityWithId(text.targetUnit.Id) is not { } unit || contexts.meta.services.value.View.LoadText(text) is not { } view)
            {
                text.isDestroyed = true;
                continue;
            }
            text.AddView(view);
            List<int> list = unit.hasTextList ? unit.textList.Value : contexts.meta.listPool.value.Integers.Claim();
            list.Add(text.id.Value);
            unit.ReplaceTextList(list);
        }
    }
}
