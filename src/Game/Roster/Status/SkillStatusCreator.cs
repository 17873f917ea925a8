namespace Kelvo.UI;

using Engine;

public static class SkillStatusCreator
{
    public sealed class Result
    {
        public SkillStatus? skillStatus { get; internal set; }
    }

    public static IEnumerator<Step?> Create(Result result, UIAnimatorManager uiAnimatorManager) => throw new NotImplementedException();
}
