using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Colour bombs that were tapped, or hit by something.
public sealed class RainbowMarkNonInteractedSystem() : RainbowMarkBaseSystem(Match.Everything.None<ComboComponent>());
