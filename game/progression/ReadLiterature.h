#pragma once
#include <string>

#include "game/core/NotBuilt.h"
#include "game/ui/UIPageBase.h"

/// The page on which a text is read.
class ReadLiterature : public UIPageBase {
 public:
  /// Both are keys of the language tables.
  void InitDetial(const std::string& /*title*/, const std::string& /*detial*/) { NotBuilt(); }
};
