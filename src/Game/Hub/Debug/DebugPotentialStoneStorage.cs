namespace Kelvo.Debug;

/// <summary>Stones that are hard to find, for a save that is made for tests and for looking at screens.</summary>
public sealed class DebugPotentialStoneStorage : DataAsset
{
    public Stone[] PotentialStones = [new()];

    public sealed class Stone
    {
        public PotentialType PotentialType;
        public short Rank = 1;
        public int Rarity = 1;
        public StoneGraphicType GraphicType;
        public Effect[] Effects = [new()];
    }

    public sealed class Effect
    {
        /// <summary>A member of <see cref="CommandID"/>.</summary>
        public string ClassName = "";

        public Variable[] Variables = [new()];
    }

    public sealed class Variable
    {
        public string Name = "";
        public string Value = "";
    }
}
