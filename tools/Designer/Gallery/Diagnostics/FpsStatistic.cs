namespace Cloudlift.Gallery.Diagnostics;

/// How long the last frames took, three seconds of them.
public sealed class FpsStatistic
{
    const int BufferLength = 180, Seconds = 3;

    readonly float[] frameTimes = new float[BufferLength];
    readonly Queue<int> fpsBySeconds = [];
    readonly Extreme longest = new(1), shortest = new(-1);
    int currIdx, currFps;
    float currDelta;
    bool isFill;

    public int Count => isFill ? BufferLength : currIdx;

    /// In seconds, the last frame first.
    public float this[int framesAgo] => frameTimes[(currIdx - 1 - framesAgo + BufferLength) % BufferLength];

    public float AllTime { get; private set; }
    public float MaxY => Math.Max(0, longest.Value);
    public float MinY => shortest.Value;
    public int MinFps => (int)(1 / MaxY);

    /// Frames in each of the last seconds, the latest last. A frame that crosses a second's end belongs to it.
    public IReadOnlyCollection<int> FpsByTime => fpsBySeconds;

    public void AddValue(float seconds)
    {
        longest.Replace(frameTimes, currIdx, isFill, seconds);
        shortest.Replace(frameTimes, currIdx, isFill, seconds);
        AllTime += seconds - frameTimes[currIdx];
        frameTimes[currIdx] = seconds;
        currIdx = (currIdx + 1) % BufferLength;
        isFill |= currIdx == 0;

        currFps++;
        currDelta += seconds;
        if (currDelta <= 1)
            return;
        fpsBySeconds.Enqueue(currFps);
        if (fpsBySeconds.Count > Seconds)
            fpsBySeconds.Dequeue();
        (currFps, currDelta) = (0, 0);
    }

    /// The largest value of the ring, or with a sign of -1 the smallest. Looked for only when it is overwritten.
    sealed class Extreme(float sign)
    {
        float best = float.NegativeInfinity;
        int at;

        public float Value => sign * best;

        public void Replace(float[] ring, int slot, bool isFull, float value)
        {
            if (isFull && slot == at)
            {
                best = float.NegativeInfinity;
                for (var i = 0; i < ring.Length; i++)
                    if (i != slot && sign * ring[i] > best)
                        (best, at) = (sign * ring[i], i);
            }
            if (sign * value > best)
                (best, at) = (sign * value, slot);
        }
    }
}
