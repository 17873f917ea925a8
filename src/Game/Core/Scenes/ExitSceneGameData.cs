namespace Kelvo.GameSystem;

/// <summary>The way back: a screen that opens another leaves its own path here.</summary>
public sealed class ExitSceneGameData
{
    private const string HOME = "Scene/InGame/BaseCamp/BaseCamp";

    private readonly Stack<string> m_exitScenePathStack = new();

    public void Push(string scenePath) => m_exitScenePathStack.Push(scenePath);
    public string Pop() => m_exitScenePathStack.TryPop(out var path) ? path : HOME;
    public string Peek() => m_exitScenePathStack.TryPeek(out var path) ? path : HOME;
}
