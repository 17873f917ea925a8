namespace Analyzers;

using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

/// <summary>
/// Spares components and what content fills the "= null!" behind each field. They are made empty: templates, tables and saves fill
/// them, then they wake up. The content build stops when something needed is missing.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FilledLater : DiagnosticSuppressor
{
    private const string REASON = "It is filled after it is made.";

    private static readonly SuppressionDescriptor s_field = new("FILLED1", "CS8618", REASON);
    private static readonly SuppressionDescriptor s_backingField = new("FILLED2", "CS9264", REASON);

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions => ImmutableArray.Create(s_field, s_backingField);

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (var diagnostic in context.ReportedDiagnostics)
        {
            if (diagnostic.Location.SourceTree is not { } tree)
                continue;
            var model = context.GetSemanticModel(tree);
            var node = tree.GetRoot(context.CancellationToken).FindNode(diagnostic.Location.SourceSpan);
            if (model.GetDeclaredSymbol(node, context.CancellationToken) is { } member && IsFilledLater(member))
                context.ReportSuppression(Suppression.Create(diagnostic.Id == s_field.SuppressedDiagnosticId ? s_field : s_backingField, diagnostic));
        }
    }

    private static bool IsFilledLater(ISymbol member)
    {
        for (var type = member.ContainingType; type is not null; type = type.BaseType)
            if (type.Name is "Component" or "DataAsset" && type.ContainingNamespace.Name == "Engine")
                return true;
        return member.GetAttributes().Any(static one => one.AttributeClass?.Name is "AuthoredAttribute" or "KeyAttribute");
    }
}
