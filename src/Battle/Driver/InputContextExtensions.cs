namespace Tyrmoria.Battle;

public static class InputContextExtensions
{
    public static InputEntity CreateInput(this InputContext context, InputType type)
    {
        InputEntity input = context.CreateEntity();
        input.AddInputType(type);
        return input;
    }
}
