using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

/// <summary>Values that grow along the campaign: from a first to a last one, or in steps that each hold from a mission on.</summary>
static class Between
{
    /// <summary>The share <paramref name="part"/> (0 to 1) of the way from the first to the last value of a list.</summary>
    public static double At(this JsonNode? ends, double part)
    {
        double first = ends![0]!.GetValue<double>(), last = ends[1]!.GetValue<double>();
        return first + (last - first) * part;
    }

    /// <summary>The value of the last step that begins at this number or before it.</summary>
    public static int Step(this JsonObject steps, int number)
    {
        int value = 0;
        foreach ((string from, JsonNode? step) in steps)
            if (int.Parse(from, CultureInfo.InvariantCulture) <= number) value = step!.GetValue<int>();
        return value;
    }
}
