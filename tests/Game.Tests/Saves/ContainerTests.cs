/*
 * Counts how often a container of the save model reports a change for one action. Each case holds
 * a name, an action and the expected count; the theories give it a new container with one known
 * entry, and Check subscribes, acts and compares. Results and exceptions are asserted inside the
 * actions, so a case tests both the outcome and the report.
 */
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Tests;

public class ContainerTests
{
    /// <summary>
    /// A dictionary reports the call and not the difference: setting the same value, removing a
    /// missing key and clearing when empty count once each. Only a call that throws, or reading,
    /// counts 0.
    /// </summary>
    public static readonly TheoryData<string, Action<LocalDictionary<int, int>>, int> DictionaryCases = new()
    {
        { "set to the same value", d => d[1] = 10, 1 },
        { "add", d => d.Add(2, 20), 1 },
        { "remove what is there", d => Assert.True(d.Remove(1)), 1 },
        { "remove what isn't there", d => Assert.False(d.Remove(9)), 1 },
        { "remove a pair of another value", d => Assert.False(((IDictionary<int, int>)d).Remove(new KeyValuePair<int, int>(1, 99))), 1 },
        { "clear twice", d => { d.Clear(); d.Clear(); }, 2 },
        { "add a key twice", d => Assert.Throws<ArgumentException>(() => d.Add(1, 5)), 0 },
        { "read", d => Assert.True(d.ContainsKey(1) && d.TryGetValue(1, out _) && d[1] == 10 && d.Count == 1), 0 },
        { "fill from another kind", d => d.Fill(new LocalValue<int>(3)), 1 },
        { "fill", d =>
            {
                // Two entries are written, but the whole fill is reported once.
                d.Fill(new LocalDictionary<int, int> { [1] = 11, [2] = 22 });
                Assert.Equal([new(1, 11), new(2, 22)], d.ToArray());
            }, 1 },
    };

    /// <summary>
    /// Unlike the dictionary, a list keeps silent when there was nothing to remove. Its Fill
    /// appends: 1 and then 7, 8 give 1, 7, 8.
    /// </summary>
    public static readonly TheoryData<string, Action<LocalList<int>>, int> ListCases = new()
    {
        { "add", l => l.Add(2), 1 },
        { "remove what is there", l => Assert.True(l.Remove(1)), 1 },
        { "remove what isn't there", l => Assert.False(l.Remove(9)), 0 },
        { "insert outside", l => Assert.Throws<ArgumentOutOfRangeException>(() => l.Insert(5, 1)), 0 },
        { "fill", l => { l.Fill(new LocalList<int> { 7, 8 }); Assert.Equal([1, 7, 8], l.ToArray()); }, 1 },
        { "clear", l => l.Clear(), 1 },
    };

    [Theory, MemberData(nameof(DictionaryCases))]
    public void A_dictionary_tells_of_changes(string what, Action<LocalDictionary<int, int>> act, int told) =>
        Check(what, new LocalDictionary<int, int> { [1] = 10 }, act, told);

    [Theory, MemberData(nameof(ListCases))]
    public void A_list_tells_of_changes(string what, Action<LocalList<int>> act, int told) =>
        Check(what, new LocalList<int> { 1 }, act, told);

    [Fact]
    public void A_value_tells_of_being_set_only()
    {
        // Setting reports even when the value is equal; Clear and Fill change the value without a
        // word.
        Check("set", new LocalValue<string>("a"), value => value.Value = "a", told: 1);
        Check("clear and fill", new LocalValue<string>("a"), value =>
        {
            value.Clear();
            Assert.Null(value.Value);
            value.Fill(new LocalValue<string>("b"));
            Assert.Equal("b", value);
        }, told: 0);
    }

    static void Check<T>(string what, T container, Action<T> act, int told) where T : ILocalValue
    {
        var heard = 0;
        // Subscribes only now, so the entry put in while the container was made isn't counted.
        container.OnChanged += () => heard++;
        act(container);
        Assert.True(told == heard, $"{what}: told {heard} times, not {told}");
    }
}
