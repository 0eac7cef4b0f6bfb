namespace Tyrmoria.Battle;

/// <summary>The part of the field that an effect covers, calculated once and then tested for each unit.</summary>
readonly struct EffectArea
{
    readonly AbilityEffectShapeType m_Type;
    readonly Vector3D m_Origin, m_Direction;
    readonly float m_Radius, m_HalfAngle, m_Width, m_Height;
    readonly Vector3D m_UpperEdge, m_LowerEdge;
    readonly float m_Cos, m_Sin;

    public static EffectArea Of(AbilityEffectShapeData shape, int level, UnitEntity owner, UnitEntity target) => new(shape, level, owner, target);

    EffectArea(AbilityEffectShapeData shape, int level, UnitEntity owner, UnitEntity target)
    {
        m_Type = shape.m_Type;
        m_Origin = target.position.Value;
        switch (m_Type)
        {
            case AbilityEffectShapeType.Circle:
                m_Radius = shape.m_Radius.Value(level);
                break;
            case AbilityEffectShapeType.Cone:
                // The cone opens in the direction in which the target looks.
                m_Direction = target.isFlipped ? Vector3D.Left : Vector3D.Right;
                m_Radius = shape.m_Radius.Value(level);
                m_HalfAngle = shape.m_Angle.Value(level) * 0.5f;
                float x = m_Direction.X * m_Radius * (float)Math.Cos(m_HalfAngle * MathUtils.Deg2Rad);
                float z = m_Radius * (float)Math.Sin(m_HalfAngle * MathUtils.Deg2Rad);
                m_UpperEdge = m_Origin + new Vector3D(x, 0, z);
                m_LowerEdge = m_Origin + new Vector3D(x, 0, -z);
                break;
            case AbilityEffectShapeType.Rect:
                // The rectangle starts at the caster. The positions of units are rotated into its coordinate system.
                Vector3D aim = m_Origin - owner.position.Value;
                m_Origin = owner.position.Value;
                m_Width = shape.m_Width.Value(level);
                m_Height = shape.m_Height.Value(level);
                float angle = shape.m_AimToTarget ? Vector3D.SignedAngle(aim, Vector3D.Right, Vector3D.Up)
                    : owner.isFlipped ? 180 - shape.m_Angle.Value(level) : shape.m_Angle.Value(level);
                m_Cos = (float)Math.Cos(-angle * MathUtils.Deg2Rad);
                m_Sin = (float)Math.Sin(-angle * MathUtils.Deg2Rad);
                break;
        }
    }

    public bool Touches(Vector3D position, float radius) => m_Type switch
    {
        AbilityEffectShapeType.Global => true,
        AbilityEffectShapeType.Circle => IsWithin(position, radius),
        AbilityEffectShapeType.Cone => IsWithin(position, radius) && (Vector3D.Angle(m_Direction, position - m_Origin) <= m_HalfAngle
            || AbilityEffectObjectShapeLogic.CheckLineIntersectCircle(m_UpperEdge, position, m_Origin, radius)
            || AbilityEffectObjectShapeLogic.CheckLineIntersectCircle(m_LowerEdge, position, m_Origin, radius)),
        AbilityEffectShapeType.Rect => AbilityEffectObjectShapeLogic.CheckCircleRectIntersection(m_Origin, Turn(position), radius, m_Width, m_Height),
        _ => false
    };

    public void Show(IAreaDrawer drawer, Contexts contexts, AbilityEntity ability)
    {
        if (m_Type == AbilityEffectShapeType.Circle) drawer.Circle(contexts, ability, m_Origin, m_Radius);
        else if (m_Type == AbilityEffectShapeType.Cone) drawer.Cone(contexts, ability, m_Origin, m_Direction, m_UpperEdge, m_LowerEdge, m_Radius);
        else if (m_Type == AbilityEffectShapeType.Rect)
            drawer.Rect(contexts, ability, m_Origin, m_Width, m_Height, MathF.Atan2(-m_Sin, m_Cos) * MathUtils.Rad2Deg);
    }

    bool IsWithin(Vector3D position, float radius) =>
        Vector3D.DistanceSqrt(position, m_Origin) <= (m_Radius + radius) * (m_Radius + radius);

    Vector3D Turn(Vector3D position)
    {
        (float dx, float dz) = (position.X - m_Origin.X, position.Z - m_Origin.Z);
        return new(m_Origin.X + dx * m_Cos - dz * m_Sin, position.Y, m_Origin.Z + dx * m_Sin + dz * m_Cos);
    }
}
