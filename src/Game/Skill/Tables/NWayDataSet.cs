namespace Kelvo.Battle.Skill;

/// <summary>The widths of all fans, in the order of <see cref="NWayType"/>.</summary>
public sealed class NWayDataSet : DataAsset
{
    public List<NWayData> datas = [];

    [ContentCheck]
    private static void RowsStandInTheOrderOfTheFans(NWayDataSet set, ContentFaults faults)
    {
        if (set.datas.Count != (int)NWayType.Max)
            faults.Add(set, $"There are {set.datas.Count} rows for {(int)NWayType.Max} fans.");
        for (var row = 0; row < set.datas.Count; row++)
            if ((int)set.datas[row].type != row)
                faults.Add(set.datas[row], $"{set.datas[row].type} stands in the row of {(NWayType)row}. Rows are found by their place.");
    }
}

/// <summary>A fan's whole width in degrees, by how much the user's stones add to fans.</summary>
public sealed class NWayData
{
    public NWayType type;
    public int p0AngleWidth;
    public int p1AngleWidth;
    public int p2AngleWidth;
    public int p3AngleWidth;
    public int p4AngleWidth;

    public int GetNWayRot(int potentialValue) => potentialValue switch
    {
        0 => p0AngleWidth,
        1 => p1AngleWidth,
        2 => p2AngleWidth,
        3 => p3AngleWidth,
        _ => p4AngleWidth,
    };
}
