/*
 * Previews AlertDialog and TextInputDialog, each once without its optional content and once with
 * it: an error number for the first, a text to edit for the second.
 */
namespace Tyrmoria.Game;

sealed class AlertDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("notice", static () => Dialog<AlertDialog>().Show("The market is closed on Sundays. Yes, today.", Localization.Get("btn_ok")));
        Add("with a number", static () =>
            Dialog<AlertDialog>().Show("The letter could not be delivered. The owl is very sorry.", Localization.Get("btn_ok"), errorText: "4711"));
    }
}

sealed class TextInputDialogPreview : Preview
{
    protected override void Describe()
    {
        // Without a text to edit the field starts empty, so the confirm button is disabled at
        // first.
        Add("a new name", static () => Dialog<TextInputDialog>().Show("input_name_title", null, Constants.GuildNameCharactersLimit, null));
        Add("a motto", static () => Dialog<TextInputDialog>().Show("input_motto_title",
            "Supper first, then the siege, then more supper", Constants.GuildDescriptionCharactersLimit, null));
    }
}
