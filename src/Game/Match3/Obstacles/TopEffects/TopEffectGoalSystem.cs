using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Mist or foam that is left.
public sealed class TopEffectGoalSystem<TKind>()
    : RemainderGoalSystem<TKind>(Match.All<TKind, FieldTopEffectComponent, PositionComponent>().None<DestroyOnNextUpdateComponent, DestructionComponent>());
