/*
 * Compares the hand-written tables with the skeletons, templates, sounds and script commands they
 * name, and logs an error where something doesn't fit. Run() fixes the order: templates and
 * bullets are read first, then the events of the clips, and the fighters and attack forms are
 * checked against what those steps have stored. The stores are shared by the steps and mostly
 * asked with [], which turns a missing entry into an empty one. The content isn't changed, and a
 * fault that is logged doesn't stop the run.
 */
#include <map>
#include <set>

#include "engine/audio/AudioClip.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Object.h"
#include "engine/scene/files/AssetFiles.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/ObjStateTags.h"
#include "game/actors/animation/SpineAniData.h"
#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/core/CSVReader.h"
#include "game/devtools/check/ContentCheck.h"
#include "game/script/ScriptMgr.h"

// What is written by hand and only shows when somebody plays it: clips, what happens in them, and the moves made of
// them. Everything that would lock a fighter or silently do nothing is named with its place.

namespace {

using AttackForms = PlayerAttackFormsData;

/// The clips that states ask for by name. The heroine's first, then those of every monster.
constexpr std::string_view HeroineClips =
    "idle walk run idle2run stop turn sit jumpre jumping jumploop jumpre2 jumping2 jumped hurt_1 hurt_2 retreat_1 "
    "beBlock_1 flyFall_1 fluFalling_1 hitGroundF_1 hitGroundF_2 hitGroundH_1 hitGroundHurt_1 standUp standUp_Weak "
    "stun stuned dead_1 mcBlock_1 mcBlockHit mcBlockPer_1 healUp ladderUp_1 ladderUp_2 ladderDown_1 ladderDown_2 "
    "ladderIdle2 ladderOC_1 W1_climb W1_climbIdle W1_grab W1_grabIdle W1_grabAttack W1_grabThrough pushIdle push "
    "pull chaizhuzi_1 chaizhuzi_2 attraction W1_roll_1 W1_roll_2 W1_roll_3 W1_roll_4 W1_rollAir W2_roll_1 W2_roll_2 "
    "W2_roll_3 W2_roll_4 W2_rollAir W3_roll_1 W3_roll_2 W3_roll_3 W3_roll_4 W3_rollAir";
// The pieces are joined before Split() cuts the list at its blanks, so a line that goes on needs a
// blank at its end.
constexpr std::string_view MonsterClips =
    "W1_idle_1 W1_walk W1_run W1_backAway W1_turn W1_inBattle_1 W1_sneer_1 W1_sneer_2 W1_attack_1_1 W1_hurt_1 "
    "W1_retreat_1 W1_flyFall_1 W1_fluFalling_1 W1_hitGroundF_1 W1_hitGroundF_2 W1_hitGroundH_1 W1_hitGroundHurt_1 "
    "W1_standUp W1_beBlock_1 W1_stun W1_stuned W1_dead_1 W1_jump_1 W1_jump_2 W1_jump_3 "
    "W1_beGrab W1_beGrabIdle W1_beGrabHurt W1_beGrabThrough_1 W1_beGrabThrough_2 W1_beGrabThrough_3 "
    "attraction";

constexpr std::string_view SharedRigs[] = {"PaperFigure", "Villager"};

/// In this order they must open, or the later ones hide the earlier ones.
constexpr std::string_view AttackWindows[] = {"atkCheck",  "interrupt", "changeWeaponMoment",
                                              "atkChange", "gap",       "lastGap"};
// These only have to be known. Their order is free, apart from the pairs of open and close that
// CheckClip() compares.
constexpr std::string_view OtherWindows[] = {"rollChange",        "blockChange",   "atkLastGap",
                                             "animationEvent1",   "openRebound",   "closeRebound",
                                             "openCounterattack", "chargeSuccess", "closeCounterattack",
                                             "idle2runEvent",     "drinkMedicine", "turn",
                                             "openBePush",        "closeBePush",   "lunge",
                                             "turnToEvaded",      "passBy"};
/// The event that opens each window between two attack forms.
constexpr std::pair<AttackForms::Connect, std::string_view> WindowEvents[] = {
    {AttackForms::Connect::Int, "interrupt"},
    {AttackForms::Connect::Cwp, "changeWeaponMoment"},
    {AttackForms::Connect::Atk, "atkChange"},
    {AttackForms::Connect::Gap, "gap"},
    {AttackForms::Connect::LastGap, "lastGap"}};
constexpr int LatestLift = 4;  // frames: a jump that is still on the ground after 0.1 s is over

class ClipCheck {
 public:
  void Run(const std::filesystem::path& content) {
    ReadTemplates(content);
    ReadBullets();
    // Each table has its own guard, so one that throws doesn't keep the others from being checked.
    for (const auto& table : Assets::Texts("Config/ActorData")) Guard(table->name, [&] { CheckEvents(*table); });
    Guard("CharacterParam", [this] { CheckCharacters(); });
    // CheckForms() and CheckWords() use the heroine's skeleton without asking again. A name that
    // isn't in the map yields null here.
    if (m_Figures["MC"]) Guard("AttackForms", [this] { CheckForms(); });
    Guard("AnimationAudio and SkillUIForm", [this] { CheckTablesOfClips(); });
  }

 private:
  template <class List, class T>
  static bool Has(const List& list, const T& value) {
    return std::find(std::begin(list), std::end(list), value) != std::end(list);
  }
  // Logs and carries on. Where the rest of a check needs the thing that is missing, the caller
  // writes return Fault(...) to leave.
  template <class... T>
  void Fault(fmt::format_string<T...> text, T&&... values) {
    Log::Error(text, std::forward<T>(values)...);
  }
  // A table that isn't there counts as empty text. For a language this means that the skill names
  // are reported as missing one by one.
  static std::string Text(const std::string& table) {
    const auto text = Assets::Load<TextAsset>("Config/" + table);
    return text ? text->text : "";
  }

  // --- what there is
  static bool HasSound(const std::string& name) { return bool(Assets::Load<AudioClip>("Auidio/SE/" + name)); }
  void ReadTemplates(const std::filesystem::path& content) {
    for (const auto& entry : AssetFiles(content)) {
      const auto file = std::filesystem::relative(entry, content);
      // The first part of the path decides: Config/ActorData/MC.xml begins with Config and is no
      // template.
      if (file.extension() != ".xml" ||
          Has(Split("Config BehaviorTree Layers.xml Pictures.xml", ' '), file.begin()->string()))
        continue;
      const std::string path = std::filesystem::path(file).replace_extension().string();
      // Stored even when null, so a template that failed to load looks the same to later checks as
      // one that doesn't exist.
      const auto made = m_Templates[path] = Assets::Load<Template>(path);
      if (!made) continue;  // it is logged why not
      for (const Object* root : made->Roots())
        for (const Skeleton* skeleton : root->GetAllBelow<Skeleton>(Object::Inactive::Included))
          m_Figures[skeleton->Self().Name()] = skeleton->Data();
    }
  }
  void ReadBullets() {
    if (const auto file = XmlTable("BulletTemplate", Text("BulletTemplate")))
      for (const auto bullet : file->Root().children("bullet")) m_Bullets.insert(bullet.attribute("id").value());
  }

  // --- clips and what happens in them
  void CheckEvents(const TextAsset& table) {
    // The entry is made before the table is parsed. One that can't be read is therefore known to
    // CheckCharacters() but empty, and the checks that find the heroine's empty leave out the
    // faults that would only follow from that.
    auto& events = m_Events[table.name];
    const auto file = XmlTable(table.name, table.text);
    if (!file) return;
    std::set<std::string> named;
    for (const auto node : file->Root().children("AniEventData")) {
      AniEventData clip;
      FieldReader(*file, node, FieldReader::Names::Strict).Read(clip);
      // Repeats are caught here, because the emplace below keeps the first of two equal names and
      // would drop the second without a word.
      if (!named.insert(clip.Name).second) Fault("{}.xml: {} stands there twice", table.name, clip.Name);
    }
    // a rig that figures share is carried by nobody
    auto& figure = m_Figures[table.name];
    // figure is a reference into the map, so a shared rig loaded here is also there when
    // CheckLine() asks for its slots.
    if (!figure && Has(SharedRigs, table.name)) figure = Assets::Load<SkeletonData>("Skeletons/" + table.name);
    if (!figure) return Fault("{}.xml: no object of this name has a skeleton", table.name);

    SpineAniData data;
    data.SetBaseData(table.text);
    for (const auto& clip : data.Clips()) {
      if (!figure->FindClip(clip.Name)) Fault("{}.xml: there is no clip {}", table.name, clip.Name);
      events.emplace(clip.Name, clip);
    }
    // This goes by the skeleton and not by the table, so a clip that the table leaves out is
    // checked too, with no events: unless it loops, it is named for lacking an AnimEnd.
    for (const auto& clip : figure->clips) CheckClip(table.name, clip, events[clip.name]);
  }

  void CheckClip(const std::string& who, const SkeletonData::Clip& clip, const AniEventData& events) {
    const std::string place = who + ".xml: " + clip.name;
    bool ends = false;
    std::map<std::string, int, std::less<>> opened;
    for (const auto& event : events.EventList) {
      const std::string& text = event.EventString;
      ends |= event.DataName == "AnimEnd";
      // The length is compared in frames, and the last one still counts: in a clip of 30, an event
      // at 30 passes and one at 31 doesn't.
      if (float(event.FramesCount) > clip.length)
        Fault("{}: nothing happens after its end: {}", place, text.empty() ? event.DataName : text);
      if (text.find(' ') != text.npos) Fault("{}: a blank makes it something else: {}", place, text);
      if (text.find("sendMsg") != text.npos) {
        const auto quote = text.find("'");
        // sendMsg('gap') has its quotes at 8 and 12, which gives 3 letters from 9. Without quotes
        // the sums wrap around to the whole text, which is then reported as an unknown window.
        const std::string window = text.substr(quote + 1, text.rfind("'") - quote - 1);
        if (!Has(AttackWindows, window) && !Has(OtherWindows, window)) Fault("{}: unknown window {}", place, window);
        opened.emplace(window, event.FramesCount);
      } else if (!text.empty()) {
        CheckLine(who, place, text, event.FramesCount);
      }
    }
    if (!clip.loop && !ends) Fault("{}: a clip that ends needs an AnimEnd", place);
    if (clip.loop && ends) Fault("{}: a loop has no end", place);

    // Windows that the clip lacks are passed over, and two may open in the same frame. With
    // atkCheck at 6, interrupt at 10 and gap at 8, gap is the one named.
    int before = 0;
    for (const auto window : AttackWindows) {
      const auto open = opened.find(window);
      if (open == opened.end()) continue;
      if (open->second < before) Fault("{}: {} opens too early", place, window);
      before = open->second;
    }
    for (const auto* what : {"Rebound", "Counterattack"}) {
      const auto open = opened.find("open" + std::string(what)), close = opened.find("close" + std::string(what));
      // A clip has neither or both, with the close at least one frame later. The first half also
      // makes sure that close can be read in the second.
      if ((open == opened.end()) != (close == opened.end()) || (open != opened.end() && open->second >= close->second))
        Fault("{}: {} must open and then close", place, what);
    }
  }

  void CheckLine(const std::string& who, const std::string& place, const std::string& line, int frame) {
    const size_t begin = line.find('(');
    if (begin == line.npos || line.back() != ')') return Fault("{}: not a line of a script: {}", place, line);
    const std::string_view name(line.data(), begin);
    // For atk_S(a,b), 10 characters with the bracket at 5, this takes 3 from 6: a,b. A word that
    // isn't there reads as empty, so the checks below needn't count the arguments.
    const auto words = Split(std::string_view(line).substr(begin + 1, line.size() - begin - 2), ',');
    auto word = [&](size_t i) { return i < words.size() ? std::string(words[i]) : ""; };

    if (name == "levelTitleFadeOut") return;  // the cameras hear it themselves
    if (!Has(m_Commands, name)) Fault("{}: there is no command {}", place, name);
    // The number says which argument holds the bullet's id, counted from 0: the sixth of
    // atkBulletBox, the second of atk_S.
    static const std::map<std::string_view, size_t> bullets = {
        {"atkBulletBox", 5}, {"atkBulletFlyBox", 8}, {"atkBulletFlyBoxToPos", 8},
        {"atk_frame", 1},    {"atk_S", 1},           {"atk_E", 1}};
    if (const auto found = bullets.find(name);
        found != bullets.end() && !m_Bullets.contains(word(found->second)) && !MayBeInABrokenTable(word(found->second)))
      Fault("{}: there is no bullet {}", place, word(found->second));
    // For these two commands the box may be left empty, and then no slot is looked for.
    const std::string box = name == "atk_frame" ? word(2) : name == "atk_S" ? word(3) : "";
    if (!box.empty() && !m_Figures[who]->FindSlot("BoundingBox_" + box)) Fault("{}: no BoundingBox_{}", place, box);
    // The prefix takes in atkBulletFlyBoxToPos too. The tenth argument may be left out.
    if (name.starts_with("atkBulletFlyBox") && !word(9).empty() && !m_Templates[word(9)])
      Fault("{}: no {}", place, word(9));
    for (size_t i = 0; name == "playAudio" && i < words.size(); ++i)
      if (!HasSound(word(i))) Fault("{}: there is no sound {}", place, word(i));
    if (name.starts_with("playParticleEffect") && !m_Templates[word(0)]) Fault("{}: no {}", place, word(0));
    if (name.starts_with("playSpineEffect")) {
      // The skeleton has to sit on the root itself; one further down isn't found.
      const auto* effect = m_Templates[word(1)] ? m_Templates[word(1)]->Root().TryGet<Skeleton>() : nullptr;
      if (!effect || !effect->Data()->FindClip(word(2))) Fault("{}: no {} with a clip {}", place, word(1), word(2));
    }
    if (name == "jumpByCurve" && !m_Templates["Curves/" + word(1)]) Fault("{}: no curve {}", place, word(1));
    if (place.find("jumpre") != place.npos && Has(Split("parabolic jumpByCurve", ' '), name)) {
      // place is the text built in CheckClip(), such as "MC.xml: jumpre2". CheckCharacters() looks
      // up the same spelling, so the two have to change together.
      if (frame <= LatestLift) m_Lifts.insert(place);
    }
  }

  // --- fighters
  void CheckCharacters() {
    const auto file = XmlTable("CharacterParam", Text("CharacterParam"));
    if (!file) return;
    for (const auto character : file->Root().children("character")) {
      const std::string who = character.attribute("name").value();
      std::map<std::string, std::string> paths;
      for (const auto info : character.children("info"))
        paths[info.attribute("type").value()] = info.attribute("path").value();
      const auto made = m_Templates["Actor/" + paths["AssetPath"]];
      if (!made) {
        Fault("CharacterParam: {} has no template", who);
        continue;
      }
      const Object& root = made->Root();
      const auto* box = root.TryGet<BoxCollider>();
      if (!root.TryGet<Body>() || !root.TryGet<ObjStateTags>() || !box || box->Offset().x != 0)
        Fault("Actor/{}: a fighter has a body, tags and a box above its feet", who);
      const auto* skeleton = root.TryGetBelow<Skeleton>(Object::Inactive::Included);
      // The object's name is what links a fighter to its table. Without a skeleton it is empty,
      // and then the table is reported as missing.
      const std::string figure = skeleton ? skeleton->Self().Name() : "";
      if (skeleton && !skeleton->Data()->FindSlot("chest")) Fault("{}: hits are shown at the slot chest", figure);
      // Asked with contains(), because [] would make the very entry that is looked for.
      if (!m_Events.contains(figure)) Fault("Actor/{}: there is no Config/ActorData/{}.xml", who, figure);
      for (const auto clip : Split(who == "MC" ? HeroineClips : MonsterClips, ' '))
        if (skeleton && !skeleton->Data()->FindClip(clip)) Fault("{}: the clip {} is missing", figure, clip);
    }
    for (const char* jump : {"MC.xml: jumpre", "MC.xml: jumpre2"})
      if (!m_Events["MC"].empty() && !m_Lifts.contains(jump))
        Fault("{}: nothing lifts her within {} frames", jump, LatestLift);
  }

  // --- moves
  struct Form {
    // These are text throughout, so that a misspelt word arrives as it was written and
    // CheckWords() can name it.
    std::string id, weapon, info, gap, aniName, loop, trigger, success, defeat, end, touchGround, State, points;
    void Fields(auto& f) {
      f("id", id), f("weapon", weapon), f("info", info), f("gap", gap), f("aniName", aniName), f("loop", loop);
      f("trigger", trigger), f("success", success), f("defeat", defeat), f("end", end), f("touchGround", touchGround);
      f("State", State), f("points", points);
    }
  };

  void CheckForms() {
    CSVReader csv(Text("AttackForms"));
    csv.SetKeyRow(1);
    std::map<std::string, Form> byId;
    std::set<std::string> openers;  // by keys and posture
    for (int row = 2; row < csv.MaxRow(); ++row) {
      const Form form = csv.GetRecord<Form>(row);
      if (!byId.emplace(form.id, form).second) Fault("AttackForms: two rows have the id {}", form.id);
      // Openers are gathered in a loop of their own, as a form may need one that stands further
      // down. Info J with the State stand gives "J stand".
      if (form.gap == "None") openers.insert(form.info + " " + form.State);
    }
    for (const auto& [id, form] : byId) {
      const std::string place = "AttackForms: " + id;
      const bool byKey = form.trigger != "other" && form.trigger != "auto";
      // This is what follows the semicolon. Without one, find() gives npos, adding 1 wraps it to
      // 0, and the whole info is taken.
      const std::string keys = form.info.substr(form.info.find(';') + 1);
      CheckWords(place, form);

      for (const auto& next : {form.success, form.defeat, form.end, form.touchGround}) {
        if (next == "0") continue;
        if (!byId.contains(next))
          Fault("{}: there is no form {}", place, next);
        else if (byId[next].gap != "Atk")
          Fault("{}: {} follows by itself, so its window is Atk", place, next);
      }
      // Landing is enough by itself; otherwise both success and defeat must lead on, and one of
      // them alone is a fault.
      if (form.loop == "true" && form.touchGround == "0" && (form.success == "0" || form.defeat == "0"))
        Fault("{}: nothing ends this loop", place);

      if (byKey && form.gap == "None") {
        if (form.State == "stand" && !openers.contains(form.info + " run"))
          Fault("{}: a first move needs a row for run too", place);
        // The last key is taken for the bare one: WJ in stand needs an opener "J stand".
        if (!openers.contains(keys.substr(keys.size() - 1) + " " + form.State))
          Fault("{}: with a direction it works only where the bare key does", place);
      }
      // info equals keys only when there is no prefix. Such a later move needs an opener with the
      // same keys and posture.
      if (byKey && form.gap != "None" && form.info == keys && !openers.contains(keys + " " + form.State))
        Fault("{}: without a prefix it needs a twin with the window None", place);
    }
  }

  /// Words that mean nothing are read as the first of their kind.
  void CheckWords(const std::string& place, const Form& form) {
    // value brings in the type to read the word as: with Connect() the word is looked up among the
    // values of Connect.
    const auto known = [&]<class E>(std::string_view word, E value) {
      if (!FromText(word, value)) Fault("{}: {} is no such word", place, word);
      return value;
    };
    known(form.weapon, WeaponType());
    known(form.gap, AttackForms::Connect());
    known(form.trigger, AttackForms::Trigger());
    known(form.State, AttackForms::State());

    const auto* clip = m_Figures["MC"]->FindClip(form.aniName);
    if (!clip) return Fault("{}: there is no clip {}", place, form.aniName);
    if (clip->loop != (form.loop == "true")) Fault("{}: it loops or ends like its clip", place);
    if (m_Events["MC"].empty()) return;
    const auto& events = m_Events["MC"][form.aniName].EventList;
    // This looks anywhere in the event's text, and case counts, so gap isn't found in lastGap.
    const auto opens = [&](std::string_view window) {
      return std::any_of(events.begin(), events.end(),
                         [&](const auto& event) { return event.EventString.find(window) != std::string::npos; });
    };
    // Atk|Gap asks for both atkChange and gap in the clip. A loop, or a form whose end leads on,
    // needn't open them.
    for (const auto point : Split(form.points, '|')) {
      const auto window = known(point, AttackForms::Connect());
      const auto event = std::find_if(std::begin(WindowEvents), std::end(WindowEvents),
                                      [&](const auto& entry) { return entry.first == window; });
      if (event == std::end(WindowEvents))
        Fault("{}: what follows waits for a window that never opens", place);
      else if (!clip->loop && form.end == "0" && !opens(event->second))
        Fault("{}: its clip never opens {}", place, point);
    }
  }

  // --- sounds and pages
  void CheckTablesOfClips() {
    const auto clip = [this](const char* table, const std::string& who, const std::string& name) {
      if (!m_Figures[who]) return Fault("{}: there is no figure {}", table, who);
      if (!m_Figures[who]->FindClip(name)) Fault("{}: {} has no clip {}", table, who, name);
    };
    ForRows(Text("AnimationAudio"), [&](const Cell& cell) {
      clip("AnimationAudio", cell("actorName"), cell("name"));
      for (const char* column : {"audio1", "audio2", "audio3", "audio4"})
        if (const auto& sound = cell(column); !sound.empty() && !HasSound(sound))
          Fault("AnimationAudio: there is no sound {}", sound);
    });
    ForRows(Text("SkillUIForm"), [&](const Cell& cell) {
      clip("SkillUIForm", "MC", cell("Animation"));
      // The name has to be the whole first cell of a line: with the line break before it and the
      // comma behind it, Roll isn't found in a line that begins with RollAir.
      for (const char* language : {"Language_US", "Language_CN"})
        if (Text(language).find("\n" + cell("Name") + ",") == std::string::npos)
          Fault("{}: {} is missing", language, cell("Name"));
    });
  }

  const std::vector<std::string> m_Commands = ScriptMgr::GetAllScriptName();
  std::map<std::string, std::shared_ptr<Template>> m_Templates;
  std::map<std::string, std::shared_ptr<SkeletonData>> m_Figures;  // by the name of the object that carries them
  std::map<std::string, std::map<std::string, AniEventData>> m_Events;
  std::set<std::string> m_Bullets, m_Lifts;
};

}

// The object lasts for this one call, so another call starts with empty stores. What was found is
// told only in the log.
void CheckClips(const std::filesystem::path& content) { ClipCheck().Run(content); }
