namespace Content.Tests;

using System.Reflection;
using System.Reflection.Emit;
using Content.Cache;
using Content.Creatures;
using Content.Kinds;
using Content.Objects;
using Content.Skin;
using Content.Sound;
using Engine;

/// <summary>What a change to the game costs with its real content, all of which has been built before this program.</summary>
public sealed class GameContentTests
{
    [Fact]
    public void NewTextRunsItsOwnFileAndLittleElse()
    {
        using var session = Session.Begin();
        var project = new DirectoryInfo(AppContext.BaseDirectory).Parent!.Parent!.Parent!;
        var game = Path.Combine(project.FullName, "..", "..");
        var scratch = Directory.CreateTempSubdirectory("content");
        try
        {
            var (copy, output) = (Path.Combine(scratch.FullName, "content"), Path.Combine(scratch.FullName, "bundles"));
            foreach (var file in Directory.EnumerateFiles(Path.Combine(game, "content"), "*", SearchOption.AllDirectories))
            {
                var to = Path.Combine(copy, Path.GetRelativePath(Path.Combine(game, "content"), file));
                Directory.CreateDirectory(Path.GetDirectoryName(to)!);
                File.Copy(file, to);
            }
            // Without its other eight languages it is a fault, so that nothing is written.
            File.AppendAllText(Path.Combine(copy, "messages", "training.yaml"), "\nTraining_New: { en: New }\n");
            // In code it is one more value of this enum.
            File.WriteAllText(output + ".code", "any program\ntype|Kelvo.Message.Label, Game\twith one more");

            var compiler = new Compiler(copy, output, Store.FolderFor(Path.Combine(game, "content"), Path.Combine(game, "src/Content", Path.GetRelativePath(project.FullName, AppContext.BaseDirectory), "bundles")));
            compiler.facts.Recall(output + ".code", "any program");
            Assert.All(compiler.Compile().errors, static error => Assert.Contains("Training_New", error));
            Assert.InRange(compiler.ranSteps, 1, 10);
        }
        finally
        {
            scratch.Delete(recursive: true);
        }
    }

    /// <summary>Whoever works on screens and battles does not wait for content: no step reaches the code of things in a scene.</summary>
    [Fact]
    public void ContentIsMadeWithoutTheCodeOfScenes()
    {
        var steps = typeof(Compiler).Assembly.GetTypes().Where(static type => !type.IsAbstract && (type.IsSubclassOf(typeof(ContentKind)) || type.IsSubclassOf(typeof(DerivedContent))));
        Assert.All(steps, static step => Assert.DoesNotContain(CodeFingerprint.Reach(step), static method => method.DeclaringType!.IsSubclassOf(typeof(Component))));
    }

    /// <summary>Clones share what they have built, though the compiler marks types that are private to a file with its folder.</summary>
    [Fact]
    public void CodeIsTheSameInEveryFolder()
    {
        Assert.Equal(CodeFingerprint.Of(CompiledIn('A')), CodeFingerprint.Of(CompiledIn('B')));

        static Type CompiledIn(char folder)
        {
            var module = AssemblyBuilder.DefineDynamicAssembly(new("Code"), AssemblyBuilderAccess.Run).DefineDynamicModule("Code");
            var hidden = module.DefineType($"<Rules>F{new string(folder, 64)}__Hidden").CreateType();
            var rules = module.DefineType("Rules");
            var code = rules.DefineMethod("Find", MethodAttributes.Static, hidden, []).GetILGenerator();
            code.Emit(OpCodes.Ldsfld, rules.DefineField("s_hidden", hidden, FieldAttributes.Static));
            code.Emit(OpCodes.Ret);
            return rules.CreateType();
        }
    }

    /// <summary>A new colour of the interface is a matter of its pictures, and how the build remembers is nobody's.</summary>
    [Fact]
    public void TemplatesTablesAndSongsAreMadeWithoutTheStoreAndTheColours()
    {
        Type[] steps = [typeof(TableKind), typeof(TemplateKind), typeof(SongKind), typeof(ToyFile)];
        Assert.All(steps, static step => Assert.DoesNotContain(CodeFingerprint.Reach(step),
            static method => method.DeclaringType == typeof(Palette) || method.DeclaringType == typeof(Store) || method.DeclaringType == typeof(CodeFingerprint)));
    }
}
