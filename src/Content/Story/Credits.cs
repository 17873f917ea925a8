namespace Content.Story;

using System.Text;
using Engine;

/// <summary>Whose work the game uses, for the player to read: the same text as in the repository, without its marks.</summary>
public sealed class Credits : DerivedContent
{
    private const string PATH = "CREDITS.md";

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(PATH))
            return;
        var lines = build.Text(PATH).Split('\n').Select(static line => line.TrimStart('#', '-', ' ').TrimEnd());
        build.Add<TextAsset>("scenes_option", "Credits", Encoding.UTF8.GetBytes(string.Join('\n', lines).Trim()), new(PATH));
    }
}
