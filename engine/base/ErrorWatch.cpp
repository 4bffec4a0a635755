/*
 * Passes each logged error to all living watches, which keep their first. A watch leaves the list
 * before logging its words, so only others hear them.
 */
#include "engine/base/ErrorWatch.h"

#include <vector>

#include "engine/base/Log.h"

static std::vector<const ErrorWatch*> s_Watches;

ErrorWatch::ErrorWatch(std::string words) : m_Words(std::move(words)) { s_Watches.push_back(this); }

ErrorWatch::~ErrorWatch() {
  std::erase(s_Watches, this);
  if (SawError() && !m_Words.empty()) Log::Error("{}", m_Words);
}

void ErrorWatch::Tell(const std::string& error) {
  for (const ErrorWatch* watch : s_Watches)
    if (!watch->SawError()) watch->m_First = error;
}
