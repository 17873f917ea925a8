namespace Content;

/// <summary>
/// Turns one content file into assets. A class with <see cref="KindAttribute"/> is found by itself; it is made once and used
/// by several threads, so it keeps nothing between two files.
/// </summary>
public abstract class ContentKind
{
    public abstract void Compile(ContentFile file, ContentBuild build);
}

/// <summary>
/// Which files a kind compiles: all of a folder ("messages/"), those with an ending (".bytes"), or .yaml files by their first
/// word ("table").
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class KindAttribute(string name) : Attribute
{
    public readonly string name = name;
}

/// <summary>Whole assets that code works out from several files. Every class of this sort is found and run by itself.</summary>
public abstract class DerivedContent
{
    public abstract void Build(ContentBuild build);
}

/// <summary>A content file; the path is relative to the content folder.</summary>
public sealed record ContentFile(string path)
{
    /// <summary>The folder under content/, and the name of the bundle unless the kind decides otherwise.</summary>
    public string bundle => path.Contains('/') ? path[..path.IndexOf('/')] : "";

    /// <summary>File name without its ending.</summary>
    public string name => Path.GetFileNameWithoutExtension(path);
    public string ending => Path.GetExtension(path);
    public string folder => Path.GetDirectoryName(path)!.Replace('\\', '/');
}
