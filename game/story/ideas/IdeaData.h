#pragma once
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/core/BaseData.h"

class TableElement;

/// How an option moves on the page. All but shake stand still.
enum class EAniamtion { roll, shake, shakeV, rollShakeH, rollShakeV, move };
ENUM_NAMES(EAniamtion, roll, shake, shakeV, rollShakeH, rollShakeV, move)

/// The table "IdeaForm": what the heroine can choose from.
///
///   <Idea ID="1" beHold="true" reSet="">
///     <ideaSYS ideaKEY="Idea_Listen" script="playEffect(0,hit)"/>
///     <ideaSYS ideaKEY="Idea_Look" scriptID="401" isTimeLimit="8" autoSelect="true" optionAnimeType="shake">
///       <condition name="Idea_Listen"/>                   it shows once that one has been chosen
///       <ideaSYS ideaKEY="Idea_Closer" scriptID="402"/>   takes its place afterwards; three levels at the most
///     </ideaSYS>
///   </Idea>
class IdeaData : public BaseData {
 public:
  struct SIdeaSelectInfo;
  using Options = std::vector<SIdeaSelectInfo>;  // no two of one name

  struct SIdeaSelectInfo {
    std::string name;  // within its idea, and in the language tables
    float time = 0;    // seconds until it is struck out; 0: never
    std::string script;
    int scriptID = 0;         // instead of the text
    bool autoSelect = false;  // chosen instead of struck out
    int value = 0;
    std::vector<std::string> conditions;
    EAniamtion aniType = EAniamtion::move;
    Options itemSelelctList;
  };
  struct SIdeaInfo {
    int ID = 0;
    bool beHold = false;  // no choice ends it
    bool reset = false;   // once finished, it is as new
    Options SelelctList;
  };

  void ReadXML(const XmlFile& file, pugi::xml_node root) override;
  /// What the element's optionAnimeType says.
  static EAniamtion AnimationOf(const TableElement& element);

  OrderedMap<int, SIdeaInfo> m_IdeaData;
};
