namespace Cloudlift.Engine.Hosting;

/// What the game may ask of the computer around it. The window binds it; without one there is none, so ask for it as optional.
public interface IComputer
{
    string Clipboard { get; set; }

    /// Shows a web page (http or https) in the player's browser. False when that can't be done; the log says why.
    bool OpenPage(string address);
}
