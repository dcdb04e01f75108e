using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Gallery.Pages;

/// A level on its board. It stands still for the picture, then it plays by itself: `gallery --film DIR LevelWalls`.
/// `gallery --size 600x900 LevelWalls` shows it in a narrow window.
abstract class LevelPage(string level, int seed = 1, bool isTest = true) : IGalleryPage
{
    [Inject] readonly Stage stage = null!;

    public virtual float SecondsToPicture => 0.75f;

    public IEnumerable<SceneObject> Build()
    {
        stage.Random.Restart(seed);
        return [.. BoardScene.Build(new LevelLoader(level, isTest)), new SceneObject("Player", new LevelStart(), Player())];
    }

    /// What happens on the board.
    protected virtual Component Player() => new SelfPlayer();
}

sealed class LevelPlain() : LevelPage("plain", seed: 8);

/// Bombs have filled a part of the bar.
sealed class LevelBonusBar() : LevelPage("9", seed: 3, isTest: false)
{
    public override float SecondsToPicture => 25;
}

sealed class LevelBombYard() : LevelPage("bomb-yard");
sealed class LevelBushes() : LevelPage("bushes");
sealed class LevelCarpets() : LevelPage("carpets");
sealed class LevelColourGroups() : LevelPage("colour-groups");
sealed class LevelCovers() : LevelPage("covers");
sealed class LevelEveryKind() : LevelPage("every-kind");
sealed class LevelFlowerBeds() : LevelPage("flower-beds");
sealed class LevelFoam() : LevelPage("foam");
sealed class LevelFrescos() : LevelPage("frescos");
sealed class LevelGiftBoxes() : LevelPage("gift-boxes");
sealed class LevelGravityAndTeleport() : LevelPage("gravity-and-teleport");
sealed class LevelHoles() : LevelPage("holes");
sealed class LevelLyres() : LevelPage("lyres");
sealed class LevelMist() : LevelPage("mist");
sealed class LevelNoMove() : LevelPage("no-move");
sealed class LevelRooms() : LevelPage("rooms") { public override float SecondsToPicture => 5; }
sealed class LevelStonesAndVases() : LevelPage("stones-and-vases");
sealed class LevelThreeColours() : LevelPage("three-colours");
sealed class LevelTrays() : LevelPage("trays");
sealed class LevelWalls() : LevelPage("walls");
sealed class LevelWheels() : LevelPage("wheels");

sealed class Level01() : LevelPage("1", isTest: false);
sealed class Level02() : LevelPage("2", isTest: false);
sealed class Level03() : LevelPage("3", isTest: false);
sealed class Level04() : LevelPage("4", isTest: false);
sealed class Level05() : LevelPage("5", isTest: false);
sealed class Level06() : LevelPage("6", isTest: false);
sealed class Level07() : LevelPage("7", isTest: false);
sealed class Level08() : LevelPage("8", isTest: false);
sealed class Level09() : LevelPage("9", isTest: false);
sealed class Level10() : LevelPage("10", isTest: false);
sealed class Level11() : LevelPage("11", isTest: false);
sealed class Level12() : LevelPage("12", isTest: false);
sealed class Level13() : LevelPage("13", isTest: false);
sealed class Level14() : LevelPage("14", isTest: false);
sealed class Level15() : LevelPage("15", isTest: false);
sealed class Level16() : LevelPage("16", isTest: false);
sealed class Level17() : LevelPage("17", isTest: false);
sealed class Level18() : LevelPage("18", isTest: false);
sealed class Level19() : LevelPage("19", isTest: false);
sealed class Level20() : LevelPage("20", isTest: false);
sealed class Level21() : LevelPage("21", isTest: false);
sealed class Level22() : LevelPage("22", isTest: false);
sealed class Level23() : LevelPage("23", isTest: false);
sealed class Level24() : LevelPage("24", isTest: false);
sealed class Level25() : LevelPage("25", isTest: false);
sealed class Level26() : LevelPage("26", isTest: false);
sealed class Level27() : LevelPage("27", isTest: false);
sealed class Level28() : LevelPage("28", isTest: false);
sealed class Level29() : LevelPage("29", isTest: false);
sealed class Level30() : LevelPage("30", isTest: false);
sealed class Level31() : LevelPage("31", isTest: false);
sealed class Level32() : LevelPage("32", isTest: false);
sealed class Level33() : LevelPage("33", isTest: false);
sealed class Level34() : LevelPage("34", isTest: false);
sealed class Level35() : LevelPage("35", isTest: false);
sealed class Level36() : LevelPage("36", isTest: false);
sealed class Level37() : LevelPage("37", isTest: false);
sealed class Level38() : LevelPage("38", isTest: false);
sealed class Level39() : LevelPage("39", isTest: false);
sealed class Level40() : LevelPage("40", isTest: false);
sealed class Level41() : LevelPage("41", isTest: false);
sealed class Level42() : LevelPage("42", isTest: false);
sealed class Level43() : LevelPage("43", isTest: false);
sealed class Level44() : LevelPage("44", isTest: false);
sealed class Level45() : LevelPage("45", isTest: false) { public override float SecondsToPicture => 5; }
sealed class Level46() : LevelPage("46", isTest: false) { public override float SecondsToPicture => 5; }
sealed class Level47() : LevelPage("47", isTest: false) { public override float SecondsToPicture => 5; }
sealed class Level48() : LevelPage("48", isTest: false) { public override float SecondsToPicture => 5; }
