namespace Tyrmoria.Battle;

/// <summary>Is told where abilities reach, at the moment in which they choose their units. For those who work on the battle.</summary>
public interface IAreaDrawer
{
    /// <param name="direction">where it opens</param>
    /// <param name="upper">the end of one edge; the other one ends at <paramref name="lower"/></param>
    void Cone(Contexts contexts, AbilityEntity ability, Vector3D position, Vector3D direction, Vector3D upper, Vector3D lower, float radius);

    void Circle(Contexts contexts, AbilityEntity ability, Vector3D position, float radius);

    /// <param name="origin">the middle of the side from which it runs</param>
    /// <param name="rotation">degrees from the right, against the clock</param>
    void Rect(Contexts contexts, AbilityEntity ability, Vector3D origin, float width, float height, float rotation);
}
