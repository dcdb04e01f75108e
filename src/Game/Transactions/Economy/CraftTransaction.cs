/*
 * Takes a recipe's cost from the player, gives its reward and reports its id to the craft model as
 * completed. Only the cost is checked beforehand.
 */
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Makes something of ingredients.
public sealed class CraftTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly ICraft craft = null!;

    CraftInfo recipe = null!;

    public static CraftTransaction Create(CraftInfo recipe) => new() { recipe = recipe };

    protected internal override bool IsValid() => payable.CheckCost(recipe.Cost);
    /// <summary>
    /// The command carries the hash alone, without the recipe's id.
    /// </summary>
    protected internal override ICommand? CreateCommand(string hash) => new CraftCommand(hash);

    protected override void ClassSpecificExecute()
    {
        payable.ApplyCost(recipe.Cost);
        payable.ApplyReward(recipe.Reward);
        craft.CompleteCraft(recipe.Id);
    }

    protected override void RegisterParams() => LogInfo(("craftId", recipe.Id));
}
