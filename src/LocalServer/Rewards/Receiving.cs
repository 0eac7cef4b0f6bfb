namespace Tyrmoria.LocalServer;

partial class PlayerState
{
    /// <summary>Gives the player a material: as gold, crystals or experience, or as a stack in the purse.</summary>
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
