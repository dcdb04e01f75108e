using System.Text;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Transactions;

/// Notes what a transaction was about, and what it has started, for one line in the log.
public interface IInfoCollector
{
    /// About the transaction that runs now; a second value for a key replaces the first.
    void LogInfo(string key, object? value);
    void StartTransaction(string name);
    void EndTransaction();

    /// Writes everything noted since the last time:
    ///     [Transaction] UseItemTransaction(mapObjId: 7) { NextStateTransaction(libId: 0) }
    void DebugLog();
}

public sealed class InfoCollector : IInfoCollector
{
    sealed class Node(string name)
    {
        public readonly string Name = name;
        public readonly OrderedDictionary<string, object?> Values = [];
        public readonly List<Node> Children = [];
    }

    readonly Stack<Node> parents = [];

    Node currentInfo = new("");

    public void LogInfo(string key, object? value) => currentInfo.Values[key] = value;

    public void StartTransaction(string name)
    {
        parents.Push(currentInfo);
        currentInfo.Children.Add(new(name));
        currentInfo = currentInfo.Children[^1];
    }

    public void EndTransaction() => currentInfo = parents.Pop();

    public void DebugLog()
    {
        foreach (var transaction in currentInfo.Children)
            Log.Info(Write(new("[Transaction] "), transaction).ToString());
        currentInfo.Children.Clear();
    }

    static StringBuilder Write(StringBuilder text, Node node)
    {
        text.Append(node.Name).Append('(').AppendJoin(", ", node.Values.Select(value => $"{value.Key}: {value.Value}")).Append(')');
        if (node.Children.Count == 0)
            return text;
        for (var i = 0; i < node.Children.Count; i++)
            Write(text.Append(i == 0 ? " { " : "; "), node.Children[i]);
        return text.Append(" }");
    }
}
