using System.Globalization;
using System.Net;
using System.Text.Json.Nodes;
using Cloudlift.TestServer;

const string Help = """
    TestServer                 answers a game on this computer: cloudlift --server http://127.0.0.1:8720/
    TestServer --port NUMBER   at another port
    TestServer --content DIR   offers the tables and texts of this folder instead of those of the project
    TestServer --data DIR      remembers players and what they did in this folder instead of the one beside the program
    TestServer --state FILE    sends every player this state when asked for all
    """;

var (port, content, data, state) = (8720, GameServer.FindContent(), Path.Combine(AppContext.BaseDirectory, "players"), default(JsonObject));
for (var i = 0; i < args.Length; i += 2)
{
    var value = i + 1 < args.Length ? args[i + 1] : "";
    switch (args[i])
    {
        case "--port" when int.TryParse(value, CultureInfo.InvariantCulture, out port): break;
        case "--content" when Directory.Exists(value): content = value; break;
        case "--data" when value.Length > 0: data = value; break;
        case "--state" when File.Exists(value): state = (JsonObject)JsonNode.Parse(File.ReadAllText(value))!; break;
        default:
            var isAsked = args[i] is "--help" or "-h";
            Console.Error.WriteLine(isAsked ? Help : $"This isn't understood, or there is no such file: {args[i]} {value}{Environment.NewLine}{Help}");
            return isAsked ? 0 : 1;
    }
}

try
{
    using var server = new GameServer(data, port) { State = state };
    server.Heard += Console.WriteLine;
    server.Offer = () => server.OfferContent(content);
    Console.WriteLine($"The server listens at {server.Address}. Start the game with --server {server.Address}; Ctrl+C ends this. It remembers its players in {data}.");
    Thread.Sleep(Timeout.Infinite);
    return 0;
}
catch (HttpListenerException failure)
{
    Console.Error.WriteLine($"Nobody can listen at port {port}: {failure.Message}. Choose another one with --port.");
    return 1;
}
