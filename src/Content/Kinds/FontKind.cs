namespace Content.Kinds;

using System.Text;
using Content.Text;
using Engine;

/// <summary>"font:" with the TrueType files of its faces, as paths from the content folder. The one for Latin letters and digits comes first.</summary>
[Kind("font")]
internal sealed class FontKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        var (key, faces) = ((FieldsNode)build.Yaml(file.path)).fields[0];
        if (faces is not ListNode { items.Count: > 0 } list)
        {
            build.Error(key.place, "NoFaces", "A font needs a list of faces, such as [fonts/latin.ttf, fonts/ja.ttf].");
            return;
        }
        var files = list.items.Select(item => ((TextNode)item).text).ToArray();
        foreach (var (path, item) in files.Zip(list.items))
            Check(path, item.place, build);
        build.Add<Font>(file.bundle, file.name, Font.Pack([.. files.Select(path => (Path.GetFileNameWithoutExtension(path), build.Bytes(path)))]), key.place);
    }

    /// <summary>A file that the game could not read stops the build, not the game. So does one that nobody may give away: its licence goes with it.</summary>
    private static void Check(string path, Place place, ContentBuild build)
    {
        try
        {
            var face = new FontFace(path, build.Bytes(path));
            // Whose it is stands in the font itself, and at the head of the text.
            if (!build.Files("fonts", "LICENSE-*.txt").Any(text => face.file.IndexOf(Encoding.BigEndianUnicode.GetBytes(build.Text(text).Split('\n')[0].TrimEnd())) > 0))
                build.Error(place, "NoLicence", $"No text fonts/LICENSE-….txt begins with the copyright line that {path} holds. Add the font's licence.");
        }
        catch (InvalidDataException error)
        {
            build.Error(place, "DamagedFont", error.Message);
        }
    }
}
