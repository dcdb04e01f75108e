namespace Cloudlift.Game.Saves;

public enum EntryStatus { Hidden = 0, Open = 1, Unlocked = 2 }
