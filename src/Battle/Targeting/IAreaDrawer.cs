namespace Tyrmoria.Battle;

/// <summary>Called with the area of an ability at the moment in which the ability chooses its units. For developers who work on the battle.</summary>
public interface IAreaDrawer
{
    /// <param name="direction">the direction in which the cone opens</param>
    /// <param name="upper">the end of one edge; the other one ends at <paramref name="lower"/></param>
    void Cone(Contexts contexts, AbilityEntity ability, Vector3D position, Vector3D direction, Vector3D upper, Vector3D lower, float radius);

    void Circle(Contexts contexts, AbilityEntity ability, Vector3D position, float radius);

    /// <param name="origin">the middle of the side from which the rectangle extends</param>
    /// <param name="rotation">degrees from the right, counter-clockwise</param>
    void Rect(Contexts contexts, AbilityEntity ability, Vector3D origin, float width, float height, float rotation);
}
