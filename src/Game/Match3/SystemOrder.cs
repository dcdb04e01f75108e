using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3.Tutorials;

namespace Cloudlift.Game.Match3;

/// The order in which the systems of a board run in each step of its rules. It is behaviour: who comes first decides who sees what.
/// Where the rules speak of time, a frame is such a step.
/// A generic system may stand here once for each kind.
static class SystemOrder
{
    static readonly LayeredObstacle[] LayeredObstacles = [.. ItemSheets.Kinds.All.OfType<LayeredObstacle>()];

    public static BoardSystem[] Create() =>
    [
        // ---- Life time
        new LifeTimeSystem(),

        // ---- Before update
        new PlacesActivityMarkSystem(),
        new ItemsActivityMarkSystem(),

        new MultipleGoalBaseSystem<CherryItemComponent>(),
        new MultipleGoalBaseSystem<IceEffectComponent>(),
        new MultipleGoalBaseSystem<BushItemComponent>(),
        new MultipleGoalBaseSystem<FoamItemComponent>(),
        new MultipleGoalBaseSystem<MistTopEffectComponent>(),
        new MultipleGoalBaseSystem<TrayCoreComponent>(Match.All<TrayPartComponent>()),
        new MultipleVaseGoalSystem(),
        new MultipleGoalBaseSystem<CarpetComponent>(Match.All<FieldPlaceComponent>().None<CarpetComponent>()),
        .. LayeredObstacles.Select(kind => kind.FrameGoal()),
        new MultipleGoalBaseSystem<FrescoItemComponent>(Match.All<FrescoBlockerItemComponent, FrescoBlockerUsedComponent>()),

        new FrameSwitchDelayCountSystem(),
        new BlockersDestroySystem(),
        new FrameSwitchSystem(),

        new GravityHintDeploySystem(),
        new GravityHintMoveSystem(),
        new GravityHintResetSystem(),
        new GravityAwaitDisposeSystem(),

        new WallInfoSystem(),
        new EmittersDropChangeSystem(),
        new TopEffectSystem(),
        new DiscardHintSystem(),
        new ShowHintSystem(),
        new ReshuffleSystem(),
        new DiscardTutorHintSystem(),
        new MoveSearchDelaySystem(),
        new MoveSearchJobSystem(),
        new BombMoveSearchSystem(),
        new RainbowMoveSearch(),

        // ---- Building the level
        new PresetItemsInitSystem(),
        new ItemsInitSystem(),
        new BushInitSystem(),
        new WheelItemInitSystem(),
        new TrayInitSystem(),
        new FrescoBlockerInitSystem(),
        new EffectInitSystem<IceEffectComponent>(),
        new EffectInitSystem<SandEffectComponent>(),
        new EffectInitSystem<ChainEffectComponent>(),
        new FieldPlaceTeleportInitSystem(),
        new WallsInitSystem(),
        new GravityCheckInitSystem(),
        new MappingConstLinkSystem(),
        new ReshuffleInitSystem(),
        new MainLoopInitSystem(),

        // ---- Input
        new TouchControlSystem(),

        new TutorialStartSystem(),
        new TutorialInputSystem(),
        new TutorialControlSystem(),
        new TutorialStepSystem(),
        new TutorialEndSystem(),
        new TutorialAbortSystem(),

        new InputProcessSystem(),

        new MiniHammerSystem(),
        new HammerSystem(),
        new GlovesSystem(),

        new M3VisualDoubleClickSystem(),
        new DoubleTouchSystem(),
        new TouchSwipeSystem(),

        // ---- Moves
        new MissionStepSystem(),

        // ---- Spawn
        new AfterSpawnDelaySystem(),
        new ClearSpawnSystem(),
        new BombSpawnSystem(),
        new DelayBombSpawnSystem(),
        new BolideSpawnSystem(),
        new RebuyRewardSystem(),
        new PlaneMarkSpawnSystem(),
        new BoosterRewardSpawnSystem(),
        new DeliverySystem(),
        new BoosterRewardPlaceSystem(),

        // ---- Matching
        new MatchingSystem(),
        new MatchingRootSearchSystem(),
        new MatchingMarkCollectSystem(),
        new MatchingCollectRewardSystem(),
        new MatchingDelayGCSystem(),
        new WaitingGroupLifetimeSystem(),

        // ---- Before collect
        new AreaDamageReleaseSystem(),
        new RainbowTargetColourAreaCheckSystem(),
        new DoubleMatchingColourAreaReactSystem(),
        new MatchingAreaReactSystem(),
        new RainbowTargetAreaCheckSystem(),
        new SimpleCollectAreaCheckSystem(),

        new LyreGoalFlySystem(),
        new LyreCompleteSystem(),
        new BaseItemChangeSystem<SandEffectComponent>(),
        .. LayeredObstacles.Select(kind => kind.Change()),
        new BaseItemChangeSystem<MistTopEffectComponent>(),
        new WallAreaCheckSystem(),
        new BaseItemChangeSystem<WallComponent>(),
        new EffectChangeSystem<IceEffectComponent>(),
        new EffectChangeSystem<ChainEffectComponent>(),
        new BaseItemChangeSystem<FlowerBedItemComponent>(),
        new GiftBoxDropSystem(),
        new MistAreaCheckSystem(),
        new FoamAreaCheckSystem(),

        // ---- Foam
        new FoamGrowthSystem(),

        // ---- Collect
        new CollectionSystem(),
        new RemoveRainbowAnimatedSystem(),
        new AutoCollectSystem(),
        .. LayeredObstacles.Select(kind => kind.Collect()),
        new TrayChangeSystem(),
        new BushCollectSystem(),
        new CollectDonutSystem(),
        new EffectCollectSystem<IceEffectComponent>(),
        new ObstacleBaseCollectSystem<SandEffectComponent>(),
        new SandSurfaceSystem(),
        new EffectCollectSystem<ChainEffectComponent>(),
        new WallCollectSystem(),
        new ObstacleBaseCollectSystem<MistTopEffectComponent>(),
        new FlowerBedCollectSystem(),
        new WheelPartDamageSystem(),
        new WheelLifeSystem(),

        // ---- After collect
        new MidLevelBlockSystem(),
        new MidLevelDirectSimpleCollect(),

        new BaseItemChangeSystem<FrescoBlockerItemComponent>(),
        new ObstacleBaseCollectSystem<FrescoBlockerItemComponent>(),
        new FrescoGoalSystem(),

        new GoalCounterSystem(),
        new GoalStateSystem(),
        new GoalsFlySendSystem(),
        new AnimatedCleanUpSystem(),
        new TopEffectGoalSystem<MistTopEffectComponent>(),
        new TopEffectGoalSystem<FoamItemComponent>(),
        new RunExplodeAnimationSystem(),
        new RunCollectAnimationSystem(),

        // ---- Before swipe
        new RainbowSwipeCaseSystem(),

        // ---- Swipe
        new AfterMoveDeleteSystem(),
        new AfterSwipeClearSystem(),
        new SwipeSystem(),

        // ---- Combo
        new BombsCombo(),
        new RainbowCombo(),
        new PlaneBombCombo(),
        new PlanePlaneCombo(),
        new RocketBombCombo(),
        new PlaneRocketCombo(),
        new RainbowBombCombo(),
        new RocketRocketCombo(),

        // ---- Accum bonus
        new ABSendPointsSystem(),
        new ABRewardCalculateSystem(),
        new ABRewardBolideSendSystem(),

        // ---- Rainbow
        new RainbowMarkNonInteractedSystem(),
        new RainbowMarkComboSystem(),
        new RainbowAnimationSystem(),
        new RainbowBombSpawnSystem(),
        new MistBeamSystem(),
        new RainbowCollectSystem(),
        new RainbowAnimationTargetsSystem(),

        // ---- Bomb
        new PlaneSystem(),
        new RocketSystem(),
        new PlaneReactSystem(),
        new MatrixTypeBombSystem(),
        new PlaneBoostSpawnSystem(),
        new ExplodeActionCleanupSystem(),
        new ExplodeActionSystem(),
        new RocketBolideCollectSystem(),
        new RocketBolideMoveSystem(),
        new PlaneTargetFreezeSystem(),

        // ---- Walls
        new WallBolideSystem(),

        // ---- Plane search
        new FoamPlaneSearchSystem(),
        new LayersPlaneSearchSystem(),
        new PlaneVaseMarkSystem(),
        new PlaneTrayMarkSystem(),
        new PlaneWheelMarkSystem(),
        new PlaneFlowerBedMarkSystem(),
        new FrescoPlaneSearchSystem(),
        new CarpetPlaneSearchSystem(),
        new SimpleItemsPlaneSearchSystem(),
        new ReservePlaneSearchSystem(),

        // ---- Carpet
        new CarpetFigureSystem(),
        new CarpetExplodeSystem(),
        new TakeCarpetFromPlaceSystem(),
        new CarpetRainbowEmptyMarkSystem(),
        new CarpetSwipeSystem(),
        new CarpetSpawnerSystem(),
        new CarpetBombSystem(),
        new CarpetGoalSystem(),
        new CarpetBolideSystem(),

        // ---- Drop down
        new DelayTransferSystem(),
        new DelayedCollectSystem(),

        new FieldBlockSystem(),
        new ItemBlockSystem(),
        new ItemReleaseSystem(),
        new FieldBlockDelaySystem(),

        new BlockMappingSystem(),
        new MappingMarkSystem(),
        new MappingDistantMarkSystem(),

        new DropDownSystem(),
        new TeleportSystem(),
        new DonutSpawnMarkSystem(),
        new CookieSpawnMarkSystem(),
        new CookieDropSystem(),
        new DonutDropSystem(),
        new SimpleDropSystem(),
        new TeleportingItemSystem(),
        new M3VisualDoubleClickSwipeSystem(),
        new StartFallingSystem(),
        new AutocollectOnSwipeSystem(),
        new MistAfterMoveAnimationSystem(),

        new IdleSystem(),

        // ---- Clean up
        new AnalyticSystem(),
        new InfoExporterSystem(),
        new ClearWorldSystem(),
        new PlaneCleanUpSystem(),
        new DestructionSystem(),
        new DestructionMarkSystem(),
        new CarpetCleanUpSystem(),
        new M3VisualCallbackClearSystem(),
        new RainbowCleanUpSystem(),
        new SplitDamageDisposeSystem(),

        // ---- Additional energy
        new BombsAutoActivationSystem(),
        new MovesToBombsConversionSystem(),

        new CarpetAnimationSpawnSystem(),
    ];
}
