namespace Kelvo.UI;

using Engine;
using Kelvo.Battle.Skill;
using Kelvo.Effect;
using Kelvo.Glimble;
using Kelvo.Potential;
using Kelvo.Save;
using R3;

/// <summary>Up to three creatures side by side, and how they grow.</summary>
public sealed class GlimbleTeamStatus : Component
{
    public sealed class Description
    {
        public required Parameter?[] parameters;
        public required GlimbleDataManager glimbleDataManager;
        public required PotentialDataManager potentialDataManager;
        public required PotentialStorage potentialStorage;
        public required CreatePotentialExecutor createPotentialExecutor;
        public required PotentialCommandManager potentialCommandManager;
        public EffectManager? effectManager;
        public GlimbleRenderTexture? glimbleRenderTexture;
        public GlimbleObjectFactory? glimbleObjectFactory;
        public SceneObject?[]? evolveOtherModels;
        public bool isAutoIn;
        public bool isAutoOutByTap;
        public int sortingOrder = 10;
        public bool isEnableBackBlack = true;
    }

    public bool isTapBackground { get; }
    public Observable<Unit> onTapBackground { get; } = new Subject<Unit>();

    public IEnumerator<Step?> Initialize(Description desc) => throw new NotImplementedException();
    public IEnumerator<Step?> Setup(Parameter?[] parameters, bool isShowTeamPower) => throw new NotImplementedException();
    public IEnumerator<Step?> In(bool isActivate) => throw new NotImplementedException();
    public IEnumerator<Step?> Out(bool isDeactivate) => throw new NotImplementedException();
    public IEnumerator<Step?> ApplyExp(Action<List<GlimbleStatusController.Result>> callback, int[] exps) => throw new NotImplementedException();
    public IEnumerator<Step?> ApplyExpEffect(List<GlimbleStatusController.Result> results) => throw new NotImplementedException();
    public IEnumerator<Step?> ApplyHirameki(Action<GlimbleStatusController.Result> callback, int index, int slotIndex, SkillIndex skillIndex, bool isSuccess) => throw new NotImplementedException();
    public IEnumerator<Step?> ApplyHiramekiEffect(GlimbleStatusController.Result result, int index) => throw new NotImplementedException();
    public void Destroy() => throw new NotImplementedException();
}
