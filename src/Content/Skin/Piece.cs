namespace Content.Skin;

/// <summary>One line of the skin: makes the sprite of its name, and some make others beside it.</summary>
public abstract class Piece
{
    public abstract void Sew(Tailor tailor, string name);
}
