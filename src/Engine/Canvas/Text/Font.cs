namespace Engine;

/// <summary>
/// The faces in which a text is set: for each character the first that has it. The first face is the one for Latin letters
/// and all digits, so that numbers look alike in every language.
/// </summary>
public sealed class Font(string name, IReadOnlyList<FontFace> faces) : Asset, IBundled<Font>, ILoadsAnywhere
{
    public override string name { get; set; } = name;
    public IReadOnlyList<FontFace> faces { get; } = faces;

    /// <summary>Of the first face, in em: lines are centred on their capitals.</summary>
    internal float capHeight => faces.Count > 0 ? faces[0].capHeight : 0.7f;

    private sealed class State
    {
        public Func<int, FontFace?> findElsewhere = static _ => null;
    }

    /// <summary>Knows a face for a letter that a font lacks, as in a name from another language.</summary>
    public static Func<int, FontFace?> findElsewhere { get => Session.Get<State>().findElsewhere; set => Session.Get<State>().findElsewhere = value; }

    /// <summary>No letter of the text would be a box.</summary>
    public bool CanShow(string text) => text.EnumerateRunes().All(letter => FindFace(letter.Value, isEastAsian: false) != null);

    /// <param name="isEastAsian">Whether the text around it is: some signs are then those of the language's own face.</param>
    internal FontFace? FindFace(int codepoint, bool isEastAsian)
    {
        if (isEastAsian && Script.IsShared(codepoint) && faces.Count > 0 && faces[^1].Has(codepoint))
            return faces[^1];
        foreach (var face in faces)
            if (face.Has(codepoint))
                return face;
        return findElsewhere(codepoint);
    }

    /// <summary>How a bundle keeps a font: each face by its name and its whole file.</summary>
    public static byte[] Pack(IReadOnlyList<(string name, byte[] file)> faces)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(faces.Count);
        foreach (var (name, file) in faces)
        {
            writer.Write(name);
            writer.Write(file.Length);
            writer.Write(file);
        }
        return stream.ToArray();
    }

    public static Font Load(AssetData data)
    {
        using var reader = new BinaryReader(new MemoryStream(data.bytes));
        var faces = new FontFace[reader.ReadInt32()];
        for (var i = 0; i < faces.Length; i++)
            faces[i] = new(reader.ReadString(), reader.ReadBytes(reader.ReadInt32()));
        return new(data.name, faces);
    }
}
