namespace Engine;

public static class ObservableExtensions
{
    /// <summary>Ends a subscription together with a component.</summary>
    public static T AddTo<T>(this T subscription, Component owner) where T : IDisposable => owner.Own(subscription);
}
