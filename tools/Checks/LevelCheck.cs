using Cloudlift.Engine.Assets;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Checks;

/// Looks for what a designer can get wrong in a level that loads all the same.
public sealed class LevelCheck
{
    static readonly ItemKinds Kinds = ItemSheets.Kinds;

    /// Goals that don't keep the player in a frame that holds nothing for them, by their components.
    static readonly HashSet<Type> LeftBehind =
    [
        typeof(DonutItemComponent),
        .. SystemOrder.Create().Select(system => system.GetType())
            .Where(type => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(MultipleGoalBaseSystem<>)).Select(type => type.GenericTypeArguments[0]),
    ];

    const int MostMoves = 999;

    /// Cells by which a field may lie beside the middle.
    const float Aside = 3;

    readonly LevelXml level;
    readonly HashSet<Cell> places;
    readonly List<Mistake> mistakes = [];

    LevelCheck(LevelXml level)
    {
        this.level = level;
        places = level.LevelTiles.Select(tile => new Cell(tile.Pos2IntX, tile.Pos2IntY)).ToHashSet();
    }

    /// Every level below the content folder, by the name of its file.
    public static IReadOnlyList<Mistake> Run(Folder content)
    {
        var mistakes = new List<Mistake>();
        var root = content.Resolve("levels");
        foreach (var path in Directory.EnumerateFiles(root, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var file = "levels/" + Path.GetRelativePath(root, path).Replace('\\', '/');
            var (wrong, found) = (new List<LevelNote>(), new List<Mistake>());
            // What else is said about the lines of wrong values only follows from them.
            found.Look(file, () => found.AddRange(Check(LevelReader.Read(content.ReadText(file), file, wrong)).Where(mistake => !wrong.Exists(note => note.Line == mistake.Line))));
            found.AddRange(wrong.Select(note => new Mistake(file, note.Line, 0, note.Text)));
            mistakes.AddRange(found.OrderBy(mistake => mistake.Line));
        }
        return mistakes;
    }

    public static IReadOnlyList<Mistake> Check(LevelXml level)
    {
        var check = new LevelCheck(level);
        foreach (var note in level.Ignored)
            check.mistakes.Add(new(level.Source, note.Line, 0, note.Text));
        check.CheckField();
        check.CheckGoals();
        check.CheckColours();
        check.CheckEmitters();
        check.CheckPieces();
        check.CheckStacks();
        check.CheckLargeItems();
        check.CheckCircles();
        check.CheckBonusBar();
        check.CheckFrames();
        return check.mistakes;
    }

    // ---- The field

    void CheckField()
    {
        if (places.Count == 0)
            Complain(level, "there are no places");
        var map = level.TileMapInfoScheme;
        if (map is not { SizeX: 1, SizeY: 1 })
            Complain(map, "cells are 1 by 1: TileMapInfo needs SizeX=\"1\" and SizeY=\"1\"");
        if (level.FrameScheme.Frames.Count == 0 && places.Count > 0
            && (Math.Abs(map.ZeroX + (places.Min(cell => cell.X) + places.Max(cell => cell.X) + 1) / 2f) > Aside || Math.Abs(map.ZeroY + (places.Min(cell => cell.Y) + places.Max(cell => cell.Y) + 1) / 2f) > Aside))
            Complain(map, "the field isn't in the middle: ZeroX and ZeroY are minus half its size");
        var seen = new HashSet<Cell>();
        foreach (var tile in level.LevelTiles)
        {
            if (!seen.Add(new Cell(tile.Pos2IntX, tile.Pos2IntY)))
                Complain(tile, $"({tile.Pos2IntX}, {tile.Pos2IntY}) is a place already");
            CheckGravity(tile, tile.GravX, tile.GravY);
        }
    }

    void CheckGravity(LevelRecord record, int x, int y)
    {
        if ((x, y) is not ((1 or -1, 0) or (0, 1 or -1)))
            Complain(record, $"things can't fall towards ({x}, {y}): one step down, up, left or right");
    }

    // ---- Goals

    static int SupplyOf(LevelXml level, VisualTags kind) => Kinds.Of(kind) is { Icon: not null } sheet ? sheet.Supply(level, kind) : 0;

    void CheckGoals()
    {
        if (level.LevelMoves <= 0)
            Complain(level, "the player has no moves");
        if (level.LevelMoves > MostMoves)
            Complain(level, $"nobody plays {level.LevelMoves} moves: {MostMoves} are the most");
        if (level.LevelGoals.Count is 0 or > 3)
            Complain(level, $"a level has one to three goals, not {level.LevelGoals.Count}");
        var seen = new HashSet<VisualTags>();
        foreach (var goal in level.LevelGoals)
        {
            if (!seen.Add(goal.ItemType))
                Complain(goal, $"{goal.ItemType} is a goal already");
            if (goal.Count <= 0)
                Complain(goal, "the goal is met before the start");
            var supply = SupplyOf(level, goal.ItemType);
            if (Kinds.Of(goal.ItemType).Icon is null)
                Complain(goal, $"{goal.ItemType} can't be a goal");
            else if (supply < goal.Count)
                Complain(goal, $"the goal can't be reached: {goal.Count} {goal.ItemType} are asked for, and there are {supply}");
            else if (goal.ItemType is VisualTags.Mist or VisualTags.Foam)
                CheckNumber(goal, level.LevelFieldItems.Count(item => item.ItemType == goal.ItemType));
            if (goal.ItemType == VisualTags.Vase && level.LevelVaseTargets.Count == 0)
                Complain(goal, "the goal can't be reached: no collector takes the vases");
            if (goal.ItemType == VisualTags.Carpet)
                CheckCarpetGoal(goal);
        }
    }

    /// Carpet has to get everywhere.
    void CheckCarpetGoal(LevelGoalScheme goal)
    {
        var laid = level.LevelFieldEffects.Select(effect => new Cell(effect.PosX, effect.PosY)).ToHashSet();
        foreach (var item in level.LevelFieldItems)
            if (item.ItemType is VisualTags.Lyre or VisualTags.FlowerBed && !laid.Contains(new(item.PosX, item.PosY)))
            {
                Complain(goal, $"the goal can't be reached: {item.ItemType} at ({item.PosX}, {item.PosY}) never goes, and no carpet gets under it: let some lie there from the start");
                return;
            }
        var frames = level.FrameScheme.Frames;
        for (var i = 0; i < frames.Count; i++)
        {
            // Cells that two frames share bring it along.
            var cells = places.Where(cell => level.FrameScheme.Holds(frames[i], cell));
            if (!cells.Any(cell => laid.Contains(cell) || frames.Take(i).Any(earlier => level.FrameScheme.Holds(earlier, cell))))
                Complain(goal, $"the goal can't be reached: no carpet lies in frame {i + 1}, and none gets there");
        }
        if (places.IsSubsetOf(laid))
            Complain(goal, "the goal is met before the start: there is carpet everywhere");
        else
            CheckNumber(goal, places.Except(laid).Count());
    }

    /// The board counts for itself what is left of carpet, mist and foam.
    void CheckNumber(LevelGoalScheme goal, int left)
    {
        if (goal.Count != left)
            Complain(goal, $"the player is told {goal.Count} {goal.ItemType} before the level, and {left} in it: write {left}");
    }

    // ---- What falls in

    void CheckColours()
    {
        foreach (var row in level.LevelCommonEmitters)
            if (!Kinds.Of(row.ItemType).IsColour)
                Complain(row, $"{row.ItemType} is no colour: the common table also colours the start; give it to single emitters");

        var sum = level.LevelCommonEmitters.Sum(row => (long)row.Amount);
        if (level.LevelCommonEmitters.Find(row => row.Amount > sum - row.Amount && row.Amount < sum) is { } most)
            Complain(most, $"{most.ItemType} weighs more than all others together: it would match by itself, again and again");
        var colours = level.LevelCommonEmitters.Count(row => row.Amount > 0);
        foreach (var item in level.LevelFieldItems)
            if (item.ItemType == VisualTags.RandomColorItem && item.Layer > colours)
                Complain(item, $"there is no colour for group {item.Layer}: the common table has {colours}");
            else if (item.ItemType == VisualTags.RandomColorItem && colours < 3)
            {
                Complain(item, $"{colours} colours can't fill a field without matches");
                break;
            }
    }

    void CheckEmitters()
    {
        var fed = new HashSet<Cell>();
        foreach (var emitter in level.LevelEmitters)
        {
            var target = new Cell(emitter.PosX + emitter.GravX, emitter.PosY + emitter.GravY);
            CheckGravity(emitter, emitter.GravX, emitter.GravY);
            if (places.Contains(new Cell(emitter.PosX, emitter.PosY)))
                Complain(emitter, "the emitter stands on a place: it belongs beside the place it feeds");
            if (!places.Contains(target))
                Complain(emitter, $"the emitter feeds nothing: there is no place at {target}");
            else if (!fed.Add(target))
                Complain(emitter, $"{target} has an emitter already");
            if (!(emitter.EmitterItems.Count > 0 ? emitter.EmitterItems : level.LevelCommonEmitters).Exists(row => row.Amount > 0))
                Complain(emitter, emitter.EmitterItems.Count > 0 ? "the emitter has nothing to drop: its kinds need an Amount" : "the emitter has nothing to drop");
            else if (emitter.EmitterItems.Count > 0 && emitter.EmitterItems.TrueForAll(row => row.Amount <= 0 || Kinds.Of(row.ItemType).DropsByLimit))
                Complain(emitter, "once their limit is reached nothing falls in here any more: let a colour fall in, too");
            foreach (var row in emitter.EmitterItems)
                if (Kinds.Of(row.ItemType).DropsByLimit && !level.DropLimits.Exists(limit => limit.ItemType == row.ItemType))
                    Complain(row, $"{row.ItemType} never drops without a limit");
                else if (Kinds.Of(row.ItemType) is { DropsByLimit: false, IsColour: false })
                    Complain(row, $"{row.ItemType} can't be dropped");
        }
        foreach (var row in level.LevelEmitters.SelectMany(emitter => emitter.EmitterItems).Concat(level.LevelCommonEmitters))
            if (row.Amount is < 0 or > WeighedRandom.Heaviest)
                Complain(row, $"{row.ItemType} weighs {row.Amount}: an Amount goes from 0 to {WeighedRandom.Heaviest}");
        foreach (var limit in level.DropLimits)
            if (!Kinds.Of(limit.ItemType).DropsByLimit)
                Complain(limit, $"{limit.ItemType} can't be limited: only vases and stones can");
    }

    // ---- What stands where

    void CheckPieces()
    {
        foreach (var item in level.LevelFieldItems)
        {
            if (item.ItemType != VisualTags.RandomColorItem && !Kinds.Of(item.ItemType).CanStandInLevel)
                Complain(item, $"{item.ItemType} is no item that can stand on the field");
            if (item.ItemType is VisualTags.Tray)
                Complain(item, "a tray stands in TrayItems, with its berries");
            CheckPlace(item, item.ItemType, item.PosX, item.PosY);
            CheckLayers(item, item.ItemType, item.Layer);
        }
        var carpets = new HashSet<Cell>();
        foreach (var effect in level.LevelFieldEffects)
        {
            if (!carpets.Add(new(effect.PosX, effect.PosY)))
                Complain(effect, $"there is carpet at ({effect.PosX}, {effect.PosY}) already");
            if (effect.ItemType != VisualTags.Carpet)
                Complain(effect, $"{effect.ItemType} is no field effect");
            CheckPlace(effect, effect.ItemType, effect.PosX, effect.PosY);
        }
        foreach (var collector in level.LevelVaseTargets)
        {
            CheckPlace(collector, VisualTags.VaseCollector, collector.PosX, collector.PosY);
            CheckGravity(collector, collector.GravX, collector.GravY);
        }
        var ids = new HashSet<int>();
        foreach (var pair in level.LevelTeleports)
        {
            CheckPlace(pair, VisualTags.Portal, pair.InX, pair.InY);
            CheckPlace(pair, VisualTags.Portal, pair.OutX, pair.OutY);
            CheckGravity(pair, pair.GravInX, pair.GravInY);
            CheckGravity(pair, pair.GravOutX, pair.GravOutY);
            if (!ids.Add(pair.Id))
                Complain(pair, $"there is a teleport {pair.Id} already");
        }
        foreach (var id in TeleportCheckHelper.CheckEachTeleport(level.LevelTeleports))
            Complain(level.LevelTeleports.Find(pair => pair.Id == id)!, $"teleport {id} ends where it begins");
        foreach (var id in TeleportCheckHelper.CheckAllTeleports(level.LevelTeleports))
            Complain(level.LevelTeleports.Find(pair => pair.Id == id)!, $"teleport {id} shares an end with another one, or makes a chain of more than two");
        var edges = new HashSet<(Cell, bool)>();
        foreach (var wall in level.LevelWalls)
        {
            CheckWall(wall);
            CheckLayers(wall, VisualTags.WallHorizontal, wall.Layer);
            if (!edges.Add((new(wall.PosIntX, wall.PosIntY), wall.IsVertical)))
                Complain(wall, $"there is a wall at ({wall.PosIntX}, {wall.PosIntY}) already");
        }
        foreach (var box in level.GiftBoxes)
        {
            CheckPlace(box, box.ItemType, box.PosX, box.PosY);
            CheckLayers(box, box.ItemType, box.Layer);
            CheckGifts(box);
        }
        foreach (var piece in level.Fresco)
            CheckFresco(piece);
        foreach (var blocker in level.FrescoBlocker)
        {
            CheckPlace(blocker, blocker.ItemType, blocker.PosX, blocker.PosY);
            CheckLayers(blocker, blocker.ItemType, blocker.Layer);
            if (blocker.Id > 0 && !level.Fresco.Exists(piece => piece.IsRoot && piece.Id == blocker.Id))
                Complain(blocker, $"there is no fresco {blocker.Id} to cover");
        }
        foreach (var zone in level.WheelDropZone)
            CheckPlace(zone, VisualTags.DropZone, zone.PosX, zone.PosY);
        foreach (var tray in level.TrayItems)
        {
            CheckPlace(tray, VisualTags.Tray, tray.PosX, tray.PosY);
            if (tray.TrayParts.Count is 0 or > TrayHelper.Sockets || tray.TrayParts.Distinct().Count() < tray.TrayParts.Count
                || tray.TrayParts.Exists(part => TrayHelper.GetColour(part) == 0))
                Complain(tray, "a tray holds one to four berries, each of another colour");
        }
        foreach (var mark in level.LevelTutorItems)
            CheckPlace(mark, VisualTags.TutorialItem, mark.PosX, mark.PosY);
    }

    /// What shares a cell: one item, on it one cover of each kind, over all of it mist.
    void CheckStacks()
    {
        foreach (var stack in level.LevelFieldItems.GroupBy(item => new Cell(item.PosX, item.PosY)))
        {
            var items = stack.Where(item => Kinds.Of(item.ItemType).Group is var group && group != ItemTraits.Effect && group != ItemTraits.TopEffect).ToArray();
            foreach (var surplus in items.Skip(1))
                Complain(surplus, $"{items[0].ItemType} stands at {stack.Key} already");
            var covers = stack.Except(items).ToArray();
            foreach (var cover in covers.Where((cover, place) => covers.Take(place).Any(other => other.ItemType == cover.ItemType)))
                Complain(cover, $"{stack.Key} has {cover.ItemType} already: give it more layers");
            if (covers.FirstOrDefault(cover => Kinds.Of(cover.ItemType).Group == ItemTraits.Effect) is not { } lowest)
                continue;
            if (items.Length == 0)
                Complain(lowest, $"{lowest.ItemType} at {stack.Key} covers nothing");
            else if (Kinds.Of(items[0].ItemType).Group == ItemTraits.Obstacle)
                Complain(lowest, $"{lowest.ItemType} can't cover {items[0].ItemType}: only colours, bombs, pearls and vases");
        }
    }

    /// Nothing else plays on the cells of a large item.
    void CheckLargeItems()
    {
        var pieces = level.LevelFieldItems.Select(item => (Record: (LevelRecord)item, Kind: item.ItemType, Cell: new Cell(item.PosX, item.PosY)))
            .Concat(level.TrayItems.Select(tray => ((LevelRecord)tray, VisualTags.Tray, new Cell(tray.PosX, tray.PosY))))
            .Concat(level.GiftBoxes.Select(box => ((LevelRecord)box, VisualTags.GiftBox, new Cell(box.PosX, box.PosY)))).ToArray();
        var owners = new Dictionary<Cell, (LevelRecord Record, VisualTags Kind)>();
        foreach (var (record, kind, cell) in pieces)
            for (var part = 0; Kinds.Of(kind).IsLarge && part < Footprint.Parts; part++)
                if (!owners.TryAdd(Footprint.At(cell, part), (record, kind)))
                {
                    Complain(record, $"{kind} at {cell} covers a part of {owners[Footprint.At(cell, part)].Kind}");
                    break;
                }
        foreach (var (record, kind, cell) in pieces)
            if (!Kinds.Of(kind).IsLarge && owners.TryGetValue(cell, out var owner))
                Complain(record, $"{kind} at {cell} lies under {owner.Kind}, which covers four cells");
    }

    void CheckGifts(GiftBoxScheme box)
    {
        if (box.GiftBoxDrop.Count == 0)
            Complain(box, "the gift box is empty");
        foreach (var gift in box.GiftBoxDrop)
            if (!GiftBoxSheet.Holds(Kinds.Of(gift.ItemType)))
                Complain(gift, $"{gift.ItemType} can't be in a gift box: only bombs, ice, chains and sand");
            else if (gift.AmountMin < 0 || gift.AmountMax < Math.Max(1, gift.AmountMin))
                Complain(gift, $"from {gift.AmountMin} to {gift.AmountMax} {gift.ItemType}: the second number is the larger one, and at least 1");
    }

    void CheckFresco(FrescoScheme piece)
    {
        if (!piece.IsRoot)
        {
            CheckPlace(piece, piece.ItemType, piece.PosX, piece.PosY);
            return;
        }
        var (width, height) = FrescoViewStrategy.SizeOf(piece.Variant);
        for (var i = 0; i < width * height; i++)
            if (new Cell(piece.PosX + i % width, piece.PosY + i / width) is var cell && !places.Contains(cell))
            {
                Complain(piece, $"fresco {piece.Id} covers {width} by {height} cells from ({piece.PosX}, {piece.PosY}) on, and {cell} is no place");
                break;
            }
        if (level.Fresco.Exists(other => other.IsRoot && other.Id == piece.Id && other.Line < piece.Line))
            Complain(piece, $"there is a fresco {piece.Id} already");
        if (!level.FrescoBlocker.Exists(blocker => blocker.Id == piece.Id))
            Complain(piece, $"nothing covers fresco {piece.Id}: it is taken as soon as play begins");
    }

    /// What falls in a circle, or between two places that face each other, is stuck there: hardly what the designer wants.
    void CheckCircles()
    {
        var ways = new Dictionary<Cell, (Cell To, LevelRecord Record)>();
        foreach (var tile in level.LevelTiles)
            ways[new(tile.Pos2IntX, tile.Pos2IntY)] = (new(tile.Pos2IntX + tile.GravX, tile.Pos2IntY + tile.GravY), tile);
        foreach (var pair in level.LevelTeleports)
            ways[new(pair.InX, pair.InY)] = (new(pair.OutX, pair.OutY), pair);

        var seen = new HashSet<Cell>();
        foreach (var start in places)
        {
            var passed = new List<Cell>();
            var cell = start;
            for (; ways.ContainsKey(cell) && seen.Add(cell); cell = ways[cell].To)
                passed.Add(cell);
            if (passed.IndexOf(cell) is not (>= 0 and var first))
                continue;
            var circle = passed[first..];
            // The slip is most likely a teleport, or what was written last.
            var record = circle.Select(c => ways[c].Record).OrderBy(r => r is TeleportInfoScheme ? 0 : 1).ThenByDescending(r => r.Line).First();
            Complain(record, circle.Count == 2 && record is not TeleportInfoScheme
                ? $"{string.Join(" and ", circle.OrderBy(c => c.Y).ThenBy(c => c.X))} fall towards each other: nothing gets on from there"
                : $"things fall in a circle, and get no further: {string.Join(", ", circle)}");
        }
    }

    void CheckBonusBar()
    {
        var bar = level.AccumBonus;
        foreach (var item in bar.BonusItems)
            if (!AccumBonusHelper.CanPay(item))
                Complain(item, $"the bonus bar can't pay {item.count} {item.bonusType}: 1 to 9 of a bomb are possible");
        if (bar.BonusItems.Count > 0 && bar.countEnergy <= 0)
            Complain(bar, "the bonus bar is full from the start: countEnergy must be above 0");
    }

    /// Nobody can play in a frame that holds nothing for the goals: it is left before the first move.
    void CheckFrames()
    {
        var scheme = level.FrameScheme;
        foreach (var frame in scheme.Frames)
            if (!places.Any(cell => scheme.Holds(frame, cell)))
                Complain(frame, "the frame holds no place");
            else if (frame != scheme.Frames[^1] && level.LevelGoals.Count > 0 && PartIn(frame) is var part && level.LevelGoals.TrueForAll(goal => Kinds.Of(goal.ItemType).Type is { } type && LeftBehind.Contains(type.Type) && SupplyOf(part, goal.ItemType) <= 0))
                Complain(frame, $"the frame holds nothing for the goals, so it is left at once: put {string.Join(" or ", level.LevelGoals.Select(goal => goal.ItemType))} into it, or leave it out");
    }

    /// The level as if it ended at the frame's rim.
    LevelXml PartIn(FrameSchemeInfo frame)
    {
        var part = level.DeepClone();
        bool IsElsewhere(int x, int y) => !level.FrameScheme.Holds(frame, new(x, y));
        part.LevelFieldItems.RemoveAll(item => IsElsewhere(item.PosX, item.PosY));
        part.LevelFieldEffects.RemoveAll(effect => IsElsewhere(effect.PosX, effect.PosY));
        part.LevelEmitters.RemoveAll(emitter => IsElsewhere(emitter.PosX + emitter.GravX, emitter.PosY + emitter.GravY));
        part.GiftBoxes.RemoveAll(box => IsElsewhere(box.PosX, box.PosY));
        part.TrayItems.RemoveAll(tray => IsElsewhere(tray.PosX, tray.PosY));
        part.Fresco.RemoveAll(piece => IsElsewhere(piece.PosX, piece.PosY));
        return part;
    }

    void CheckPlace(LevelRecord record, VisualTags kind, int x, int y)
    {
        var isLarge = Kinds.Of(kind).IsLarge;
        for (var part = 0; part < (isLarge ? Footprint.Parts : 1); part++)
            if (Footprint.At(new Cell(x, y), part) is var cell && !places.Contains(cell))
            {
                Complain(record, isLarge ? $"{kind} at ({x}, {y}) covers four cells, and {cell} is no place" : $"{kind} stands outside the field, at {cell}");
                return;
            }
    }

    void CheckLayers(LevelRecord record, VisualTags kind, int layer)
    {
        if (layer < 0)
            Complain(record, $"the layers of {kind} count from 0");
        if (Kinds.Of(kind).MostLayers is > 0 and var shown && layer >= shown)
            Complain(record, $"{kind} has at most {shown} layers: Layer goes from 0 to {shown - 1}");
    }

    void CheckWall(WallInfoScheme scheme)
    {
        var wall = new WallComponent(scheme.IsVertical, new(scheme.PosIntX, scheme.PosIntY), new(scheme.EndIntX, scheme.EndIntY));
        var (a, b) = WallsHelper.GetNeighbors(wall);
        if (!places.Contains(a) && !places.Contains(b))
            Complain(scheme, $"the wall at {wall.StartPosition} stands outside the field");
        if (wall.EndPosition != wall.StartPosition + (wall.IsVertical ? Cell.Up : Cell.Right))
            Complain(scheme, $"a wall is one cell long: from {wall.StartPosition} to {wall.StartPosition + (wall.IsVertical ? Cell.Up : Cell.Right)}");
    }

    void Complain(LevelRecord record, string reason) => mistakes.Add(new(level.Source, record.Line, 0, reason));
}
