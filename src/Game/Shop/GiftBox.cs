namespace Kelvo.FriendlyShop;

/// <summary>The little stage above the shop's page: a box falls from above, and what the player gets comes out of it.</summary>
public sealed class GiftBox : Component
{
    private const int PICTURE_SIZE = 1440;
    private const float VEIL_SECONDS = 0.1f, SHRINK_SECONDS = 0.15f;

    /// <summary>Mats and rugs would be seen from the edge: what is lower than this share of its width shows its upper side.</summary>
    private const float FLAT = 0.3f, FLAT_TILT = 58;

    /// <summary>They sway this far to each side. With a full turn their corners would reach into the window below.</summary>
    private const float FLAT_SWAY = 14;

    /// <summary>Whatever is higher makes itself smaller, or its top would be above the screen.</summary>
    private const float TALLEST = 5;

    private static readonly int s_drop = Crc32.Of("giftbox_drop");

    [Authored] private Transform m_box;
    [Authored] private Animator m_boxAnimator;
    [Authored] private EngineCamera m_giftBoxCamera;
    [Authored] private RawImage m_giftBoxRawImage;

    /// <summary>Lies over the page; the picture of the stage is above it.</summary>
    [Authored] private CanvasGroup m_giftBoxBackFade;

    [Authored] private GiftBoxEffectParam m_giftBoxEffectParam = new();

    private GeneralDialog? m_deliveryDialog;
    private TapBackgroundTransparent m_catcher;
    private Tween? m_veil;

    public sealed class GiftBoxEffectParam
    {
        public float gifBoxOpenBeforeWait = 2;
        public float gifBoxOpenAfterWait;
        public float goodsOneRotateSecond = 3;
        public float goodsScaleInSecond = 1;
        public EasingType goodsScaleInEaseType = EasingType.easeInOutSine;
    }

    protected override void OnCreated()
    {
        m_giftBoxRawImage.texture = m_giftBoxCamera.targetTexture = Own(new RenderTexture(PICTURE_SIZE, PICTURE_SIZE));
        m_box.localScale = Vector3.Zero;
        SetShown(false);
    }

    // ---- The stage. While it is up, the page below keeps quiet.

    private Hold? m_hold;

    public void BGScreenIn()
    {
        m_hold ??= Controls.Cover(this);
        m_veil?.Cancel();
        SetShown(true);
        m_veil = Tweens.Value(this, m_giftBoxBackFade.alpha, 1, VEIL_SECONDS, alpha => m_giftBoxBackFade.alpha = alpha, EasingType.easeInOutSine);
    }

    public void BGScreenOut(Action? onFinish = null)
    {
        m_veil?.Cancel();
        m_veil = Tweens.Value(this, m_giftBoxBackFade.alpha, 0, VEIL_SECONDS, alpha => m_giftBoxBackFade.alpha = alpha, EasingType.easeInOutSine, () =>
        {
            SetShown(false);
            m_hold?.Dispose();
            m_hold = null;
            onFinish?.Invoke();
        });
    }

    private void SetShown(bool isShown)
    {
        m_giftBoxCamera.sceneObject.SetActive(isShown);
        m_box.sceneObject.SetActive(isShown);
        m_giftBoxRawImage.sceneObject.SetActive(isShown);
        m_giftBoxBackFade.sceneObject.SetActive(isShown);
        if (!isShown)
            m_giftBoxBackFade.alpha = 0;
    }

    // ---- What comes out

    /// <summary>Goods with their own name and description.</summary>
    public Flow Reveal(int goodsID, UIAnimator.ButtonType keepBackGroundType)
    {
        var goods = hub.goodsDataSet.GetData(goodsID) ??
            throw new InvalidDataException($"The shop hands out goods {goodsID}, which the table of goods lacks. Add them.");
        return GiftBoxCoroutine(goods.modelPath, DataPath.BASE_OBJECT.At(goods.mstxtID).text, DataPath.BASE_OBJECT_DESC.At(goods.mstxtID).text, keepBackGroundType);
    }

    /// <summary>Shows one thing and waits until the player has looked at it.</summary>
    public async Flow GiftBoxCoroutine(string path, string name, string desc, UIAnimator.ButtonType keepBackGroundType)
    {
        m_box.localScale = Vector3.One;
        m_boxAnimator.Rebind();
        m_boxAnimator.Play(s_drop);
        EventID.Play_SE_CATALOG_FALL.Post();
        await Step.Seconds(m_giftBoxEffectParam.gifBoxOpenBeforeWait);

        var thing = TakeOut(path);
        await Step.Seconds(m_giftBoxEffectParam.gifBoxOpenAfterWait);
        await Tell(name, desc, keepBackGroundType);

        Tweens.Scale(m_box, Vector3.Zero, SHRINK_SECONDS, EasingType.easeInOutSine, () => Destroy(thing));
        await Step.Until(() => !thing.IsAlive());
    }

    private SceneObject TakeOut(string path)
    {
        var template = resources.LoadAssetBundle<Template>("fbx_goods", path) ??
            throw new InvalidDataException($"The bundle 'fbx_goods' has no model '{path}' to take out of the gift box. Add it or correct the table.");
        // The thing's own movements set its size, so the place in which it grows is another object.
        var stand = new SceneObject("Stand");
        stand.transform.SetParentClean(m_box);
        var thing = new SceneObject("Thing");
        thing.transform.SetParentClean(stand.transform);
        var model = SceneObject.Copy(template, thing.transform).FindInChildren<ModelRenderer>(includeInactive: true);
        var isFlat = false;
        if (model?.geometry is { } shape && shape.max.Y - shape.min.Y < FLAT * MathF.Max(shape.max.X - shape.min.X, shape.max.Z - shape.min.Z))
        {
            isFlat = true;
            stand.transform.localRotation = Rotations.Euler(FLAT_TILT, 0, 0);
            // The lower edge stays where the thing would stand.
            stand.transform.localPosition = new(0, (shape.max.Z - shape.min.Z) * shape.scale / 2 * MathF.Sin(FLAT_TILT * MathF.PI / 180), 0);
        }
        else if (model?.geometry is { } tall)
            stand.transform.localScale = new(MathF.Min(1, TALLEST / ((tall.max.Y - tall.min.Y) * tall.scale)));
        stand.SetLayerRecursively(m_box.sceneObject.layer);
        thing.transform.localScale = Vector3.Zero;
        Tweens.Scale(thing.transform, Vector3.One, m_giftBoxEffectParam.goodsScaleInSecond, m_giftBoxEffectParam.goodsScaleInEaseType);
        if (isFlat)
            Tweens.Value(thing, 0, MathF.Tau, m_giftBoxEffectParam.goodsOneRotateSecond,
                phase => thing.transform.localRotation = Rotations.About(Vector3.UnitY, FLAT_SWAY * MathF.Sin(phase)), isEndless: true);
        else
            Tweens.Turn(thing.transform, Vector3.UnitY, 360, m_giftBoxEffectParam.goodsOneRotateSecond, isEndless: true);
        return stand;
    }

    private async Flow Tell(string name, string desc, UIAnimator.ButtonType keepBackGroundType)
    {
        if (m_deliveryDialog == null)
        {
            m_catcher = await UIUtility.CreateTapBackgroundTransparent();
            m_deliveryDialog = CreateDialog();
        }
        m_deliveryDialog.SetupTitleText(name);
        m_deliveryDialog.Get<FriendlyShopDeliveryDialog>().Show(Words.FriendlyShop_WhatItDoes.text, desc);
        m_catcher.Deactivate();
        await Dialog.Open(m_deliveryDialog, sound: EventID.Play_SE_CATALOG_BOWAN, keepsVeil: keepBackGroundType);
        m_catcher.Deactivate();
    }

    private GeneralDialog CreateDialog()
    {
        var dialog = GeneralDialogWindow.CreateDialogFriendlyShop(GeneralDialogWindow.FSWindowType.OneButtonImageText, isEnableButtonDecide: true);
        dialog.SetupButtonText("", Words.CommonDialog_Ok.text);
        dialog.OnFinishIn.Subscribe(_ => m_catcher.Activate(TapType.Press, GeneralDialog.DEFAULT_SORT_ORDER)).AddTo(this);
        m_catcher.OnPointerDownObservable.Subscribe(_ =>
        {
            if (!dialog.sceneObject.isActive || !dialog.IsFinishAnim())
                return;
            EventID.Play_SE_SYS_TOUCH_1.Post();
            m_catcher.Deactivate();
            dialog.WindowOut(UIAnimator.ButtonType.None);
        }).AddTo(this);
        return dialog;
    }

    /// <summary>The catcher outlives the scene.</summary>
    protected override void OnDestroyed()
    {
        if (m_catcher.IsAlive())
            m_catcher.Deactivate();
    }
}
