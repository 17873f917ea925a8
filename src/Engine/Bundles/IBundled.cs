namespace Engine;

/// <summary>An asset that reads itself from the bytes which the content compiler wrote for it.</summary>
public interface IBundled<T> where T : Asset
{
    /// <summary>Runs on the game thread, unless the class is also <see cref="ILoadsAnywhere"/>.</summary>
    static abstract T Load(AssetData data);
}

/// <summary>Marks assets whose loading touches nothing but their own data, so that it can be done beside the game thread.</summary>
public interface ILoadsAnywhere;
