/*
 * Hands the names of the quest, small talk and idea commands to ScriptMgr::NotBuilt() as statics
 * are initialized.
 */
#include "game/core/script/ScriptMgr.h"

static const bool registered =
    ScriptMgr::NotBuilt({"setQuestState", "acceptQuest", "isQuestInState", "smallTalk", "smallTalkActive",
                         "isSmallTalkFinish", "setSmallTalkFinish", "isSmallTalkActive", "questScene", "openIdea",
                         "closeIdea", "setIdeaState", "wakeUPIdea"});
