/*
 * Reads the part files under a content folder, checks them against one another and lets the game
 * enter each place that loaded. Run gathers first and judges afterwards: Read fills the maps of
 * places, things and points, and only then can CheckLinks and CheckExits tell whether what one
 * place names is there in another. What the game finds while Enter runs lands in the error list of
 * the TestGame, from which Run picks the lines about places.
 */
#include <gmock/gmock.h>

#include <map>
#include <regex>
#include <set>

#include "ContentFolders.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/markers/InteractBaseObject.h"
#include "game/levels/markers/TriggerRoot.h"
#include "tests/support/TestGame.h"

// Each place is entered, for the game itself says what is wrong within one. What leads from one to another is checked
// from their files.

namespace {

using Place = std::pair<int, int>;  // level and part

class PlaceCheck {
 public:
  PlaceCheck(TestGame& game, const std::filesystem::path& content) : m_Game(game), m_Content(content) {}

  /// Everything that is wrong, a line each.
  std::vector<std::string> Run() {
    // The whole folder is read before the first check, because 94-1 may name a thing of 94-2,
    // which comes later.
    for (const auto& level : std::filesystem::directory_iterator(m_Content / "ScenePart"))
      for (const auto& file : std::filesystem::directory_iterator(level)) Read(file.path());
    for (const auto& [place, made] : m_Places) {
      CheckLinks(place, made->Root());
      CheckExits("place " + Name(place), m_Content / (PathOf(place) + ".xml"), place);
      Enter(place);
    }
    // These tables belong to no place, so the empty pair stands for the start.
    for (const char* table : {"SceneScript", "MissionScript"})
      CheckExits(table, m_Content / fmt::format("Config/{}.xml", table), {});
    for (const std::string& line : m_Game.m_Errors)
      if (line.starts_with("place ")) m_Faults.push_back(line);
    // The list is moved out of the member, so a PlaceCheck is good for one Run.
    return std::move(m_Faults);
  }

 private:
  static std::string Name(Place place) { return LevelMgr::PartKey(place.first, place.second); }
  static std::string PathOf(Place place) { return fmt::format("ScenePart/{}/Part_{}", place.first, place.second); }
  template <class T>
  static std::vector<T*> All(const Object& root) {
    return root.GetAllBelow<T>(Object::Inactive::Included);
  }

  void Read(const std::filesystem::path& file) {
    Place place;
    // The level is the folder's name and the part is the number in the file's name:
    // ScenePart/94/Part_2.xml becomes {94, 2}. Files that don't fit are skipped without a fault.
    if (file.extension() != ".xml" || !FromText(file.parent_path().filename().string(), place.first) ||
        std::sscanf(file.stem().c_str(), "Part_%d", &place.second) != 1)
      return;
    const auto made = Assets::Load<Template>(PathOf(place));
    if (!made) return m_Faults.push_back(PathOf(place) + " doesn't load");
    m_Places[place] = made;
    for (const auto* thing : All<InteractBaseObject>(made->Root())) m_Things[place].insert(thing->m_Data.ID);
    for (const auto* point : All<ScenePoint>(made->Root())) m_Points[place].insert(point->ID);
  }

  void Enter(Place place) {
    LevelMgr::Instance().Load(place.first, place.second, 0, UIPage::BeginPage);
    m_Game.Frames(2);
    // Asks up to 100 times whether the game runs and stops at the first yes. After 15 more frames
    // it is asked again, so a place that stops running in the meantime is a fault too.
    for (int frame = 0; frame < 100 && !m_Game.RunTo(EGameState_Run, 0); ++frame) m_Game.Frames(1, 0.1f);
    m_Game.Frames(15, 0.1f);
    if (!m_Game.RunTo(EGameState_Run, 0) || !Object::Find(fmt::format("Scene/Part_{}", place.second)))
      m_Faults.push_back("place " + Name(place) + ": it can't be entered");
  }

  // Ids with level 0 aren't looked up here. For a place that wasn't read, operator[] makes an
  // empty set, so any id in it counts as missing.
  void CheckLinks(Place place, const Object& root) {
    for (const auto* related : All<RelatedObject>(root))
      for (const auto* links : {&related->m_Data.RelatedID, &related->m_Data.ControlID})
        for (const auto& [level, part, id] : *links)
          if (level != 0 && !m_Things[{level, part}].contains(id))
            m_Faults.push_back(fmt::format("place {}: {} names {}, which is no thing of {}", Name(place),
                                           related->Self().Name(), id, Name({level, part})));
  }

  void CheckExits(const std::string& who, const std::filesystem::path& file, Place from) {
    // Groups 1 to 3 are the point, level and part of sendMCtoTarget, 4 and 5 the level and part of
    // initScene. A bare initScene() fills none.
    static const std::regex exit(R"(sendMCtoTarget\((-?\d+),\w+,(\d+),(\d+)|initScene\((\d+),(\d+)|initScene\(\))");
    const std::string text = std::filesystem::exists(file) ? AssetFile{"", file}.Text() : "";
    for (std::sregex_iterator found(text.begin(), text.end(), exit), end; found != end; ++found) {
      const auto number = [&](size_t i) { return (*found)[i].matched ? std::stoi((*found)[i]) : 0; };
      const int point = number(1);
      // Only one alternative matches and the groups of the others count as 0, so each sum is just
      // the number that was found.
      Place to{number(2) + number(4), number(3) + number(5)};
      if (to == Place() && from == Place()) continue;  // it depends on where the script is run
      // Without a target the exit stays in its level: sendMCtoTarget keeps the part, while
      // initScene() goes on to the next, from 94-1 to 94-2.
      if (to == Place()) to = {from.first, from.second + !(*found)[1].matched};
      if (!m_Places.contains(to))
        m_Faults.push_back(fmt::format("{}: an exit leads to {}, which there isn't", who, Name(to)));
      else if (point > 0 && to != from && !m_Points[to].contains(point))
        m_Faults.push_back(fmt::format("{}: an exit leads to {} of {}, which is no point", who, point, Name(to)));
    }
  }

  TestGame& m_Game;
  const std::filesystem::path m_Content;
  std::map<Place, std::shared_ptr<Template>> m_Places;
  std::map<Place, std::set<int>> m_Things, m_Points;
  std::vector<std::string> m_Faults;
};

}

TEST(ContentOfPlaces, EachStandsWholeAndItsExitsLeadSomewhere) {
  TestGame game(EGameState_LogIn);
  EXPECT_THAT(PlaceCheck(game, ContentSources).Run(), testing::IsEmpty());
}

TEST(ContentOfPlaces, WhatLeadsNowhereIsNamed) {
  TestGame game(EGameState_LogIn);
  game.Write("Scenes/94.xml", R"(<scene><object name="Scene"/><object name="NewCamera" template="Camera"/></scene>)");
  game.Write("ScenePart/94/Part_2.xml", R"(<object name="Part_2"/>)");
  game.Write("ScenePart/94/Part_1.xml", R"x(<object name="Part_1">
    <object name="NewInteractFactory"><NewInteractFactory/>
      <object name="Lamp" template="Things/BoatLamp">
        <RotateInteractObject ID="201"/><RelatedObject ControlID="202,94-2:290"/>
      </object>
    </object>
    <object name="TriggerRoot"><TriggerRoot/>
      <object name="Exit" template="Things/ExitRight">
        <SceneTrigger ID="301" StayMsg="sendMCtoTarget(400,true,94,2,false)" EnterMsg="initScene(94,3,true)"/>
      </object>
    </object>
  </object>)x");
  // The lines about 201, BornPoint and Edge come from the game's error list, the other three from
  // CheckLinks and CheckExits. Contains leaves room for whatever else the game reports.
  const auto faults = PlaceCheck(game, game.Folder() / "content").Run();
  for (const char* fault : {"94-1: 201: it names 202", "94-1: Lamp names 290", "leads to 400 of 94-2", "leads to 94-3",
                            "94-2: BornPoint", "94-2: SceneRoot/Collider/Edge"})
    EXPECT_THAT(faults, testing::Contains(testing::HasSubstr(fault)));
}
