namespace Cloudlift.Game;

/// What windows, buttons and markers sound like.
public enum GuiSoundEvents
{
    None,
    ButtonClick, CrossClick, WindowOpen, WindowClose, SwitchSelect, ItemCollect,
    QuestClick, QuestNew, QuestComplete, ArtifactNew, Lock, Page, Prize, Preloader, InGameBooster,
    LessonNew, LessonDone,
}

public interface IGuiSoundDispatcher
{
    /// Plays it once; None is silent.
    void FireEvent(GuiSoundEvents sound);
}
