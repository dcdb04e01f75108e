namespace Cloudlift.Game.Library;

/// Compares a number of the player's with one of the design's.
public sealed record CompareObject(CompareObject.Op Operation, int Value, IReadOnlyList<int> Values)
{
    public enum Op
    {
        /// Nothing is compared: always true.
        Na,
        Eq,
        Ge,
        Le,
        Gt,
        Lt,
        In,
    }

    static readonly Dictionary<string, Op> Signs = new()
    {
        ["="] = Op.Eq, [">="] = Op.Ge, ["<="] = Op.Le, [">"] = Op.Gt, ["<"] = Op.Lt, ["in"] = Op.In,
    };

    public CompareObject(Op operation, int value) : this(operation, value, []) { }

    public bool Compare(int actual) => CompareUsing(Operation, actual);

    /// Compares with the same number in another way. Between one value and a list of values there is no other way.
    public bool CompareUsing(Op operation, int actual)
    {
        if (operation != Operation && (operation == Op.In || Operation == Op.In))
            return false;
        return operation switch
        {
            Op.Eq => actual == Value,
            Op.Ge => actual >= Value,
            Op.Le => actual <= Value,
            Op.Gt => actual > Value,
            Op.Lt => actual < Value,
            Op.In => Values.Contains(actual),
            _ => true,
        };
    }

    /// 5 means "at least 5"; {"statement": "<", "value": 5} and {"statement": "in", "value": [2, 3]} say it in full.
    public static CompareObject Read(Json json)
    {
        if (!json.IsObject)
            return Read(Op.Ge, json);
        if (Signs.TryGetValue(json["statement"].AsNodeText(), out var operation))
            return Read(operation, json["value"]);
        json.Complain($"Invalid json! No such comparison, so it always passes: {json}");
        return Read(Op.Na, json["value"]);
    }

    static CompareObject Read(Op operation, Json value) => operation == Op.In
        ? new(operation, 0, value.ToArray(element => element.AsInt()))
        : new(operation, value.AsInt());
}
