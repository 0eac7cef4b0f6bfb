/*
 * Opens the same seeded campaign battle for each case, lets it run for a moment, then pauses it
 * and shows a story dialogue over it. The lines come from the storage or are built from JSON. A
 * Teller on its own node does the waiting and, if asked to, the press.
 */
using System.Collections;
using System.Text.Json;

namespace Tyrmoria.Game;

/// <summary>Story dialogues over the first battle, as a new player sees them.</summary>
sealed class StoryDialogueDialogPreview : Preview
{
    const ulong Seed = 7;
    const float Before = 2.6f;
    const string Fingers = "9663ba5c-c51f-4e0b-ba35-3af2aa065ff1";

    protected override void Describe()
    {
        Add("first words", static () => Line("30916bf9-a168-4f07-bf4b-5fc5043ab47a"), 3.2f);
        // Typing starts after about 1.35 s (0.85 to open, 0.5 for the speaker), so by the press at
        // 2.4 s about 105 characters can be out: a shorter line leads on to the next, a longer one
        // is shown whole.
        Add("somebody answers", static () => FirstOf(Fingers), 5.2f, press: 2.4f);
        Add("opening", static () => Line(Fingers), 0.62f);
        Add("typing", static () => Line("3b6b97b7-3abf-467d-947f-b2a2cb63f369"), 1.5f);
        Add("nobody there", static () => Read("""{"id":"x","unit_id":"nobody","text":"story_line_road","is_on_left_side":false}"""), 3.2f);
    }

    /// <summary>
    /// Both times count from the opening of the dialogue, so 5.2 s becomes 2.6 + 5.2 = 7.8 s.
    /// Infinity means no press.
    /// </summary>
    void Add(string name, Func<StoryDialogueData?> line, float seconds, float press = float.PositiveInfinity) => Add(name, () =>
    {
        BattleStart.LoadBalance();
        BattleStart.Open(TestBattle.OfCampaign("1-1", "start", Seed));
        new Node("story").Add(new Teller(line, press));
    }, Before + seconds);

    static StoryDialogueData? Line(string id) => StoryDialoguesDataStorage.Instance.GetById(id);

    /// <summary>A line that Osric says, followed by another one.</summary>
    static StoryDialogueData FirstOf(string next) =>
        Read($$"""{"id":"x","unit_id":"osric","text":"story_line_woodpile","is_on_left_side":true,"next":"{{next}}"}""");

    static StoryDialogueData Read(string json)
    {
        StoryDialogueData line = new();
        using JsonDocument document = JsonDocument.Parse(json);
        line.Init(document.RootElement);
        return line;
    }

    sealed class Teller(Func<StoryDialogueData?> line, float press) : Behaviour
    {
        protected override void Start() => StartRoutine(Later());

        IEnumerator Later()
        {
            yield return Wait.Seconds(Before);
            // The dialogue doesn't pause the battle by itself; in a lesson, its step does that.
            UIManager.Instance!.BattleContexts!.gameState.isPause = true;
            StoryDialogueDialog story = Dialog<StoryDialogueDialog>();
            story.Show(line());
            if (float.IsInfinity(press)) yield break;
            yield return Wait.Seconds(press);
            story.OnClickNext();
        }
    }
}
