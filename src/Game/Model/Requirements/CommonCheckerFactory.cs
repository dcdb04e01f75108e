using Cloudlift.Engine.Injection;

namespace Cloudlift.Game.Model;

/// Makes checkers that know the player.
public sealed class CommonCheckerFactory(Container container)
{
}
