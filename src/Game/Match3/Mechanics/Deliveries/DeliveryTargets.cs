using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// One sort of targets for deliveries, see DeliverySystem.Choose.
/// <param name="Free">whom to choose from: a query made of DeliverySystem.Free</param>
/// <param name="IsWanted">only colours that are a goal, or only those that are none</param>
public readonly record struct DeliveryTargets(Query Free, bool? IsWanted = null);
