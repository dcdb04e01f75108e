namespace Cloudlift.Game.Match3;

// An emitter is an entity with a cell. Its drop table is further entities with the same id: ItemSource and a weight.

public record struct FieldEmitterComponent(int Id);
public record struct WeightComponent(int Value);
/// The row belongs to a kind with a drop limit: the number of that limit.
public record struct SpecialDropRulesComponent(int Value);
public struct EmittersInited;

/// Replace the drop tables (flowers come or go).
public struct NeedDropChangeComponent;

/// How many of a kind may drop. FieldId is the frame it belongs to, from 1.
public record struct DropLimitComponent(int Index, int MaxOnField, int Total, int FieldId, int PerUpdateLimit, int RemainToSpawn);

// A drop of this kind is wanted.

public struct CookieSpawnMark;
public struct DonutSpawnMark;

/// Where vases leave the board.
public struct DonutTargetComponent;
