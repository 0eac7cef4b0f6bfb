namespace Tyrmoria.Core;

/// <summary>The numbers are stored in the players' settings.</summary>
public enum GameLanguage
{
    English = 10,
    French = 14,
    Deutch = 15,
    Italian = 21,
    Japanese = 22,
    Korean = 23,
    Poland = 27,
    BrazilPortugal = 28,
    Russian = 30,
    Spanish = 34,
    Vietnamese = 39,
    ChineseSimplified = 40,
    ChineseTraditional = 41,
}
