namespace Engine;

/// <summary>
/// A state of an animator that has the model below it do the movement of its name. Its length is the same for all models, so
/// that no creature gains time by the way it moves; endless movements run in the model's own tempo unless told otherwise.
/// </summary>
public sealed class ModelAction : Motion
{
    public string motion = "";

    /// <summary>An endless movement, too, is where the animator's time says.</summary>
    public bool keepsTime;

    public override void Apply(Animator animator, float seconds)
    {
        var target = animator.Remember(this, static found => new Target(found.sceneObject.FindInChildren<ModelRenderer>(includeInactive: true)));
        if (target.model is not { geometry: { } geometry } model)
            return;
        if (target.geometry != geometry)
            (target.geometry, target.motion) = (geometry, Array.Find(geometry.motions, one => one.name == motion));
        if (target.motion is { skins.Length: > 0 })
            model.skin = target.motion.SkinAt(length > 0 ? seconds / length : 1);
        else if (target.motion != null)
            model.Show(target.motion, isLooping && !keepsTime ? null : length > 0 ? seconds / length : 1);
    }

    private sealed class Target(ModelRenderer? model)
    {
        public readonly ModelRenderer? model = model;
        public ModelGeometry? geometry;
        public ModelMotion? motion;
    }
}
