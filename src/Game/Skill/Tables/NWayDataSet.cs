namespace Kelvo.Battle.Skill;

using Engine;

/// <summary>The widths of all fans, in the order of <see cref="NWayType"/>.</summary>
public sealed class NWayDataSet : DataAsset
{
    public List<NWayData> datas = [];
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
