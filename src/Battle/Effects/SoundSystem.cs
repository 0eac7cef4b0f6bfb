namespace Tyrmoria.Battle;

/// <summary>Passes each sound to the view of the unit that makes it.</summary>
public sealed class SoundSystem(Contexts contexts) : ReactiveSystem<SoundEntity>(contexts.sound.CreateCollector(SoundMatcher.Sound))
{
    protected override bool Filter(SoundEntity sound) => sound.hasSound;

    protected override void Execute(List<SoundEntity> sounds)
    {
        foreach (SoundEntity sound in sounds)
        {
            Play(sound.sound.SoundId, sound.sound.UnitId);
            sound.Destroy();
        }
    }

    void Play(string? soundId, int unitId)
    {
        if (contexts.gameState.soundMode.Value == SoundMode.Off) return;
        if (contexts.meta.config.value.Sounds.GetById(soundId) is { Path: { } path }
            && contexts.unit.GetEntityWithId(unitId) is { hasUnitViewController: true } unit)
            unit.unitViewController.Value.PlaySound(path);
    }
}
