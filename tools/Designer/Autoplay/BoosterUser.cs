/*
 * Takes boosters at random moments while the bot plays, and uses them at random cells. Bot.Play
 * hooks Step to LevelGame.Stepped, so it runs after each update of the board, at rest or not. With
 * a booster in hand, Step counts down and then acts. The constructor's handler logs an error for
 * one spent without effect, and Bot.Play gathers that into the game's result.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Autoplay;

/// Somebody who reaches for hammers and gloves at any moment, and taps anywhere. What a booster costs must have done something.
sealed class BoosterUser
{
    /// Frames between two of them on average, and how long one is held at most.
    const int Apart = 150, Longest = 40;

    readonly LevelGame game;
    readonly Random chance;
    readonly BoosterHand hand;
    readonly Query places, effects;
    int untilUse;

    public BoosterUser(LevelGame game, int seed)
    {
        this.game = game;
        chance = new Random(seed);
        hand = new BoosterHand(game.Board);
        // effects is assigned only further down, hence the !: the hand must not end a booster
        // before the constructor is through.
        hand.Ended += (booster, isSpent) =>
        {
            if (isSpent && (effects!.IsEmpty || Frames.IsDone(game.Board)))
                Log.Error($"{booster} was spent on nothing");
        };
        places = game.Board.World.Query<FieldPlaceComponent, PositionComponent>();
        effects = game.Board.World.Query(Match.AnyOf(ComponentType.Of<CollectHandlerComponent>(), ComponentType.Of<SplitCollectComponent>(),
            ComponentType.Of<ItemSimpleMovingComponent>(), ComponentType.Of<RocketBolideComponent>()));
    }

    public void Step()
    {
        if (hand.Booster is null)
        {
            if (chance.Next(Apart) == 0 && hand.Take(BoosterHelper.BoosterDictionary.Keys.ElementAt(chance.Next(BoosterHelper.BoosterDictionary.Count))))
                untilUse = chance.Next(Longest);
        }
        else if (untilUse-- <= 0)
        {
            // The countdown is 0 to 39, so this comes 1 to 40 steps after the last draw.
            var cell = game.Board.World.Get<PositionComponent>(places.ToArray()[chance.Next(places.Count)]).Position;
            if (chance.Next(8) == 0)
                hand.PutAway();
            else if (chance.Next(2) == 0)
                game.Adapter.MakeSwipe(cell, chance.Next(2) == 0 ? Cell.Right : Cell.Up);
            else
                game.Board.World.System<InputProcessSystem>().AddClick(cell);
            // A booster that is still in hand gets another try after this wait.
            untilUse = chance.Next(Longest);
        }
    }
}
