namespace Tyrmoria.Game;

sealed class TitleSheetPreview : Preview
{
    protected override void Describe() => Add("morning", static () => _ = new TitleSheet());
}
