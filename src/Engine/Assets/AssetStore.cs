using System.Collections.Concurrent;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Assets;

/// Loads things by address. Files are read beside the game; answers come on the main thread, at the start of a frame,
/// or at once when there is nothing to read. There is always an answer: what is missing is named once in the log and comes back empty.
public sealed class AssetStore
{
    readonly Folder content;
    readonly Stage stage;
    readonly Dictionary<Type, (Func<AssetFile, object?> Read, bool AtOnce)> readers = new()
    {
        [typeof(string)] = (static f => f.Text(), false),
        [typeof(byte[])] = (static f => f.Bytes(), false),
    };
    readonly ConcurrentDictionary<(Type, string), WeakReference<object>> loaded = new();
    readonly HashSet<string> complainedAbout = [];
    readonly List<Operation> running = [];

    public AssetStore(Folder content, Stage stage)
    {
        (this.content, this.stage) = (content, stage);
        stage.FrameBegins += Answer;
    }

    public Folder Content => content;
    public Catalogue Catalogue { get; } = new();

    /// No load is in flight. Says nothing about what is still held.
    public bool IsIdle => running.Count == 0;

    /// Frames wait for all reading, so that a game stepped by hand always runs the same way.
    public bool WaitForFiles { get; set; }

    /// How files become assets of this type. Called on any thread, or, for what takes no time, at once by the one who asks.
    public void Read<T>(Func<AssetFile, T?> reader, bool atOnce = false) where T : class => readers[typeof(T)] = (reader, atOnce);

    public void Load<T>(string address, Action<Resource<T>>? answer = null) where T : class
    {
        if (TryGet<T>(address, out var ready, out var failure))
        {
            answer?.Invoke(new Resource<T>(ready) { Address = address, Failure = failure });
            return;
        }
        var read = readers[typeof(T)].Read;
        running.Add(new Operation(address, Task.Run(() => ReadFile(typeof(T), address, read)), (found, reason) =>
            answer?.Invoke(new Resource<T>((T?)found) { Address = address, Failure = reason })));
    }

    /// A new object from the template at the address: injected, created, and below the parent.
    public void Instantiate(string address, SceneObject? parent, Action<Resource<SceneObject>> answer) =>
        Load<Prefab>(address, template =>
        {
            SceneObject? made = null;
            try
            {
                if (template.Instance is { } found)
                    made = stage.Place(found.Build(), parent);
            }
            catch (Exception failure) { Log.Exception($"[Assets] {address}", failure); }
            answer(new Resource<SceneObject>(made) { Address = address });
        });

    void Answer()
    {
        // Answers may start further loads, which wait for the next frame.
        var count = running.Count;
        for (var i = 0; i < count;)
        {
            var operation = running[i];
            if (!WaitForFiles && !operation.Reading.IsCompleted)
            {
                i++;
                continue;
            }
            running.RemoveAt(i);
            count--;
            object? found = null;
            Exception? reason = null;
            try { found = operation.Reading.GetAwaiter().GetResult(); }
            catch (Exception failure) { Complain(operation.Address, reason = failure); }
            try { operation.Answer(found, reason); }
            catch (Exception failure) { Log.Exception($"[Assets] Answer for {operation.Address}", failure); }
        }
    }

    bool TryGet<T>(string address, out T? asset, out Exception? reason) where T : class
    {
        (asset, reason) = (null, null);
        try
        {
            if (Catalogue.TryMake(address, out asset))
                return true;
        }
        catch (Exception failure)
        {
            Log.Exception($"[Assets] {address}", reason = failure);
            return true;
        }
        if (loaded.TryGetValue((typeof(T), address), out var held) && held.TryGetTarget(out var alive))
        {
            asset = (T)alive;
            return true;
        }
        if (!readers.TryGetValue(typeof(T), out var reader))
            Complain(address, reason = new FileNotFoundException($"the catalogue has no {typeof(T).Name} there"));
        else if (!reader.AtOnce)
            return false;
        else
            try { asset = (T)ReadFile(typeof(T), address, reader.Read); }
            catch (Exception failure) { Complain(address, reason = failure); }
        return true;
    }

    object ReadFile(Type type, string address, Func<AssetFile, object?> read)
    {
        var asset = read(new AssetFile(content, address)) ?? throw new FileNotFoundException($"{content.Root} has no {address}");
        loaded[(type, address)] = new WeakReference<object>(asset);
        return asset;
    }

    void Complain(string address, Exception reason)
    {
        if (complainedAbout.Add(address))
            Log.Error($"[Assets] Cannot load {address}: {reason.Message}");
    }

    readonly record struct Operation(string Address, Task<object> Reading, Action<object?, Exception?> Answer);
}
