using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game;

/// Makes the button beside it heard.
public sealed class GuiButtonClickSound(GuiSoundEvents sound = GuiSoundEvents.ButtonClick) : Component
{
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? guiSoundDispatcher = null;

    protected override void Created() => Object.Need<Button>().Clicked += () => guiSoundDispatcher?.FireEvent(sound);
}
