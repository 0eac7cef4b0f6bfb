using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>What one level of the mine digs, how fast, and how much it holds.</summary>
public sealed class MineLevelCard : Behaviour
{
    [FromLayout] Label m_LevelText = null!;
    [FromLayout] Label m_AmountText = null!;
    [FromLayout] Label m_TimeText = null!;
    [FromLayout] Label m_StorageText = null!;

    /// <param name="title">the key of a text; null if there is nothing to compare with</param>
    public void Show(MineLevelData level, string? title = null)
    {
        m_LevelText.SetActive(title is not null);
        m_LevelText.Text = title is null ? "" : Localization.Get(title);
        m_AmountText.Text = level.GemsPerTick.ToString(CultureInfo.InvariantCulture);
        m_TimeText.Text = Localization.Format("mine_produce_time", UIHelper.TimeLeft(TimeSpan.FromSeconds(level.ProduceTime)));
        m_StorageText.Text = UIHelper.NameAndValue(Localization.Get("mine_storage"), Localization.Format("mine_storage_cap", level.GemsStorageCapacity));
    }
}
