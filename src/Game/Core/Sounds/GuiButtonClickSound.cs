using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game;

/// Makes the button beside it heard, or the switch, or the list that unfolds.
public sealed class GuiButtonClickSound(GuiSoundEvents sound = GuiSoundEvents.ButtonClick) : Component
{
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? guiSoundDispatcher = null;

    protected override void Created()
    {
        switch (Object.Need<Control>())
        {
            case Switch control:
                // What it changes comes first: sound that is switched on is heard, and the other way round.
                control.Changed += _ => Fire();
                break;
            case DropDown list:
                list.BeforeOpen += Fire;
                break;
            default:
                Object.Need<Button>().Clicked += Fire;
                break;
        }
    }

    void Fire() => guiSoundDispatcher?.FireEvent(sound);
}
