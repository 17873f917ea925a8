namespace Kelvo.Save;

/// <summary>A team of up to three creatures, named by their index in the creature storage.</summary>
public sealed class FormationData
{
    public const int MAX_MEMBER = 3;

    [Key(0, length = MAX_MEMBER)] public MemberData[] memberDatas { get; set; } = [];

    public void Format() => memberDatas = [new(), new(), new()];

    /// <summary>-1 asks for an empty place.</summary>
    public bool IsMember(int storageIndex) => GetMemberIndex(storageIndex) != -1;

    public int GetMemberIndex(int storageIndex) => Array.FindIndex(memberDatas, member => member.storageIndex == storageIndex);
    public MemberData? GetFirstData() => Array.Find(memberDatas, member => !member.isEmpty);

    public sealed class MemberData
    {
        public const int EMPTY_INDEX = -1;

        [Key(0)] public int storageIndex { get; set; } = EMPTY_INDEX;

        public bool isEmpty => storageIndex == EMPTY_INDEX;
        public void Clear() => storageIndex = EMPTY_INDEX;
    }
}
