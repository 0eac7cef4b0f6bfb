namespace Tyrmoria.Balance;

/// <summary>The words of the placeholders in ability texts. A word in a text stands for the first of these that it contains.</summary>
enum ParserWords
{
    cooldown = 0, mult_power = 1, effect = 2, impact = 3, value = 4, stacks = 5, duration = 6, base_level = 7, unit = 8, ability = 9,
    chance = 10, radius = 11, width = 12, height = 13, angle = 14, max_objects = 15, activation = 16, target = 17, condition_val = 18,

    /// <summary>Marks the end of the list: no placeholder can use it.</summary>
    max = 19,
}
