namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampFieldManager;
using static Kelvo.BaseCamp.CampStaff;

/// <summary>Finds out whom or what a tap on the camp means, and has it answer.</summary>
internal sealed class FieldTaps(FieldView view, ShyHud shyHud)
{
    private const float SIGHT = 1000;

    /// <summary>So much farther out than its body a creature still feels a tap.</summary>
    private const float REACH = 1.5f;

    public void OnTap(TapGesture gesture)
    {
        if (field.fieldStateType is FieldStateType.AllLock or FieldStateType.Visit)
            return;
        shyHud.Notice();
        // The first tap only brings the HUD back.
        if (shyHud.isAway || !UIUtility.Can3DTap(gesture.screenPosition) || EngineCamera.main is not { } camera)
            return;
        if (field.fieldStateType == FieldStateType.Free && FindSigned(gesture.screenPosition) is { } signed)
        {
            if (TryCheckOnTap(signed.sceneObject))
                view.LookAt(signed.worldCenter);
            return;
        }
        var (origin, direction) = camera.ScreenRay(gesture.screenPosition);
        var touched = field.fieldStateType == FieldStateType.Goods ? FindMarked(origin, direction)
            : Physics.Raycast(origin, direction, SIGHT, Physics.ALL_LAYERS, out var hit) ? hit.collider : null;
        if (field.fieldStateType == FieldStateType.Free && touched?.Find<BaseCampCharacter>() == null && !IsAnswering(touched?.Find<BaseCampCookingPot>()))
            touched = FindBeside(origin, direction) ?? touched;
        if (touched != null && TryCheckOnTap(FindMeant(touched, origin, direction)))
            view.LookAt(touched.worldCenter);
    }

    /// <summary>The nearest place for the chosen goods. Others and whoever stands before it have no mark there.</summary>
    private static Collider? FindMarked(Vector3 origin, Vector3 direction)
    {
        return goods.BaseCampGoodsList.Where(place => place.Category == goods.SelectGoodsData?.category).Select(static place => place.Find<Collider>())
            .Where(place => place is { isActiveAndEnabled: true } && place.TryHit(origin, direction, out _))
            .MinBy(place => Vector3.DistanceSquared(place!.worldCenter, origin));
    }

    /// <summary>The guest, pot or bench whose sign is there: the sign asks for a tap, too.</summary>
    private Collider? FindSigned(Vector2 point)
    {
        var guests = field.creatures.Where(HasSign).Select(static guest => guest.Find<Collider>());
        var pots = BaseCampPotManager.instance.BaseCampCookingPots.Where(pot => IsAnswering(pot) && HasSign(pot)).Select(static pot => pot.Find<Collider>());
        var benches = goods.BaseCampGoodsList.Where(bench => bench.isAnswering && HasSign(bench)).Select(static bench => bench.Find<Collider>());
        return guests.Concat(pots).Concat(benches).FirstOrDefault(static thing => thing is { isActiveAndEnabled: true });

        bool HasSign(ITappable thing) => thing.sign is { sceneObject.isActiveInHierarchy: true } sign && sign.Contains(point);
    }

    /// <summary>Ears, hats and tails stick out of the place that a creature takes up.</summary>
    private SphereCollider? FindBeside(Vector3 origin, Vector3 direction) => field.creatures.Select(static creature => creature.Find<SphereCollider>())
        .Where(body => body is { isActiveAndEnabled: true } && DistanceTo(body, origin, direction) < body.worldRadius * REACH)
        .MinBy(body => DistanceTo(body!, origin, direction));

    private static float DistanceTo(Collider collider, Vector3 origin, Vector3 direction) => Vector3.Cross(collider.worldCenter - origin, direction).Length();

    /// <summary>
    /// A creature takes up more room than one sees. A guest behind a friend is meant: it waits for an answer. Between a creature and
    /// a pot behind it, it is the one whose middle is nearer to the tap.
    /// </summary>
    private SceneObject FindMeant(Collider hit, Vector3 origin, Vector3 direction)
    {
        if (hit.Find<BaseCampCharacter>() is not { } creature)
            return hit.sceneObject;
        if (creature.IsMember)
            hit = field.creatures.Where(static one => !one.IsMember).Select(static guest => guest.Find<Collider>())
                .FirstOrDefault(guest => guest is { isActiveAndEnabled: true } && guest.TryHit(origin, direction, out _)) ?? hit;
        var (meant, nearest) = (hit.sceneObject, DistanceTo(hit, origin, direction));
        foreach (var pot in pots.BaseCampCookingPots)
            if (IsAnswering(pot) && pot.Find<BoxCollider>() is { isActiveAndEnabled: true } place && DistanceTo(place, origin, direction) < nearest)
                (meant, nearest) = (pot.sceneObject, DistanceTo(place, origin, direction));
        return meant;
    }

    /// <returns>Whether the camera should glide there.</returns>
    private bool TryCheckOnTap(SceneObject hit)
    {
        switch (field.fieldStateType)
        {
            case FieldStateType.Free when hit.Find<BaseCampCharacter>() is { } creature:
                return Greet(creature);
            case FieldStateType.Free when hit.Find<BaseCampCookingPot>() is { } pot && IsAnswering(pot):
                return kitchen.OnTapPot(pot);
            case FieldStateType.Free when hit.Find<BaseCampGoods>() is { isAnswering: true } bench:
                bench.GoToBench();
                break;
            case FieldStateType.Goods or FieldStateType.GoodsRotate when hit.Find<BaseCampGoods>() is { } place:
                goods.SetupGoodsMenu(place, field.fieldStateType);
                break;
        }
        return false;
    }

    /// <summary>One that is served, and any in most lessons, has nothing to say.</summary>
    internal static bool IsAnswering(BaseCampCookingPot? pot) => CanCook() && pot?.CurrentStateType is
        BaseCampCookingPot.StateType.Blank or BaseCampCookingPot.StateType.Cooking or BaseCampCookingPot.StateType.FinishCooking;

    private static bool CanCook() => TutorialProgress.GetNow() is
        TutorialSeq.Seq_2100_Guide_BaseCamp or TutorialSeq.Seq_2700_Guide_BaseCamp or TutorialSeq.Seq_3000_Guide_BaseCamp or
        TutorialSeq.Seq_3620_Guide_BaseCamp or TutorialSeq.Finish;

    private bool Greet(BaseCampCharacter creature)
    {
        SoundManager.instance.PlayGlimbleVoice(creature.sceneObject, creature.SaveCharacterData.monsterNo, creature.SaveCharacterData.formNo, SoundManager.VoiceType.Normal);
        if (creature.IsMember)
        {
            field.Run(view.PlayZoomTapGlimble(creature));
            return true;
        }
        field.Run(BaseCampCookingManager.Welcome(creature));
        return false;
    }
}
