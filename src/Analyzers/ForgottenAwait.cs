namespace Analyzers;

using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

/// <summary>
/// Calling a flow's method runs nothing. The compiler itself notices a missing await where the method or its caller is async;
/// this finds the other places.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ForgottenAwait : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor s_rule = new(
        "FLOW1", "Forgotten await", "This makes a flow or a wait that nobody runs. Await it, or start it with Run.", "Flows", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(s_rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterOperationAction(Check, OperationKind.ExpressionStatement);
    }

    private static void Check(OperationAnalysisContext context)
    {
        var dropped = ((IExpressionStatementOperation)context.Operation).Operation;
        if (dropped is IInvocationOperation or IConditionalAccessOperation && IsStep(dropped.Type))
            context.ReportDiagnostic(Diagnostic.Create(s_rule, dropped.Syntax.GetLocation()));
    }

    private static bool IsStep(ITypeSymbol? type) => type != null && (type.Name == "Step" && type.ContainingNamespace?.Name == "Engine" || IsStep(type.BaseType));
}
