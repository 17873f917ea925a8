/*
 * Builds the visible object for a drop that DropManager cannot serve from its idle ones. The look
 * decides which effects are loaded, then a copy of the template gets its picture, text and
 * effects, and an ObjectSimple to move it. Reuse goes by the picture's hash and sets none of these
 * again, so what is built here stays for later drops.
 */
namespace Kelvo.Battle.Drop;

/// <summary>Makes the things that fly into the bag; the precious ones shine.</summary>
public sealed class ObjectFactory
{
    private const string BUNDLE = "prefabs_battle";

    public ObjectBase Create(Template template, Sprite? icon, Group group, LotteryResultType type, string text)
    {
        // Common items, like looks without a row, get no effect: both names stay null and nothing
        // is loaded.
        var (back, front) = type switch
        {
            LotteryResultType.Item_UnCommon => ("BackEffect5", null),
            LotteryResultType.Item_Rare or LotteryResultType.Item_Legend => ("BackEffect6", "FrontEffect3"),
            LotteryResultType.Rare1 => ("BackEffect1", null),
            LotteryResultType.Rare2 => ("BackEffect2", null),
            LotteryResultType.Rare3 => ("BackEffect3", "FrontEffect1"),
            LotteryResultType.Rare4 => ("BackEffect4", "FrontEffect2"),
            _ => ((string?)null, (string?)null),
        };
        return CreateObjectSimple(template, icon, Load(back), Load(front), text);

        static Template? Load(string? name) => name == null ? null : resources.LoadAssetBundle<Template>(BUNDLE, name);
    }

    /// <param name="template">Its first child is the picture, its second the text.</param>
    public static ObjectBase CreateObjectSimple(Template template, Sprite? icon, Template? backEffect, Template? frontEffect, string text)
    {
        var made = SceneObject.Copy(template);
        // Both children are fetched before the effects are hung, because the back effect becomes
        // the first child and shifts the indices.
        var (picture, label) = (made.transform.Child(0).sceneObject, made.transform.Child(1).sceneObject);
        picture.Get<Image>().sprite = icon;
        label.SetActive(text.Length > 0);
        label.Get<Text>().text = text;
        Hang(backEffect)?.SetAsFirstSibling();
        Hang(frontEffect);
        return made.Add<ObjectSimple>();

        Transform? Hang(Template? effect)
        {
            if (effect == null)
                return null;
            var hung = SceneObject.Copy(effect).transform;
            hung.SetParentClean(made.transform);
            return hung;
        }
    }
}
