namespace Engine;

/// <summary>Cannot be seen, only touched.</summary>
public sealed class TouchArea : Graphic
{
    protected internal override void Draw(DrawList list, Color color) { }
}
