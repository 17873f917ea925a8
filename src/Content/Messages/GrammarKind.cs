namespace Content.Messages;

using Engine;

/// <summary>"grammar:", followed by the words that bend, for one language; the file has the name of its folder.</summary>
[Kind("grammar")]
internal sealed class GrammarKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        if (MessageLanguage.all.FirstOrDefault(one => one.folder == file.name) is { } language)
            build.Add<TextAsset>(file.bundle, file.name, Grammar.Read(build, language.language).Write(), new(file.path));
        else
            build.Error(new(file.path), "UnknownLanguage", $"No language is called '{file.name}'. There are {string.Join(", ", MessageLanguage.all.Select(language => language.folder))}.");
    }
}
