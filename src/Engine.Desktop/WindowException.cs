namespace Cloudlift.Engine.Desktop;

/// Says why there is no window, and what to do about it; meant for the player's eyes.
public sealed class WindowException(string message) : Exception(message);
