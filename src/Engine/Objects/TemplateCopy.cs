namespace Engine;

/// <summary>Puts a copy of a template below its object: for templates that are made from something else than a tree of objects, such as land.</summary>
public sealed class TemplateCopy : Component
{
    [Authored] private Template m_template;

    protected internal override void OnCreated() => SceneObject.Copy(m_template, transform);
}
