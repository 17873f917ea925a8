namespace Kelvo.BaseCamp;

using Engine;

public sealed class BaseCampGetByeByeManager : Component
{
    public static IEnumerator<Step?> ShowGetByeByeWindow(BaseCampCharacter character)
    {
        yield break;
    }
}
