using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game;

/// Turns kinds and names into addresses of the asset store.
public sealed class ResourceManager(AssetStore store) : IResourceManager, ITutorialResourceManager, IM3TutorialResourceManager, IM3ResourceManager
{
    public bool IsIdle => store.IsIdle;

    // ---- Made under a parent

    public void LoadBooster(string asset, SceneObject? parent, Action<Resource<SceneObject>> callback) =>
        Instantiate(AssetType.Boosters, asset, parent, callback);
    public void LoadDialog(string asset, Action<Resource<SceneObject>> callback) =>
        store.Instantiate(PrefabAddress(AssetType.Dialogs, asset), null, callback, dormant: true);
    public void LoadPreloader(string asset, SceneObject? parent, Action<Resource<SceneObject>> callback) =>
        Instantiate(AssetType.Preloader, asset, parent, callback);
    public void LoadM3Animation(string asset, SceneObject? parent, Action<Resource<SceneObject>> callback) =>
        Instantiate(AssetType.M3Animations, asset, parent, callback);
    public void LoadTutorialSupport(string asset, SceneObject? parent, Action<Resource<SceneObject>> callback) =>
        Instantiate(AssetType.TutorialSupport, asset, parent, callback);
    public void LoadTutorialScenario(string asset, SceneObject? parent, Action<Resource<SceneObject>> callback) =>
        Instantiate(AssetType.TutorialScenario, asset, parent, callback);
    public void LoadM3TutorialSupport(string asset, SceneObject? parent, Action<Resource<SceneObject>> callback) =>
        Instantiate(AssetType.M3TutorialSupport, asset, parent, callback);
    public void LoadM3TutorialScenario(string asset, SceneObject? parent, Action<Resource<SceneObject>> callback) =>
        Instantiate(AssetType.M3TutorialScenario, asset, parent, callback);
    public void LoadM3VisualItem(string asset, SceneObject? parent, Action<Resource<SceneObject>> callback) =>
        Instantiate(AssetType.M3VisualItem, asset, parent, callback);

    // ---- Templates

    public void LoadM3VisualItem(string asset, Action<Resource<Prefab>> callback) => store.Load(PrefabAddress(AssetType.M3VisualItem, asset), callback);
    public void LoadPopUps(Action<Resource<IReadOnlyList<Prefab>>> callback) => store.LoadLabelled(AssetFolders.AddressOf(AssetType.PopUps), callback);
    public void LoadEventBadge(int typeId, Action<Resource<Prefab>> callback) => store.Load(PrefabAddress(AssetType.Events, $"{typeId}/Badge"), callback);

    // ---- Pictures

    public void LoadFieldItemSprite(string name, Action<Resource<Sprite>> callback) => LoadSprite(AssetType.FieldItems, name, callback);
    public void LoadItemIcon(string asset, Action<Resource<Sprite>> callback) => LoadSprite(AssetType.ItemIcons, asset, callback);
    public void LoadRebuyItemSprite(string asset, Action<Resource<Sprite>> callback) => LoadSprite(AssetType.RebuyItems, asset, callback);
    public void LoadTextContainer(string asset, Action<Resource<Sprite>> callback) => LoadSprite(AssetType.TextContainer, asset, callback);
    public void LoadMatch3Background(int episode, Action<Resource<Sprite>> callback) => LoadSprite(AssetType.Match3Background, $"episode_{episode}", callback);

    public void LoadDialogBackground(string asset, int episode, Action<Resource<Sprite>> callback) =>
        LoadSprite($"Gui/DialogBackgroundEp{episode}/", asset, callback);
    public void LoadTaskIcon(string asset, int episode, Action<Resource<Sprite>> callback) => LoadSprite($"Ep{episode}_TaskIcons/", asset, callback);
    public void LoadComicsImage(string asset, int episode, Action<Resource<Sprite>> callback) => LoadSprite($"Gui/ComicsEp{episode}/", asset, callback);

    /// The player's own portrait is the same in every episode.
    public void LoadPortrait(string asset, int episode, Action<Resource<Sprite>> callback) =>
        LoadSprite(asset.StartsWith("NPC_mara", StringComparison.Ordinal) ? "Gui/Portraits/" : $"Gui/PortraitsEp{episode}/", asset, callback);

    public void LoadRewardIcon(int episode, string asset, Action<Sprite?> callback) =>
        store.Load<Sprite>($"Ep{episode}_RewardItems/{asset}.png[{asset}]", found =>
    {
        var sprite = found.Instance;
        found.Dispose();
        callback(sprite);
    });

    public void LoadCollectionArtifact(int id, Action<Resource<Sprite>> callback, bool shadow = false) =>
        LoadSprite(AssetType.CollectionArtifacts, shadow ? $"ARTIFACT_{id}_SHADOW" : $"ARTIFACT_{id}", callback);

    public void LoadCollectionScroll(int id, Action<Resource<Sprite>> callback) => LoadSprite(AssetType.CollectionScrolls, $"SCROLL_{id}", callback);

    public void LoadCollectionPuzzle(int episode, int index, Action<Resource<Sprite>> callback) =>
        LoadSprite(AssetFolders.AddressOf(AssetType.CollectionScrolls), PuzzleName(episode), $"{PuzzleName(episode)}_{index}", callback);

    public void LoadCollectionFullPuzzle(int episode, Action<Resource<Sprite>> callback) =>
        LoadSprite(AssetType.CollectionScrolls, PuzzleName(episode), callback);

    public Sprite LoadSprite(AssetType type, string id)
    {
        var name = type switch
        {
            AssetType.CollectionScrolls => $"SCROLL_{id}",
            AssetType.CollectionArtifacts => $"ARTIFACT_{id}_1",
            _ => id,
        };
        Log.Warning($"Cannot load sprite '{name}' from path = {AssetFolders.AddressOf(type)}{name}");
        return new Sprite(Placeholder.For(name));
    }

    // ---- Data

    public void LoadGameLevel<T>(string asset, int episode, Action<Resource<T>> callback) where T : class => store.Load($"Ep{episode}_{asset}", callback);

    public void LoadCollectionPuzzleButtonsData<T>(int episode, Action<Resource<T>> callback) where T : class =>
        LoadScoped($"{AssetFolders.AddressOf(AssetType.CollectionScrolls)}{PuzzleName(episode)}.asset", callback);

    public void LoadM3Level(string level, bool debugLevel, Action<string?> callback) =>
        LoadScoped<string>($"{AssetFolders.AddressOf(debugLevel ? AssetType.M3TestLevel : AssetType.M3Level)}/{level}.xml", text => callback(text.Instance));

    // ---- Sounds

    public void LoadAudioPreset(string name, Action<Resource<AudioPresetAsset>> callback) =>
        store.Load(AssetFolders.AddressOf(AssetType.AudioPreset) + name, callback);
    public void LoadMusicAsset(string name, Action<Resource<AudioClip>> callback) => LoadScoped(AssetFolders.AddressOf(AssetType.Music) + name, callback);
    public void LoadOnceAudioAsset(string name, Action<Resource<SoundEventAsset>> callback) =>
        LoadScoped($"{AssetFolders.AddressOf(AssetType.OnceAudio)}{name}.asset", callback);
    public void LoadContinuesAudioAsset(string name, Action<Resource<AudioContinuesClipAsset>> callback) =>
        LoadScoped($"{AssetFolders.AddressOf(AssetType.ContinuesAudio)}{name}.asset", callback);

    // ---- Addresses

    void Instantiate(AssetType type, string name, SceneObject? parent, Action<Resource<SceneObject>> callback) =>
        store.Instantiate(PrefabAddress(type, name), parent, callback);

    static string PrefabAddress(AssetType type, string name) => $"{AssetFolders.AddressOf(type)}{name}.prefab";

    static string PuzzleName(int episode) => $"puzzle_ep{episode}";

    void LoadSprite(AssetType type, string name, Action<Resource<Sprite>> callback) => LoadSprite(AssetFolders.AddressOf(type), name, callback);
    void LoadSprite(string folder, string name, Action<Resource<Sprite>> callback) => LoadSprite(folder, name, name, callback);
    void LoadSprite(string folder, string texture, string name, Action<Resource<Sprite>> callback) => store.Load($"{folder}{texture}.png[{name}]", callback);

    /// The handle is let go as soon as the callback has returned, or failed.
    void LoadScoped<T>(string address, Action<Resource<T>> callback) where T : class => store.Load<T>(address, found =>
    {
        using (found)
            callback(found);
    });
}
