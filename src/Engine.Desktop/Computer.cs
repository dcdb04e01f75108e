using System.ComponentModel;
using System.Diagnostics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

sealed class Computer : IComputer
{
    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public bool OpenPage(string address)
    {
        // Addresses may come from outside: anything else would start programs.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme != Uri.UriSchemeHttp && page.Scheme != Uri.UriSchemeHttps)
        {
            Log.Error($"[Computer] \"{address}\" is no web page");
            return false;
        }
        try
        {
            Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true })?.Dispose();
            return true;
        }
        catch (Exception failure) when (failure is Win32Exception or InvalidOperationException)
        {
            Log.Error($"[Computer] Cannot open {page.AbsoluteUri}: {failure.Message}");
            return false;
        }
    }
}
