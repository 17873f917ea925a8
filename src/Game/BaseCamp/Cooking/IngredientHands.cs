namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampPotItem;
using static Kelvo.BaseCamp.BaseCampUIManager;
using static Kelvo.BaseCamp.CampStaff;

/// <summary>
/// Moves ingredients between shelf and pot: by dragging, by two taps, all at once, and back again. While one moves, all others and
/// the buttons keep still.
/// </summary>
internal sealed class IngredientHands
{
    private const string POT_TAG = "BaseCamp_Cooking";
    private const string SHELF_TAG = "BaseCamp_ItemField";

    private readonly BaseCampCookingMenu m_menu;

    public IngredientHands(BaseCampCookingMenu menu)
    {
        m_menu = menu;
        lesson = new(this);
    }

    /// <summary>The first lesson in filling a pot.</summary>
    public CookingLesson lesson { get; }

    private IEnumerable<BaseCampPotItem> all => m_menu.shelf.Concat(m_menu.LeftPotItems);

    public void Watch(BaseCampPotItem item)
    {
        item.IconController.ground = ui.uiAnimatorManager.GetGround((int)CampLayer.Cooking);
        item.OnSelectObservable.Subscribe(one => m_menu.Run(OnSelect(one))).AddTo(item);
        item.OnDoubleTapObservable.Subscribe(one => m_menu.Run(OnDoubleTap(one))).AddTo(item);
        item.OnStartDragObservable.Subscribe(one => m_menu.Run(OnStartDrag(one))).AddTo(item);
        item.OnEndDragObservable.Subscribe(drop => m_menu.Run(OnEndDrag(drop))).AddTo(item);
        if (item.IsRightItem)
            item.IconController.OnDragObservable.Subscribe(_ => MarkTarget(item.IconController.dropTarget)).AddTo(item);
        item.OnResetDefaultPosObservable.Subscribe(one =>
        {
            (one.IsRightItem ? EventID.Play_SE_BASE_COOK_FOOD_REMOVE : EventID.Play_SE_BASE_COOK_FOOD_SET).Post();
            OnResetDefaultPos();
        }).AddTo(item);
    }

    /// <summary>Marks the one place that would take the ingredient now.</summary>
    private void MarkTarget(TriggerArea? area)
    {
        var target = area?.tag == POT_TAG ? area.sceneObject.FindInParents<BaseCampPotItem>() : null;
        foreach (var slot in m_menu.LeftPotItems)
            slot.ShowRing(slot == target && Takes(slot));
    }

    /// <summary>In the first lesson each ingredient has its place.</summary>
    private bool Takes(BaseCampPotItem slot) => !TutorialProgress.Equal(TutorialSeq.Seq_2300_Guide_BaseCamp) || lesson.CheckSetPotItem(slot);

    private async Flow End(bool wasPlaced)
    {
        await m_menu.Redraw();
        if (wasPlaced)
            lesson.OnPlaced();
    }

    // ---- One by one

    /// <summary>Tells of it. For who doesn't like to drag, a free place takes what is being told of; in a lesson the places have their order.</summary>
    private Flow OnSelect(BaseCampPotItem item) =>
        item is { IsRightItem: false, ItemType: Ingredient.Invalid } && GetRightBaseCampPotItem(m_menu.described) is { IconController.isPossibleDrag: true } chosen
            ? Place(chosen, TutorialProgress.IsFinished() ? item : freePlace!) : m_menu.SetupItemDescUI(item.ItemType);

    private BaseCampPotItem? freePlace => m_menu.LeftPotItems.FirstOrDefault(static slot => slot.ItemType == Ingredient.Invalid);

    private async Flow OnStartDrag(BaseCampPotItem item)
    {
        lesson.OnStartDrag();
        foreach (var slot in m_menu.LeftPotItems)
            slot.SetWaiting(item.IsRightItem && slot.ItemType == Ingredient.Invalid && Takes(slot));
        await item.PlayOnStartDragAnimation();
    }

    private async Flow OnEndDrag(EndDragParam drop)
    {
        using var hold = Controls.Hold(m_menu);
        var (item, target) = (drop.baseCampPotItem, drop.other?.sceneObject);
        foreach (var slot in m_menu.LeftPotItems)
        {
            slot.ShowRing(false);
            slot.SetWaiting(false);
        }
        await item.PlayOnReleaseAnimation();
        var isOnPot = target?.tag == POT_TAG;
        var wasPlaced = false;
        if (item.IsRightItem && isOnPot)
        {
            var slot = target!.FindInParents<BaseCampPotItem>()!;
            wasPlaced = SetPotItem(slot, item.ItemType, isDoubleTap: false);
            if (wasPlaced)
                await item.SetItemAnimation(slot);
            else
                await item.ResetDefaultPosition();
        }
        else if (!item.IsRightItem && (isOnPot || target?.tag == SHELF_TAG) && RemovePotItem(item))
            await item.RemoveItemAnimation(GetItemPosition(item.ItemType));
        else
            await item.ResetDefaultPosition();
        await End(wasPlaced);
    }

    private async Flow OnDoubleTap(BaseCampPotItem item)
    {
        if (item.IsRightItem)
        {
            await Place(item, freePlace ?? m_menu.LeftPotItems[Rng.Range(0, m_menu.LeftPotItems.Count)]);
            return;
        }
        using var hold = Controls.Hold(m_menu);
        if (RemovePotItem(item))
            await item.RemoveItemAnimation(GetItemPosition(item.ItemType));
        await End(wasPlaced: false);
    }

    private async Flow Place(BaseCampPotItem item, BaseCampPotItem slot)
    {
        using var hold = Controls.Hold(m_menu);
        SetPotItem(slot, item.ItemType, isDoubleTap: true);
        await item.PlaySetItemAnimation(slot);
        Sight.Renew(); // a hasty second tap doesn't take it out again
        lesson.ProgressTutorialSetItemSeq(true);
        await End(wasPlaced: true);
    }

    /// <summary>Plans an ingredient for a place. In the first lesson it has to be the right one.</summary>
    private bool SetPotItem(BaseCampPotItem slot, Ingredient itemType, bool isDoubleTap)
    {
        if (!isDoubleTap && !Takes(slot))
        {
            OnResetDefaultPos();
            return false;
        }
        m_menu.plan.Set(slot.Index, itemType);
        return true;
    }

    private bool RemovePotItem(BaseCampPotItem slot) => m_menu.plan.Remove(slot.Index);

    private void OnResetDefaultPos() => lesson.OnResetDefaultPos();

    private BaseCampPotItem? GetRightBaseCampPotItem(Ingredient item) => m_menu.shelf.FirstOrDefault(one => one.ItemType == item);
    private Vector3 GetItemPosition(Ingredient item) => GetRightBaseCampPotItem(item)?.Icon.transform.position ?? default;

    // ---- All at once

    /// <summary>Fills the pot with whatever there is enough of. After another press nothing flies any more: the player wants to go on.</summary>
    public async Flow AutoSetCookingItem()
    {
        using var hold = Controls.Hold(m_menu, isLong: true);
        var began = Time.seenNow;
        m_menu.plan.Clear();
        foreach (var slot in m_menu.LeftPotItems)
        {
            // The two finest are for whoever chooses them, or when nothing else is left.
            var item = m_menu.plan.Choose((Ingredient)Rng.Range((int)Ingredient.RedCommon, (int)Ingredient.Rare), static item => camp.ItemStorage.GetNum(item), m_menu.useItemCount);
            if (item != Ingredient.Invalid && SetPotItem(slot, item, isDoubleTap: false) && Sight.idleSeconds >= Time.seenNow - began)
                await GetRightBaseCampPotItem(item)!.PlaySetItemAnimation(slot);
            Show(slot, item);
        }
        await m_menu.Redraw();
        if (m_menu.LeftPotItems.Any(static slot => slot.ItemType == Ingredient.Invalid))
            await Dialog.Tell(Words.Cook_TooFew);
        if (TutorialProgress.Equal(TutorialSeq.Seq_3630_Guide_BaseCamp))
        {
            TutorialProgress.Progress();
            await ui.StartTutorial();
        }
    }

    /// <summary>Sends everything back to the shelf.</summary>
    public async Flow ResetCookingItem(float time)
    {
        using var hold = Controls.Hold(m_menu);
        foreach (var slot in m_menu.LeftPotItems)
            if (slot.ItemType != Ingredient.Invalid && m_menu.plan.Get(slot.Index) != Ingredient.Invalid)
                slot.PlayResetDefaultPosition(GetItemPosition(slot.ItemType), time, () =>
                {
                    RemovePotItem(slot);
                    Show(slot, Ingredient.Invalid);
                });
        await Step.Until(() => m_menu.plan.isEmpty);
        EventID.Play_SE_BASE_COOK_FOOD_REMOVE.Post();
        await m_menu.Redraw();
    }

    private void Show(BaseCampPotItem slot, Ingredient item) => slot.Setup(item, m_menu.useItemCount, m_menu.useItemCount, isSetPossible: false);

    // ---- What may move

    /// <summary>All that can be moved at all, or nothing.</summary>
    public void SetPossibleDragItem(bool isActive)
    {
        foreach (var item in all)
            item.SetPossible(isActive && item.isEnough);
    }

    /// <summary>Only one ingredient, on the shelf or in the pot.</summary>
    public void SetPossibleDragItem(Ingredient itemType, bool isRight)
    {
        foreach (var item in all)
            item.SetPossible(item.IsRightItem == isRight && item.ItemType == itemType);
    }
}
