namespace Tyrmoria.LocalServer;

partial class PlayerState
{
    /// <summary>Books a material that the player gets, wherever it belongs.</summary>
    public void Receive(MaterialData material, int amount)
    {
        switch (material.Receipt)
        {
            case Receipt.Gold: Purse.AddGold(amount); break;
            case Receipt.Crystals: Purse.AddCrystals(amount); break;
            case Receipt.Experience: AddExperience(amount); break;
            case Receipt.Stack: Purse.AddToStack(material, amount); break;
        }
    }
}
