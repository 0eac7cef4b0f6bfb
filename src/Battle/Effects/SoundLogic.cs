namespace Tyrmoria.Battle;

public static class SoundLogic
{
    public static void Play(Contexts contexts, string? soundId, UnitEntity unit) => Play(contexts, soundId, unit.id.Value);

    public static void Play(Contexts contexts, string? soundId, int unitId)
    {
        if (contexts.gameState.soundMode.Value == SoundMode.Off) return;
        contexts.sound.CreateEntity().AddSound(soundId, unitId);
    }
}
