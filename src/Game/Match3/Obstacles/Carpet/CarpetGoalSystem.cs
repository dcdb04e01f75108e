using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Places without carpet.
public sealed class CarpetGoalSystem() : RemainderGoalSystem<CarpetComponent>(Match.All<FieldPlaceComponent>().None<CarpetComponent>());
