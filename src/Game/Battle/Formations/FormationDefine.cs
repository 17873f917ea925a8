namespace Kelvo.Battle.Formation;

public static class FormationDefine
{
    public const int MAX_MEMBER = 3;
}
