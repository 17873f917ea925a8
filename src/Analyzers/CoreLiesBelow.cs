namespace Analyzers;

using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

/// <summary>Inside the game the folder Core lies below: it can be read without knowing anything else. This finds the line that reaches up.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class CoreLiesBelow : DiagnosticAnalyzer
{
    private const string GAME = "/Game/", CORE = "Core";

    private static readonly DiagnosticDescriptor s_rule = new(
        "AREA1", "Core reaches up", "{0} belongs to {1}, and Core lies below. Have it handed in, or move it to Core.", "Areas", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(s_rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSemanticModelAction(Check);
    }

    private static void Check(SemanticModelAnalysisContext context)
    {
        var file = context.SemanticModel.SyntaxTree;
        if (AreaOf(file) != CORE)
            return;
        foreach (var name in file.GetRoot(context.CancellationToken).DescendantNodes(static node => node is not UsingDirectiveSyntax).OfType<SimpleNameSyntax>())
        {
            var symbol = context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol;
            var type = symbol as INamedTypeSymbol ?? symbol?.ContainingType;
            if (type?.DeclaringSyntaxReferences.FirstOrDefault() is { } declared && AreaOf(declared.SyntaxTree) is { } area && area != CORE)
                context.ReportDiagnostic(Diagnostic.Create(s_rule, name.GetLocation(), type.Name, area));
        }
    }

    /// <summary>The folder of the game in which a file lies; none for those that belong to all.</summary>
    private static string? AreaOf(SyntaxTree file)
    {
        var path = file.FilePath.Replace('\\', '/');
        var start = path.LastIndexOf(GAME, StringComparison.Ordinal) + GAME.Length;
        var end = start < GAME.Length ? -1 : path.IndexOf("/", start, StringComparison.Ordinal);
        return end < 0 || path.IndexOf("obj/", start, StringComparison.Ordinal) == start ? null : path.Substring(start, end - start);
    }
}
