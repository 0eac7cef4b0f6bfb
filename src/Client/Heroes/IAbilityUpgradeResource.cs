namespace Tyrmoria.Client;

public enum AbilityUpgradeResourceType { Scroll, Unit }

/// <summary>What raises an ability: a scroll, or another hero of the same kind.</summary>
public interface IAbilityUpgradeResource
{
    AbilityUpgradeResourceType GetAbilityUpgradeResourceType();
    string GetName();
}
