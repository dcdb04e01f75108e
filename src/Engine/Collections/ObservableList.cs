using System.Collections.ObjectModel;
using System.Collections.Specialized;

namespace Cloudlift.Engine.Collections;

/// Tells its listeners of every change; many elements at once are one change.
public sealed class ObservableList<T> : ObservableCollection<T>
{
    public ObservableList() { }
    public ObservableList(IEnumerable<T> elements) : base(elements) { }

    /// One reset for all of them.
    public void AddRange(IEnumerable<T> elements)
    {
        foreach (var element in elements)
            Items.Add(element);
        OnCollectionChanged(new NotifyCollectionChangedEventArgs(NotifyCollectionChangedAction.Reset));
    }
}
