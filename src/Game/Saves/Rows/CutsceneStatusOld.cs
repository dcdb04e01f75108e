namespace Cloudlift.Game.Saves;

public enum CutsceneStatusOld { Unseen = 0, Started = 1, Completed = 2 }
