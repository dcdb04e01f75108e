using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Walls don't keep anything from mist.
public sealed class MistAreaCheckSystem() : TopEffectAreaCheckSystem<MistTopEffectComponent>(Match.Everything);
