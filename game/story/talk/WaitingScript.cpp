/*
 * Remembers a list by id and step and looks it up anew each time.
 */
#include "game/story/talk/WaitingScript.h"

#include "game/script/ScriptMgr.h"

WaitingScript::WaitingScript(const ScriptList* list) : m_Id(list ? list->ID() : 0), m_Pos(list ? list->Pos() : 0) {}

ScriptList* WaitingScript::List() const {
  ScriptList* list = m_Id ? ScriptMgr::Instance().FindScriptList(m_Id) : nullptr;
  return list && list->Pos() == m_Pos ? list : nullptr;
}

bool WaitingScript::Release() {
  ScriptList* list = List();
  *this = {};
  // This object is emptied first, so a list that goes on can be stored here again.
  if (list) list->DialogItemEnd();
  return list;
}
