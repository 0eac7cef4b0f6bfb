using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>One rule that our content must keep. A new kind of content brings its rule along.</summary>
interface ICheck
{
    /// <summary>One line for each place that breaks the rule, naming table and record.</summary>
    IEnumerable<string> Run(JsonElement balance);
}

static class Checks
{
    public static readonly ICheck[] All =
    [
        new References(),
        new TermsHaveTexts(),
        new TextFiles(),
        new TextsAreShown(),
        new LanguagesMatch(),
        new AbilityTextsFit(),
        new PicturesExist(),
        new AddressesLeadSomewhere(),
        new EmptyTables(),
        new KnownIds(),
        new KnownKeys(),
        new CampaignChain(),
        new StagesHoldEnemies(),
        new UnitsCanFight(),
        new AttackLevels(),
        new PowerClimbsEvenly(),
        new FiguresHaveClips(),
        new AbilitiesCanHappen(),
        new EffectsAreDrawn(),
        new ScoutsHavePlaces(),
        new MaterialsExist(),
        new ItemsCanBeFound(),
        new RulesCoverHeroes(),
        new CalendarsAreFull(),
        new ChestsKeepPromises(),
        new PricesAreFair(),
        new NoPriceGoesRound(),
        new TableSizes(),
        new TimersTick(),
        new ServerFilesMakeSense(),
        new FilesCanBeRead(),
    ];
}
