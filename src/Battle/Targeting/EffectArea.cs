namespace Tyrmoria.Battle;

/// <summary>The part of the field that an effect covers, worked out once and then asked about each unit.</summary>
readonly struct EffectArea
{
    readonly AbilityEffectShapeType _type;
    readonly Vector3D _origin, _direction;
    readonly float _radius, _halfAngle, _width, _height;
    readonly Vector3D _upperEdge, _lowerEdge;
    readonly float _cos, _sin;

    public static EffectArea Of(AbilityEffectShapeData shape, int level, UnitEntity owner, UnitEntity target) => new(shape, level, owner, target);

    EffectArea(AbilityEffectShapeData shape, int level, UnitEntity owner, UnitEntity target)
    {
        _type = shape.m_Type;
        _origin = target.position.Value;
        switch (_type)
        {
            case AbilityEffectShapeType.Circle:
                _radius = shape.m_Radius.Value(level);
                break;
            case AbilityEffectShapeType.Cone:
                // It opens where the target faces.
                _direction = target.isFlipped ? Vector3D.Left : Vector3D.Right;
                _radius = shape.m_Radius.Value(level);
                _halfAngle = shape.m_Angle.Value(level) * 0.5f;
                float x = _direction.X * _radius * (float)Math.Cos(_halfAngle * MathUtils.Deg2Rad);
                float z = _radius * (float)Math.Sin(_halfAngle * MathUtils.Deg2Rad);
                _upperEdge = _origin + new Vector3D(x, 0, z);
                _lowerEdge = _origin + new Vector3D(x, 0, -z);
                break;
            case AbilityEffectShapeType.Rect:
                // It starts at the caster; the units are turned into its frame.
                Vector3D aim = _origin - owner.position.Value;
                _origin = owner.position.Value;
                _width = shape.m_Width.Value(level);
                _height = shape.m_Height.Value(level);
                float angle = shape.m_AimToTarget ? Vector3D.SignedAngle(aim, Vector3D.Right, Vector3D.Up)
                    : owner.isFlipped ? 180 - shape.m_Angle.Value(level) : shape.m_Angle.Value(level);
                _cos = (float)Math.Cos(-angle * MathUtils.Deg2Rad);
                _sin = (float)Math.Sin(-angle * MathUtils.Deg2Rad);
                break;
        }
    }

    public bool Touches(Vector3D position, float radius) => _type switch
    {
        AbilityEffectShapeType.Global => true,
        AbilityEffectShapeType.Circle => IsWithin(position, radius),
        AbilityEffectShapeType.Cone => IsWithin(position, radius) && (Vector3D.Angle(_direction, position - _origin) <= _halfAngle
            || AbilityEffectObjectShapeLogic.CheckLineIntersectCircle(_upperEdge, position, _origin, radius)
            || AbilityEffectObjectShapeLogic.CheckLineIntersectCircle(_lowerEdge, position, _origin, radius)),
        AbilityEffectShapeType.Rect => AbilityEffectObjectShapeLogic.CheckCircleRectIntersection(_origin, Turn(position), radius, _width, _height),
        _ => false
    };

    public void Show(IAreaDrawer drawer, Contexts contexts, AbilityEntity ability)
    {
        if (_type == AbilityEffectShapeType.Circle) drawer.Circle(contexts, ability, _origin, _radius);
        else if (_type == AbilityEffectShapeType.Cone) drawer.Cone(contexts, ability, _origin, _direction, _upperEdge, _lowerEdge, _radius);
        else if (_type == AbilityEffectShapeType.Rect) drawer.Rect(contexts, ability, _origin, _width, _height, MathF.Atan2(-_sin, _cos) * MathUtils.Rad2Deg);
    }

    bool IsWithin(Vector3D position, float radius) =>
        Vector3D.DistanceSqrt(position, _origin) <= (_radius + radius) * (_radius + radius);

    Vector3D Turn(Vector3D position)
    {
        (float dx, float dz) = (position.X - _origin.X, position.Z - _origin.Z);
        return new(_origin.X + dx * _cos - dz * _sin, position.Y, _origin.Z + dx * _sin + dz * _cos);
    }
}
