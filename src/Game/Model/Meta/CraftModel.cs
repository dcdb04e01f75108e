using Cloudlift.Game.Library;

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
