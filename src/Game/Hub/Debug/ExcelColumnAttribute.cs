namespace Kelvo;

/// <summary>Says in which column of a spreadsheet a field stands, for whoever fills a table there.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ExcelColumnAttribute(string columnName, int specialFunctionKey = ExcelColumnAttribute.InvalidSpecialFunctionKey) : Attribute
{
    public const int InvalidSpecialFunctionKey = -1;

    public string ColumnName { get; } = columnName;
    public int SpecialFunctionKey { get; } = specialFunctionKey;
}
