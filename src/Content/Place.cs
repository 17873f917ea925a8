namespace Content;

/// <summary>A place in a content file. Lines and columns count from 1.</summary>
public readonly record struct Place(string file, int line = 1, int column = 1)
{
    public override string ToString() => $"{file}({line},{column})";
}
