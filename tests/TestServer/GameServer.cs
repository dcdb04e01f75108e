using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Globalization;
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Cloudlift.TestServer;

/// What may happen to one request.
public enum Fault
{
    None,

    /// It never arrives.
    Lost,

    /// It arrives and counts, but nobody hears the answer.
    AnswerLost,

    /// The connection ends in the middle of the answer.
    Cut,

    /// The answer has its length, and another content.
    Damaged,

    /// The server fails.
    Status500,

    /// Some words that are no document.
    Nonsense,

    /// The server doesn't accept what it is told.
    Refused,
}

/// The little that a game needs of its server: it registers players, keeps their journals, and offers files.
/// It knows no rules of the game and believes what it is told. Only this computer can reach it.
public sealed class GameServer : IDisposable
{
    readonly HttpListener listener;
    readonly string? data;
    readonly Lock gate = new();
    readonly Dictionary<int, Player> players = [];

    /// <param name="data">a folder to remember players in; none to forget them with the process</param>
    /// <param name="port">0 for any that is free</param>
    public GameServer(string? data = null, int port = 0)
    {
        this.data = data;
        // Tests keep the usual threads of a process busy, and a game beside them waits for its answers.
        ThreadPool.SetMinThreads(64, 64);
        LoadPlayers();
        (listener, Address) = Listen(port);
        new Thread(Serve) { IsBackground = true }.Start();
    }

    /// Where questions go.
    public string Address { get; }

    /// The state that every player gets who asks for all. Without one the server has nothing to say against the player's own.
    public JsonObject? State { get; set; }

    /// Every file by its path: tables, texts and assets in the index, bundles apart.
    public ConcurrentDictionary<string, byte[]> Files { get; } = [];
    public ConcurrentDictionary<string, byte[]> Bundles { get; } = [];

    /// Before the index is made.
    public Action? Offer { get; set; }

    /// Decides about each request: the name of its first question, or the path of a file.
    public Func<string, Fault>? Trouble { get; set; }

    /// Seconds by which this clock is ahead.
    public double ClockAhead { get; set; }

    /// What came in, a line each.
    public event Action<string>? Heard;

    /// The same, to count afterwards.
    public ConcurrentQueue<string> Requests { get; } = [];

    public IReadOnlyList<JsonObject> CommandsOf(int userId)
    {
        lock (gate)
            return [.. players[userId].Commands];
    }

    public IReadOnlyList<int> PlayerIds
    {
        get
        {
            lock (gate)
                return [.. players.Keys];
        }
    }

    // ---- Files

    public static string FindContent()
    {
        for (var place = new DirectoryInfo(AppContext.BaseDirectory); place is not null; place = place.Parent)
            if (File.Exists(Path.Combine(place.FullName, "content", "lib", "lib.json")))
                return Path.Combine(place.FullName, "content");
        throw new DirectoryNotFoundException($"No folder \"content\" with lib/lib.json above {AppContext.BaseDirectory}: build the project first");
    }

    /// The tables and texts of a content folder, compressed as the game wants them.
    public void OfferContent(string folder)
    {
        foreach (var file in Directory.EnumerateFiles(Path.Combine(folder, "locale"), "*.csv").Append(Path.Combine(folder, "lib", "lib.json")))
            Files[$"{Path.GetRelativePath(folder, file).Replace('\\', '/')}.gz"] = Compress(File.ReadAllBytes(file));
    }

    public static byte[] Compress(byte[] bytes)
    {
        using var compressed = new MemoryStream();
        using (var gzip = new GZipStream(compressed, CompressionLevel.Optimal, leaveOpen: true))
            gzip.Write(bytes);
        return compressed.ToArray();
    }

    byte[]? Find(string path)
    {
        if (path == "/files/index.json")
        {
            Offer?.Invoke();
            // As some editors save it.
            return [.. Encoding.UTF8.Preamble, .. Encoding.UTF8.GetBytes(Describe(Files).ToJsonString())];
        }
        return path.StartsWith("/files/", StringComparison.Ordinal) ? Files.GetValueOrDefault(path["/files/".Length..])
            : path.StartsWith("/bundles/", StringComparison.Ordinal) ? Bundles.GetValueOrDefault(path["/bundles/".Length..]) : null;
    }

    static JsonObject Describe(IEnumerable<KeyValuePair<string, byte[]>> files)
    {
        var index = new JsonObject();
        foreach (var (key, bytes) in files)
            index[key] = new JsonObject { ["path"] = key, ["size"] = bytes.Length, ["md5"] = Digest(bytes) };
        return index;
    }

    // ---- Questions

    string Answer(HttpListenerRequest request, string body)
    {
        var calls = JsonNode.Parse(body)!["calls"]!.AsArray();
        lock (gate)
        {
            var first = (string)calls[0]!["name"]!;
            if (first is "getIndexer" or "registration")
                return Results(first == "getIndexer" ? Content() : Register());
            if (!int.TryParse(request.Headers["X-Auth-User-Id"], CultureInfo.InvariantCulture, out var id) || !players.TryGetValue(id, out var player)
                || request.Headers["X-Auth-Signature"] != Digest(Encoding.UTF8.GetBytes($":{player.Token}::{body}")))
                return """{"error":"unknown player or wrong signature"}""";
            return first switch
            {
                "login" or "ping" => Results(new JsonObject { ["ok"] = true }),
                "getFullInfo" => Results(FullInfo(player)),
                _ => Take(player, calls),
            };
        }
    }

    string Results(params JsonNode[] results) => new JsonObject
    {
        ["results"] = new JsonArray([.. results.Select(result => new JsonObject { ["result"] = result })]),
        ["date"] = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() / 1000.0 + ClockAhead,
    }.ToJsonString();

    JsonObject Content()
    {
        var root = Address.TrimEnd('/');
        var bundles = Describe(Bundles);
        foreach (var (key, bundle) in bundles)
            bundle!["needOnStart"] = key.Contains("start") ? "1" : "0";
        return new() { ["indexVersionUrls"] = new JsonArray($"{root}/files/index.json"), ["bundlesUrl"] = $"{root}/bundles", ["bundles"] = bundles };
    }

    JsonObject Register()
    {
        var player = new Player(players.Count + 1001, Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16)));
        players[player.Id] = player;
        Remember("players.txt", $"{player.Id} {player.Token}");
        return new() { ["userId"] = player.Id, ["authKey"] = player.Token };
    }

    JsonObject FullInfo(Player player)
    {
        if (State is null)
            return new() { ["cnt"] = player.LastCnt };
        var state = (JsonObject)State.DeepClone();
        state["hash"] = HashOf(state);
        player.Offered = (int)state["cnt"]!;
        return state;
    }

    /// Every command once, in order, however often it is sent.
    string Take(Player player, JsonArray calls)
    {
        foreach (var call in calls.Select(call => call!.AsObject()))
        {
            if (!player.IsNext(call, out var isKnown) && !isKnown)
                return $$"""{"error":"command {{call["cnt"]}} follows {{player.LastCnt}}"}""";
            if (isKnown)
                continue;
            player.Add(call);
            Remember($"{player.Id}.jsonl", call.ToJsonString());
        }
        return Results([.. calls.Select(_ => new JsonObject())]);
    }

    /// What the player owns and the level reached, as the game computes it.
    static string HashOf(JsonObject state)
    {
        var bytes = new List<byte>();
        var number = new byte[8];
        foreach (var (id, amount) in state["inventory"]!.AsArray().Select(item => ((int)item!["k"]!, (long)item["v"]!)).Where(item => item.Item1 != 4 && item.Item2 > 0).Order())
        {
            BinaryPrimitives.WriteInt32LittleEndian(number, id);
            bytes.AddRange(number[..4]);
            BinaryPrimitives.WriteInt64LittleEndian(number, amount);
            bytes.AddRange(number);
        }
        BinaryPrimitives.WriteInt32LittleEndian(number, (int)state["m3level"]!);
        bytes.AddRange(number[..4]);
        return Digest([.. bytes]);
    }

    static string Digest(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    // ---- Players

    sealed record Player(int Id, string Token)
    {
        readonly HashSet<string> uncounted = [];

        public List<JsonObject> Commands { get; } = [];
        public int LastCnt { get; private set; }

        /// The last command of the state that was sent: a game that takes it counts on from there.
        public int? Offered { get; set; }

        /// A journal may begin anywhere: the player was here before this server was.
        public bool IsNext(JsonObject call, out bool isKnown)
        {
            if (call["cnt"] is not { } cnt)
                return !(isKnown = uncounted.Contains(call.ToJsonString()));
            if ((int)cnt == Offered + 1)
                LastCnt = (int)cnt - 1;
            Offered = null;
            isKnown = (int)cnt <= LastCnt;
            return LastCnt == 0 || (int)cnt == LastCnt + 1;
        }

        public void Add(JsonObject call)
        {
            Commands.Add(call);
            if (call["cnt"] is { } cnt)
                LastCnt = (int)cnt;
            else
                uncounted.Add(call.ToJsonString());
        }
    }

    void Remember(string file, string line)
    {
        if (data is null)
            return;
        Directory.CreateDirectory(data);
        File.AppendAllText(Path.Combine(data, file), line + "\n");
    }

    void LoadPlayers()
    {
        if (data is null || !File.Exists(Path.Combine(data, "players.txt")))
            return;
        foreach (var line in File.ReadLines(Path.Combine(data, "players.txt")))
        {
            var words = line.Split(' ');
            var player = players[int.Parse(words[0], CultureInfo.InvariantCulture)] = new(int.Parse(words[0], CultureInfo.InvariantCulture), words[1]);
            var journal = Path.Combine(data, $"{player.Id}.jsonl");
            foreach (var command in File.Exists(journal) ? File.ReadLines(journal) : [])
                player.Add(JsonNode.Parse(command)!.AsObject());
        }
    }

    // ---- Connections

    static (HttpListener, string) Listen(int port)
    {
        for (var attempts = 0; ; attempts++)
        {
            var address = $"http://127.0.0.1:{(port > 0 ? port : FreePort())}/";
            var listener = new HttpListener { IgnoreWriteExceptions = true };
            listener.Prefixes.Add(address);
            try
            {
                listener.Start();
                return (listener, address);
            }
            catch (HttpListenerException) when (attempts < 100)
            {
                // Somebody else was faster, or a server that was here has just gone.
                Thread.Sleep(port > 0 ? 50 : 0);
            }
        }
    }

    static int FreePort()
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    void Serve()
    {
        while (listener.IsListening)
            try
            {
                var context = listener.GetContext();
                new Thread(() => Handle(context)) { IsBackground = true }.Start();
            }
            catch (Exception failure) when (failure is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                return; // closed
            }
    }

    void Handle(HttpListenerContext context)
    {
        try
        {
            var isQuestion = context.Request.HttpMethod == "POST";
            var body = isQuestion ? new StreamReader(context.Request.InputStream, Encoding.UTF8).ReadToEnd() : "";
            var path = context.Request.Url!.AbsolutePath;
            var what = isQuestion ? (string)JsonNode.Parse(body)!["calls"]![0]!["name"]! : path;
            Requests.Enqueue(what);
            Heard?.Invoke($"{DateTime.Now:HH:mm:ss} {(isQuestion ? body : path)}");
            var fault = Trouble?.Invoke(what) ?? Fault.None;
            if (fault == Fault.Lost)
                context.Response.Abort();
            else
                Reply(context.Response, isQuestion ? Encoding.UTF8.GetBytes(Answer(context.Request, body)) : Find(Uri.UnescapeDataString(path)), fault);
        }
        catch (Exception failure) when (failure is HttpListenerException or IOException or ObjectDisposedException or JsonException or InvalidOperationException or NullReferenceException)
        {
            Heard?.Invoke($"! {failure.Message}");
            context.Response.Abort();
        }
    }

    static void Reply(HttpListenerResponse response, byte[]? answer, Fault fault)
    {
        if (fault == Fault.AnswerLost)
        {
            response.Abort();
            return;
        }
        if (answer is null || fault == Fault.Status500)
        {
            response.StatusCode = answer is null ? 404 : 500;
            response.Close();
            return;
        }
        if (fault == Fault.Nonsense)
            answer = "<html>Welcome to the hotel's network</html>"u8.ToArray();
        if (fault == Fault.Refused)
            answer = """{"error":"this can't be"}"""u8.ToArray();
        if (fault == Fault.Damaged)
            (answer = [.. answer])[answer.Length / 2] ^= 1;
        response.ContentLength64 = answer.Length;
        if (fault == Fault.Cut)
        {
            response.OutputStream.Write(answer, 0, answer.Length / 2);
            response.OutputStream.Flush();
            response.Abort();
            return;
        }
        response.Close(answer, willBlock: true);
    }

    public void Dispose() => listener.Close();
}
