/*
 * Turns a hand-kept text list into the system instances of a board. Order holds the text, Names
 * strips it down to bare system names, and Find matches these by reflection with the concrete
 * BoardSystem classes of the assembly. The first call of Create keeps the constructors that Find
 * returns, and later calls build from them without searching again. The two kinds of mismatch end
 * differently: a listed name that no class bears is dropped, while a class that isn't listed stops
 * the creation with an exception.
 */
using System.Reflection;

namespace Cloudlift.Game.Match3;

/// The order in which the systems of a board run in each frame. It is behaviour: who comes first decides who sees what.
///
/// To add a system, write its class (derived from BoardSystem) and put its name here, if it doesn't stand here already.
/// A name without a class is passed over. The groups only help to read.
public static class SystemOrder
{
    /// <summary>
    /// Only the sequence of lines counts: Names trims each line and drops blank ones, so
    /// indentation and gaps carry no meaning. The ending Group, in exactly this case, marks a
    /// heading; RainbowMoveSearch and BombsCombo are kept as names just like those that end in
    /// System. Moving a line changes when one system sees the work of another. LifeTimeSystem
    /// stands first and MainLoopInitSystem far below it: a visual start requested by the latter in
    /// frame 10 is taken up in frame 11, and the systems after it in frame 10 still run under the
    /// old phase.
    /// </summary>
    const string Order = """
        LifeTimeGroup
            LifeTimeSystem

        BeforeUpdateGroup
            MultipleFieldGroup
                PlacesActivityMarkSystem
                ItemsActivityMarkSystem
                MultipleGoalsGroup
                    MultipleBeeGoalSystem
                    MultipleIceGoalSystem
                    MultipleBushGoalSystem
                    MultipleFoamGoalSystem
                    MultipleMistGoalSystem
                    MultipleTrayGoalSystem
                    MultipleVaseGoalSystem
                    MultipleCarpetGoalSystem
                    MultipleCupidGoalsSystem
                    MultipleFrescoGoalSystem
                    MultipleStumpGoalsSystem
                FrameSwitchDelayCountSystem
                BlockersDestroySystem
                FrameSwitchSystem
            GravityHintGroup
                GravityHintDeploySystem
                GravityHintMoveSystem
                GravityHintResetSystem
                GravityAwaitDisposeSystem
            WallInfoSystem
            EmittersDropChangeSystem
            ApplyMistEffectSystem
            DiscardHintSystem
            ShowHintSystem
            ReshuffleSystem
            TopEffectRestoreSystem
            DiscardTutorHintSystem
            MoveSearchDelaySystem
            MoveSearchJobSystem
            BombMoveSearchSystem
            RainbowMoveSearch

        InitGroup
            FieldPlaceEffectInitSystem
            PresetItemsInitSystem
            ItemsInitSystem
            BushInitSystem
            WheelItemInitSystem
            TrayInitSystem
            FrescoBlockerInitSystem
            IceEffectInitSystem
            SandEffectInitSystem
            ChainEffectInitSystem
            FieldPlaceTeleportInitSystem
            WallsInitSystem
            GravityCheckInitSystem
            MappingConstLinkSystem
            ReshuffleInitSystem
            MainLoopInitSystem
            FrameInitSystem

        UIGroup
            TouchControlSystem
            TutorialGroup
                M3TutorialLinkerSystem
                TutorialStartSystem
                TutorialInputSystem
                TutorialControlSystem
                TutorialStepSystem
                TutorialEndSystem
                TutorialAbortSystem
            InputProcessSystem
            InGameBoostersGroup
                MiniHammerSystem
                HammerSystem
                GlovesSystem
            M3VisualDoubleClickSystem
            DoubleTouchSystem
            TouchSwipeSystem

        StepGroup
            MissionStepSystem
            FoamMovesSystem

        SpawnGroup
            AfterSpawnDelaySystem
            ClearSpawnSystem
            BombSpawnSystem
            DelayBombSpawnSystem
            BolideSpawnSystem
            RebuyRewardSystem
            PlaneMarkSpawnSystem
            BoosterRewardSpawnSystem
            GiftBoxBoosterArriveSystem
            GiftBoxBolideProcessSystem
            GiftBoxBoosterSpawnSystem
            GiftBoxEffectSpawnSystem
            WheelBolideArriveSystem
            WheelBolideProcessSystem
            WheelSpawnSystem
            BoosterRewardPlaceSystem

        MatchingGroup
            MatchingSystem
            MatchingRootSearchSystem
            MatchingMarkCollectSystem
            MatchingCollectRewardSystem
            MatchingDelayGCSystem
            WaitingGroupLifetimeSystem

        BeforeCollectGroup
            BombCollectBlockSystem
            AreaDamageGroup
                AreaDamageReleaseSystem
                RainbowTargetColourAreaCheckSystem
                DoubleMatchingColourAreaReactSystem
                MatchingColourAreaReactSystem
                MatchingAreaReactSystem
                RainbowTargetAreaCheckSystem
                SimpleCollectAreaCheckSystem
            LyreGoalFlySystem
            LyreCompleteSystem
            SandChangeSystem
            BoxChangeSystem
            MistChangeSystem
            WallAreaCheckSystem
            WallChangeSystem
            CupidChangeSystem
            ChangeIceEffectSystem
            CookieChangeSystem
            ChangeChainEffectSystem
            GiftBoxChangeSystem
            GiftBoxDropMarkSystem
            FlowerBedChangeSystem
            GiftBoxBoosterTargetSystem
            GiftBoxEffectTargetSystem
            MistAreaCheckSystem
            FoamAreaCheckSystem
            GiftBoxBaseTargetMarkSystem

        FoamGroup
            FoamStatesCheckSystem
            FoamGrowthSystem

        CollectGroup
            CollectionSystem
            RemoveRainbowAnimatedSystem
            AutoCollectSystem
            BoxCollectSystem
            ColourBoxDamageSystem
            TrayChangeSystem
            BushCollectSystem
            CupidCollectSystem
            BushFootRemoverSystem
            GiftBoxCollectSystem
            CookieCollectSystem
            CollectDonutSystem
            IceCollectSystem
            SandCollectSystem
            ChainCollectSystem
            WallCollectSystem
            MistCollectSystem
            TrayCollectSystem
            FlowerBedCollectSystem
            WheelPartDamageSystem
            WheelCoreDamageSystem
            WheelLifeSystem
            WheelBolideLaunchSystem
            WheelRestoreSystem

        AfterCollectGroup
            MidLevelCollectGroup
                MidLevelBlockSystem
                MidLevelDirectSimpleCollect
            FrescoGroup
                FrescoBlockerChangeSystem
                FrescoBlockerCollectSystem
                FrescoGoalSystem
                FrescoFlySendSystem
            GoalCounterSystem
            GoalStateSystem
            GoalsFlySendSystem
            AnimatedCleanUpSystem
            MistGoalSystem
            RunExplodeAnimationSystem
            RunCollectAnimationSystem

        BeforeSwipeGroup
            RainbowSwipeCaseSystem

        SwipeGroup
            AfterMoveDeleteSystem
            AfterSwipeClearSystem
            SwipeSystem

        ComboGroup
            BombsCombo
            RainbowCombo
            PlaneBombCombo
            PlanePlaneCombo
            RocketBombCombo
            PlaneRocketCombo
            RainbowBombCombo
            RocketRocketCombo

        AccumBonusGroup
            ABSwipeFilterSystem
            ABPlayerUsedBoosterSystem
            ABCascadeBoosterSystem
            ABSendPointsSystem
            ABRewardCalculateSystem
            ABRewardBolideSendSystem
            ABSpawnBoosterSystem

        FinalBonusGroup
            FBFinalCascadeCounterSystem
            FBCascadeSystem
            FBSendPointsSystem
            FBRewardCalculateSystem

        FlowerBedGroup

        BolideProcessingGroup
            SpawnBolideArrivedSystem
            FlowerBedBolideSendSystem

        RainbowGroup
            RainbowMarkNonInteractedSystem
            RainbowMarkComboSystem
            RainbowAnimationSystem
            RainbowBombSpawnSystem
            RainbowCollectSystem
            RainbowAnimationTargetsSystem

        BombGroup
            PlaneSystem
            RocketSystem
            PlaneReactSystem
            MatrixTypeBombSystem
            PlaneBoostSpawnSystem
            ExplodeActionCleanupSystem
            ExplodeActionSystem
            RocketBolideCollectSystem
            RocketBolideMoveSystem
            PlaneTargetFreezeSystem

        WallsGroup
            WallBolideSystem

        PlaneSearchGroup
            PlaneFieldEffectSearchGroup
                FoamPlaneSearchSystem
            PlaneLayersSearchGroup
                LayersPlaneSearchSystem
            PlanePathItemsSearchGroup
                PlaneVaseMarkSystem
            PlaneGeneratorsSearchGroup
                PlaneTrayMarkSystem
                PlaneWheelMarkSystem
                PlaneFlowerBedMarkSystem
            PlaneConditionSearchGroup
                FrescoPlaneSearchSystem
                CarpetPlaneSearchSystem
            PlaneSimpleSearchGroup
                SimpleItemsPlaneSearchSystem
            PlaneReserveLogicSearchGroup
                ReservePlaneSearchSystem

        CarpetGroup
            CarpetFigureSystem
            CarpetExplodeSystem
            TakeCarpetFromPlaceSystem
            CarpetRainbowEmptyMarkSystem
            CarpetSwipeSystem
            CarpetSpawnerSystem
            CarpetBombSystem
            CarpetGoalSystem
            CarpetBolideSystem

        DropDownGroup
            DelayedCollectGroup
                DelayTransferSystem
                DelayedCollectSystem
            FreezeGroup
                FieldBlockSystem
                ItemBlockSystem
                ItemReleaseSystem
                FieldBlockDelaySystem
            MappingGroup
                BlockMappingSystem
                MappingMarkSystem
                MappingDistantMarkSystem
            DropDownSystem
            TeleportSystem
            DonutSpawnMarkSystem
            CookieSpawnMarkSystem
            CookieDropSystem
            DonutDropSystem
            SimpleDropSystem
            TeleportingItemSystem
            M3VisualDoubleClickSwipeSystem
            StartFallingSystem
            AutocollectOnSwipeSystem
            MistAfterMoveAnimationSystem
        IdleSystem

        CleanUpGroup
            AnalyticSystem
            InfoExporterSystem
            ClearWorldSystem
            PlaneCleanUpSystem
            DestructionSystem
            DestructionMarkSystem
            CarpetCleanUpSystem
            M3VisualCallbackClearSystem
            RainbowCleanUpSystem
            SplitDamageDisposeSystem

        AdditionalEnergyGroup
            BombsAutoActivationSystem
            MovesToBombsConversionSystem
        FlowerSendSystem
        CarpetAnimationSpawnSystem
        """;

    /// The names in running order, without the groups.
    public static IReadOnlyList<string> Names { get; } =
        [.. Order.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Where(name => !name.EndsWith("Group", StringComparison.Ordinal))];

    /// <summary>
    /// Shared by all boards, since searching the assembly again would give the same result. It
    /// stays null if Find throws, so the next Create searches again. Constructors are kept and not
    /// systems, because a system holds the state of one board, such as the queued phase in
    /// LifeTimeSystem.
    /// </summary>
    static ConstructorInfo[]? constructors;

    /// <summary>
    /// The search runs as soon as this is called, but Select is lazy: a system is constructed when
    /// the caller's enumeration reaches it, in running order. Each enumeration constructs a new
    /// set, so the caller must go through the result once and keep the instances; a second pass
    /// would give another LifeTimeSystem with its own queued phase. An exception out of a system's
    /// constructor arrives wrapped in a TargetInvocationException.
    /// </summary>
    internal static IEnumerable<BoardSystem> Create() => (constructors ??= Find()).Select(c => (BoardSystem)c.Invoke(null));

    /// <summary>
    /// Yields a constructor for each listed name that has a class, in the order of Names. The list
    /// and the classes are checked here, so a mistake shows before the first system is constructed.
    /// </summary>
    static ConstructorInfo[] Find()
    {
        // Takes in classes at any depth below BoardSystem, nested and internal ones too. Abstract
        // bases such as BoardInitSystem and RemainderGoalSystem are left out because they can't be
        // constructed; concrete classes derived from them count. The key is the class name without
        // its namespace, as the list holds it, so two systems of the same name in different
        // namespaces make ToDictionary throw an ArgumentException.
        var built = typeof(SystemOrder).Assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(BoardSystem)) && t is { IsAbstract: false, ContainsGenericParameters: false }).ToDictionary(t => t.Name);
        // Names leads and the dictionary is only asked, since a dictionary promises no order of
        // its own. If only TeleportSystem and DropDownSystem had classes, the result would be
        // DropDownSystem, then TeleportSystem. Case matters in the comparison. A name listed twice
        // would come out twice and give each board two instances of that system, so it must stand
        // there once.
        var ordered = Names.Where(built.ContainsKey).Select(name => built[name]).ToArray();
        // A forgotten or misspelt entry ends here; without this check the class would silently
        // never run. The same happens to a class whose own name ends in Group, since Names drops
        // that line. The message names the first such class, so several show up one per attempt.
        if (built.Values.Except(ordered).FirstOrDefault() is { } homeless)
            throw new InvalidOperationException($"{homeless.FullName} has no place in SystemOrder.cs");
        // GetConstructor finds public constructors only, so a private or internal one is reported
        // like a missing one. A class that declares none has a public one from the language. A
        // system derived from RemainderGoalSystem must therefore hand the Match to its base itself
        // and take no parameter for it.
        return [.. ordered.Select(t => t.GetConstructor(Type.EmptyTypes) ?? throw new InvalidOperationException($"{t.FullName} needs a constructor without parameters"))];
    }
}
