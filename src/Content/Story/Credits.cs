namespace Content.Story;

using System.Text;
using Content.Text;
using Engine;

/// <summary>Whose work the game uses, for the player to read: the same text as in the repository, without its marks.</summary>
public sealed class Credits : DerivedContent
{
    private const string PATH = "CREDITS.md", ICONS = "icons/game-icons", AUTHORS = ICONS + "/authors.yaml";

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(PATH))
            return;
        var lines = build.Text(PATH).Split('\n').Select(static line => line.TrimStart('#', '-', ' ').TrimEnd());
        build.Add<TextAsset>("scenes_option", "Credits", Encoding.UTF8.GetBytes(string.Join('\n', lines).Trim()), new(PATH));
        CheckIcons(build);
    }

    /// <summary>Icons may be given away as long as their authors are named.</summary>
    private static void CheckIcons(ContentBuild build)
    {
        var authors = ((FieldsNode)build.Yaml(AUTHORS)).fields;
        foreach (var (author, _) in authors.Where(one => !build.Text(PATH).Contains(one.key.text)))
            build.Error(author.place, "NoCredit", $"{PATH} does not name {author.text}, who has made icons of the game.");
        var known = authors.SelectMany(static one => ((ListNode)one.value).items).Select(static icon => $"{ICONS}/{((TextNode)icon).text}.svg");
        foreach (var icon in build.Files(ICONS, "*.svg").Except(known))
            build.Error(new(icon), "NoAuthor", $"{AUTHORS} does not say who has made this icon. Add it there.");
    }
}
