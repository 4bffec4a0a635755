/*
 * Loads the parts of all levels, compares what they name with what there is, and enters them in
 * the running game. Run first has Read fill m_Places, m_Things and m_Points for all of them,
 * because a link or an exit may lead to a part that comes later. Then it checks each one that
 * loaded, from its objects and from its text, and enters it unless the engine is quitting. Last
 * come two script tables, whose exits start from no place in particular.
 */
#include <map>
#include <regex>
#include <set>

#include "engine/scene/Object.h"
#include "engine/scene/files/AssetFiles.h"
#include "engine/scene/files/Files.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/SkeletonData.h"
#include "game/devtools/check/ContentCheck.h"
#include "game/flow/GameStateMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/markers/InteractBaseObject.h"
#include "game/levels/markers/NewInteractFactory.h"
#include "game/levels/markers/TriggerRoot.h"
#include "game/monsters/MonsterObject.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"

namespace {

using PartOfLevel = std::pair<int, int>;

// A place is a pair of level and part. {0, 0} stands for none in particular, both as the start of
// an exit and as its target.
class PlaceCheck {
 public:
  PlaceCheck(Engine& engine, const std::filesystem::path& content) : m_Engine(engine), m_Content(content) {}

  void Run() {
    for (const auto& file : AssetFiles(m_Content / "ScenePart")) Read(file);
    for (const auto& [place, made] : m_Places) {
      if (!made) continue;
      CheckLinks(place, made->Root());
      CheckReader<SceneTrigger, TriggerRoot>(place, made->Root());
      CheckReader<ScenePoint, TriggerRoot>(place, made->Root());
      CheckReader<InteractBaseObject, NewInteractFactory>(place, made->Root());
      CheckReader<MonsterObject, MonsterFactory>(place, made->Root());
      // Exits are searched for in the file as it is written, not in the template made of it.
      CheckExits("place " + Name(place), m_Content / (PathOf(place) + ".xml"), place);
      if (!Engine::Quitting()) Enter(place);  // without her, or her pages, there is nobody to enter
    }
    for (const char* table : {"SceneScript", "MissionScript"})
      CheckExits(table, m_Content / fmt::format("Config/{}.xml", table), {});
  }

 private:
  static std::string Name(PartOfLevel place) { return LevelMgr::PartKey(place.first, place.second); }
  static std::string PathOf(PartOfLevel place) {
    return fmt::format("ScenePart/{}/Part_{}", place.first, place.second);
  }
  /// False for a place that doesn't load, of which nobody knows what is in it.
  bool IsRead(PartOfLevel place) const {
    // A place that isn't in the map counts as read: nothing is in it, so a link to it is reported.
    // Only one that is there as null, having failed to load, gives false.
    const auto found = m_Places.find(place);
    return found == m_Places.end() || found->second;
  }
  template <class T>
  static std::vector<T*> All(const Object& root) {
    return root.GetAllBelow<T>(Object::Inactive::Included);
  }

  void Read(const std::filesystem::path& file) {
    PartOfLevel place;
    // "ScenePart/3/Part_2.xml" is {3, 2}. Files with other names are passed over.
    if (!FromText(file.parent_path().filename().string(), place.first) ||
        std::sscanf(file.stem().c_str(), "Part_%d", &place.second) != 1)
      return;
    // Stored even when it is null: so IsRead can tell a broken place from one that doesn't exist,
    // and exits to it aren't called missing.
    const auto made = m_Places[place] = Assets::Load<Template>(PathOf(place));
    if (!made) return;  // it is logged why not
    for (const auto* thing : All<InteractBaseObject>(made->Root())) m_Things[place].insert(thing->m_Data.ID);
    for (const auto* point : All<ScenePoint>(made->Root())) m_Points[place].insert(point->ID);
    // Both clips may be left empty. A monster whose figure can't be found is passed over here.
    for (const auto* monster : All<MonsterObject>(made->Root()))
      for (const std::string& clip : {monster->IntoFightName, monster->IdleName})
        if (const auto figure = FigureOf(monster->Type); figure && !clip.empty() && !figure->FindClip(clip))
          Log::Error("{}.xml: {} has no clip {}", PathOf(place), monster->Type, clip);
  }

  void Enter(PartOfLevel place) {
    LevelMgr::Instance().Load(place.first, place.second, 0, UIPage::BeginPage);
    Frames(2);
    // Up to 100 frames of 0.1 each, after two that run before the state is first asked. The 15
    // that follow give the place time to log what goes wrong once it runs.
    for (int frame = 0; frame < 100 && !Runs(); ++frame) Frames(1);
    Frames(15);
    // The running state alone doesn't tell which part is there, so its object is looked for as
    // well.
    if (!Runs() || !Object::Find(fmt::format("Scene/Part_{}", place.second)))
      Log::Error("place {}: it can't be entered", Name(place));
    // The key for {3, 2} is "3_2".
    NeedRow(fmt::format("{}_{}", place.first, place.second));
  }
  /// Another one would take its place.
  static void NeedRow(const std::string& key) {
    if (BaseDataMananger::Instance().GetSaveUI(key).tag != key)
      Log::Error("Config/SaveUIInfo.csv: there is no row {}", key);
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) m_Engine.Frame(0.1f);
  }
  static bool Runs() {
    const auto* state = GameStateMgr::Instance().CurState();
    return state && state->StateID() == EGameState_Run;
  }

  /// What a place marks is read by the object above, which is found by its name. All of them miss it at once.
  template <class Marker, class Reader>
  static void CheckReader(PartOfLevel place, const Object& root) {
    const std::string reader(TypeName<Reader>());
    for (const auto* marker : All<Marker>(root)) {
      // The object above must be a child of the root and bear the name of the reader, or
      // NPCFactory. A marker one level deeper is reported, even below an object of the right name.
      const Object* above = marker->Self().Parent();
      const bool isFound =
          above && above->Parent() == &root && (above->Name() == reader || above->Name() == "NPCFactory");
      // The order matters: isFound is false when there is no object above, and then it isn't asked
      // for its reader.
      if (!isFound || !above->TryGet<Reader>())
        return Log::Error("place {}: nothing comes of {}, for it lies in no {} with a <{}/>", Name(place),
                          marker->Self().Name(), reader, reader);
    }
  }

  void CheckLinks(PartOfLevel place, const Object& root) {
    // A link of level 0 is skipped. For a place that isn't there, the lookup makes an empty set,
    // so no id is found in it.
    for (const auto* related : All<RelatedObject>(root))
      for (const auto* links : {&related->m_Data.RelatedID, &related->m_Data.ControlID})
        for (const auto& [level, part, id] : *links)
          if (level != 0 && IsRead({level, part}) && !m_Things[{level, part}].contains(id))
            Log::Error("place {}: {} names {}, which is no thing of {}", Name(place), related->Self().Name(), id,
                       Name({level, part}));
  }

  void CheckExits(const std::string& who, const std::filesystem::path& file, PartOfLevel from) {
    // Groups 1 to 3 are point, level and part of the first two calls, 4 and 5 are level and part
    // of initScene. The last form has none.
    static const std::regex exit(
        R"((?:sendMCtoTarget|leaveFor)\((-?\d+),\w+,(\d+),(\d+)|initScene\((\d+),(\d+)|initScene\(\))");
    const std::string text = Files::Read(file).value_or("");
    for (std::sregex_iterator found(text.begin(), text.end(), exit), end; found != end; ++found) {
      // A group that took no part gives 0, so the sums below pick whichever pair was written:
      // "leaveFor(7,x,3,2)" gives point 7 and {3, 2}, "initScene(3,2)" gives point 0 and the same
      // place.
      const auto number = [&](size_t i) { return (*found)[i].matched ? std::stoi((*found)[i]) : 0; };
      const int point = number(1);
      PartOfLevel to{number(2) + number(4), number(3) + number(5)};
      if (to == PartOfLevel() && from == PartOfLevel()) continue;  // it depends on where the script is run
      // No target means the same part when a point was given, and the next one otherwise. From {3,
      // 2}, "leaveFor(7,x,0,0)" stays in {3, 2} and "initScene()" leads to {3, 3}.
      if (to == PartOfLevel()) to = {from.first, from.second + !(*found)[1].matched};
      // The point is looked up only if it is above 0, in another place, and that place has loaded.
      if (!m_Places.contains(to))
        Log::Error("{}: an exit leads to {}, which there isn't", who, Name(to));
      else if (point > 0 && to != from && IsRead(to) && !m_Points[to].contains(point))
        Log::Error("{}: an exit leads to {} of {}, which is no point", who, point, Name(to));
      // Going from level 3 to 4 needs the row "3->4". The script tables have no level to come
      // from, so they need none.
      if (to.first != from.first && from.first > 0) NeedRow(fmt::format("{}->{}", from.first, to.first));
    }
  }

  Engine& m_Engine;
  const std::filesystem::path m_Content;
  std::map<PartOfLevel, std::shared_ptr<Template>> m_Places;
  std::map<PartOfLevel, std::set<int>> m_Things, m_Points;
};

}

void CheckPlaces(Engine& engine, const std::filesystem::path& content) { PlaceCheck(engine, content).Run(); }
