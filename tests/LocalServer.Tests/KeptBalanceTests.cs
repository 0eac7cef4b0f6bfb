using Tyrmoria.Core;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer.Tests;

public sealed class KeptBalanceTests : IDisposable
{
    readonly string m_Folder = Directory.CreateTempSubdirectory("balance").FullName;

    public void Dispose() => Directory.Delete(m_Folder, true);

    [Fact]
    public void Only_a_whole_balance_of_the_same_sources_is_taken_from_the_folder()
    {
        string text = BalanceSource.ExpandText(), file = KeptBalance.FileIn(m_Folder);
        (string, string) made = (text, Helper.CalculateMD5(text)), other = ("{}", Helper.CalculateMD5("{}"));
        Assert.Equal(made, KeptBalance.Read(m_Folder));
        string whole = File.ReadAllText(file), sources = whole.Split('\n')[0];

        File.WriteAllText(file, $"{sources}\n{other.Item2}\n{other.Item1}");
        Assert.Equal(other, KeptBalance.Read(m_Folder));
        foreach (string useless in (string[])["", whole[..^9], $"other sources\n{other.Item2}\n{other.Item1}"])
        {
            File.WriteAllText(file, useless);
            Assert.Equal(made, KeptBalance.Read(m_Folder));
            Assert.Equal(whole, File.ReadAllText(file));
        }
    }
}
