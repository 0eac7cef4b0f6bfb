using System.Reflection;
using Xunit.v3;

namespace Tyrmoria;

/// <summary>Takes a second or more. <c>dotnet test --filter-not-trait pace=slow</c> leaves it out.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
sealed class SlowAttribute : Attribute, ITraitAttribute
{
    public const string Trait = "pace", Value = "slow";

    public IReadOnlyCollection<KeyValuePair<string, string>> GetTraits() => [new(Trait, Value)];
}

/// <summary>Keeps the others quick: whoever writes a slow test hears of it at once.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
sealed class QuickUnlessSlowAttribute : BeforeAfterTestAttribute
{
    /// <summary>Of the processor's time: what else runs on the machine doesn't count. The first test of a program pays for its start.</summary>
    static readonly TimeSpan s_Most = TimeSpan.FromSeconds(10);

    TimeSpan m_Start;

    public override void Before(MethodInfo method, IXunitTest test) => m_Start = Environment.CpuUsage.TotalTime;

    public override void After(MethodInfo method, IXunitTest test)
    {
        TimeSpan taken = Environment.CpuUsage.TotalTime - m_Start;
        if (taken > s_Most && !test.Traits.ContainsKey(SlowAttribute.Trait))
            throw new InvalidOperationException(
                $"This test took {taken.TotalSeconds:0} s of the processor. Make it quicker, or mark it [Slow]: then nobody waits for it between two thoughts");
    }
}
