#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/scene/Engine.h"

class CharacterBaseData;
struct SkeletonData;

/// Reads all that the game is given, and enters every place. What is wrong is logged as errors, with file and line or
/// id: what doesn't read, what names something that there isn't, and what would do nothing, or lock a fighter, without
/// a word. False when there is any.
bool CheckContent(Engine::Options folders);

// Its parts. They need a game that has read its tables; the folder is where the content is written.

/// Clips, what happens in them, the moves made of them, and fighters.
void CheckClips(const std::filesystem::path& content);
/// Behaviour trees, and the clips and variables that they name.
void CheckTrees();
/// What hits do.
void CheckCombat();
/// The rows, texts and pictures that monsters and belongings need.
void CheckRows();
/// Scripts, and the texts of both languages.
void CheckStory(const std::filesystem::path& content);
void CheckQuests(const std::filesystem::path& content);
/// Enters each place, for the game itself says what is wrong within one. What leads from one to another is checked from
/// their files.
void CheckPlaces(Engine& engine, const std::filesystem::path& content);

// For them.

/// "Actor/MC.xml:12: "
std::string PlaceOf(const XmlFile& file, pugi::xml_node at);
/// A table. None when its text is no XML: whoever reads it for the game says why.
std::shared_ptr<const XmlFile> XmlTable(const std::string& path, const std::string& text);
/// What one that is no XML has in it can't be told, so it may be this.
bool MayBeInABrokenTable(std::string_view id);

/// Calls check(cell) for each row of a table, given as its text. A cell is asked for by its column.
using Cell = std::function<std::string(const std::string& column)>;
void ForRows(std::string_view table, const std::function<void(const Cell& cell)>& check);
/// All of the table CharacterParam, by name.
using CharacterRecord = std::pair<std::string, const CharacterBaseData*>;
std::vector<CharacterRecord> CharacterRecords();
/// None when there is none, or when it doesn't load.
std::shared_ptr<SkeletonData> FigureOf(const std::string& character);
