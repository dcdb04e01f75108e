using System.Globalization;

namespace Cloudlift.Game;

public static class FormatNumberShort
{
    /// 12,034 becomes "12K", 2,500,000 becomes "2M". Numbers up to the given one stay as they are. Nothing is rounded up.
    public static string IntK(int number, int maxUnchangedValue)
    {
        if (number < 1000 || number <= maxUnchangedValue)
            return number.ToString();
        if (number >= 1_000_000)
            return $"{number / 1_000_000}M";
        return number % 1000 < 50 ? $"{number / 1000}K" : string.Create(CultureInfo.InvariantCulture, $"{number / 100 / 10f:F1}K");
    }
}
