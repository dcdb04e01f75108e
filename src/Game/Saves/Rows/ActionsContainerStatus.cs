namespace Cloudlift.Game.Saves;

public enum ActionsContainerStatus { Started = 1, Completed = 2 } // none without a row, which reads as 0
