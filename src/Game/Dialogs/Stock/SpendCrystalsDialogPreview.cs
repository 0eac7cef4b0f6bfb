/*
 * Previews the question through SpendCrystalsDialog.Ask, which opens the dialog only for a price
 * the player can pay and otherwise runs the empty purchase action at once.
 */
namespace Tyrmoria.Game;

sealed class SpendCrystalsDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("an offer", static () => SpendCrystalsDialog.Ask(Cost.Gems(40), Localization.Get("offer_second_breakfast"), static () => { }));
        Add("what is owned already", static () =>
            SpendCrystalsDialog.Ask(Cost.Gems(3), Localization.Get("chest_frosty_chest"), static () => { }, deed: "lootbox_open_now"));
        Add("too much", static () => SpendCrystalsDialog.Ask(Cost.Gems(1200), new string('m', 200), static () => { }), isTooMuch: true);
    }
}
