/*
 * Lets a Witness watch a windowless game and checks that a repeated error, a missing text and a
 * screen without a way on each count as one fault and leave one picture.
 */
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools.Tests;

/// <summary>Whoever plays for hours and finds nothing wrong must be able to find something.</summary>
public sealed class WitnessTests
{
    [Fact]
    public void Errors_missing_texts_and_screens_without_a_way_on_are_told_once_each()
    {
        string folder = Directory.CreateTempSubdirectory("witness").FullName;
        using WindowlessGame game = new(1);
        using Witness witness = new(game, folder, "fault");
        Canvas sheet = new("sheet");
        Button way = new("way", sheet) { Width = 200, Height = 60 };
        way.Click.Add(static () => { });
        // Twelve seconds with a working button are no fault, though eleven without one will be.
        Look(12);
        Assert.Equal(0, witness.Faults);

        Log.Error("A stone fell on item 7");
        Look();
        // Differs from the first error just in its number and so isn't counted again.
        Log.Error("A stone fell on item 8");
        Look();
        Assert.Equal(1, witness.Faults);

        _ = new Label("words", sheet) { Text = "btn_of_nobody" };
        Look();
        Assert.Equal(2, witness.Faults);

        way.SetActive(false);
        // Nine seconds without a button are still allowed, and two more make the fault.
        Look(9);
        Assert.Equal(2, witness.Faults);
        Look(2);
        Assert.Equal(3, witness.Faults);
        Assert.Equal(3, Directory.GetFiles(folder, "*.png").Length);
        Directory.Delete(folder, recursive: true);

        void Look(double seconds = 0)
        {
            game.Run(seconds);
            witness.Look(new Reach());
        }
    }
}
