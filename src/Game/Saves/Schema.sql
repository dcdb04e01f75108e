-- The tables of the save database. The build makes the empty save of it that every player starts with.
--
-- A table is named after its row class in Rows/, its columns after the properties, in the same order.
-- The first column is the key. "autoincrement" never gives an id twice: the server may still answer
-- to a command that was deleted long ago.
--
-- A table added here is also added to older saves; existing tables must stay as they are.

create table ActionsContainers (id integer primary key, status integer);
create table Bundles (episodeId integer primary key, key text, path text, size integer, downloadedSize integer, hash text);
create table ChestCollection (episodeId integer primary key, amount integer);
create table CollectionItem (id integer primary key, amount integer);
create table CollectionNewItems (id integer primary key, amount integer);
create table CollectionStatus (id integer primary key autoincrement, episodeId integer, collectionType text, rewardReceived integer);
create table CollectionUnviewedItem (id integer primary key, amount integer);
create table Command (id integer primary key autoincrement, command text);
create table CompletedTask (id integer primary key);
create table CutsceneOld (id integer primary key, status integer);
create table EntryPoint (id integer primary key autoincrement, uid text, levelId integer, state integer);
create table EventTypes (id integer primary key);
create table Events (id integer primary key, progress integer);
create table GameLevel (id integer primary key, x real, y real, z real, isCurrent integer, zoom real, npcId text);
create table GameState (id integer primary key, isInMatch3 integer);
create table IntegerValues (id integer primary key, value integer);
create table Item (id integer primary key, amount integer);
create table LockValues (id integer primary key autoincrement, name text, isLocked integer);
create table MetaObject (id integer primary key, libId integer, state integer);
create table NpcStates (id integer primary key, stateId text);
create table Puzzle (id integer primary key autoincrement, mapObjId integer, levelId integer, isActive integer);
create table PuzzlePart (id integer primary key autoincrement, puzzleId integer, iconState integer, partState integer, partSteps integer);
create table Quest (id integer primary key, status integer);
create table QuestDecorItem (id integer primary key autoincrement, mapobjId integer, levelId integer, libId integer, state integer, isDeleted integer);
create table QuestItem (id integer primary key autoincrement, mapobjId integer, levelId integer, libId integer, state integer, isDeleted integer);
create table Refilable (id integer primary key, amount integer, needSpend integer, refillTs integer);
create table SimpleItem (id integer primary key autoincrement, mapobjId integer, levelId integer, libId integer, state integer, isDeleted integer);
create table TimeBooster (id integer primary key, endTimeTs integer);
create table Tutorial (id integer primary key, state integer, assetName text);
create table Untold (id integer primary key, type integer, content text);
