using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// The recipe that the player can craft now. Better ones open as more is crafted.
public interface ICraft
{
    event Action? OnCurRecipeChanged;

    /// All ingredients are held: repeated at every change of the inventory while that is so.
    event Action? OnCraftRequirementComplete;
    event Action? OnAnyIngredientCollected;
    event Action? OnCraftComplete;

    /// None before the first recipe opens.
    CraftInfo? CurRecipe { get; }
    bool CurRecipeSelected { get; }
    int CraftCompleteCount { get; }
    bool IsCraftRequirementComplete { get; }
    bool AnyIngredientCollected { get; }

    /// For transactions only: one more thing was crafted.
    void CompleteCraft(int recipeId);
}

public sealed class CraftModel(Storage storage) : BaseModel, ICraft
{
    [Inject] readonly ILibCraft libCraft = null!;
    [Inject] readonly IPayable payable = null!;

    readonly IntegerValuesStorage storage = new(storage);

    public event Action? OnCurRecipeChanged;
    public event Action? OnCraftRequirementComplete;
    public event Action? OnAnyIngredientCollected;
    public event Action? OnCraftComplete;

    public override void Init() => storage.Fill(IntegerType.craftsCount);

    [Inject] void FollowInventory() => payable.Inventory.OnInventoryChanged += _ => TellOfIngredients();

    public int CraftCompleteCount => storage.GetInt(IntegerType.craftsCount);

    /// The best one that is open. Looked up at every question: the library may be loaded after the model.
    public CraftInfo? CurRecipe
    {
        get
        {
            CraftInfo? best = null;
            foreach (var recipe in libCraft.GetRecipes())
                if (recipe.CraftsCountToOpen <= CraftCompleteCount && recipe.CraftsCountToOpen > (best?.CraftsCountToOpen ?? int.MinValue))
                    best = recipe;
            return best;
        }
    }

    public bool CurRecipeSelected => CurRecipe != null;

    public bool IsCraftRequirementComplete => CurRecipe is { } recipe && payable.Inventory.CheckCost(recipe.Cost);

    public bool AnyIngredientCollected
    {
        get
        {
            if (CurRecipe is { } recipe)
                foreach (var (itemId, _) in recipe.Cost.Each)
                    if (payable.GetItemAmount(itemId) >= 1)
                        return true;
            return false;
        }
    }

    public void CompleteCraft(int recipeId)
    {
        var before = CurRecipe;
        storage.number[IntegerType.craftsCount] = CraftCompleteCount + 1;
        if (CurRecipe != before)
            OnCurRecipeChanged.Tell();
        if (IsCraftRequirementComplete)
            OnCraftRequirementComplete.Tell();
        OnCraftComplete.Tell();
    }

    void TellOfIngredients()
    {
        if (IsCraftRequirementComplete)
            OnCraftRequirementComplete.Tell();
        if (AnyIngredientCollected)
            OnAnyIngredientCollected.Tell();
    }
}
