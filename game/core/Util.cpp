/*
 * Small helpers for class names, file names and the active flag of objects.
 */
#include "game/core/Util.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

#include "engine/scene/Object.h"

std::string ClassName(const std::type_info& type) {
  // The demangled text comes from malloc, so free must release it; on failure it is null and the
  // raw name is returned.
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                    std::free);
  return name ? name.get() : type.name();
}

std::string UtilFile::GetFileNameByPath(std::string_view filePath, bool bSuffix) {
  // Without a slash, npos + 1 wraps to 0 and the whole text is kept.
  const auto name = filePath.substr(filePath.find_last_of("/\\") + 1);
  return bSuffix ? std::string(name) : GetFileNameNoSuffix(name);
}

std::string UtilFile::GetFileNameNoSuffix(std::string_view fileName) {
  // Only the last point counts: "a.b.txt" gives "a.b", and a name without one stays whole.
  return std::string(fileName.substr(0, fileName.rfind('.')));
}

std::string UtilFile::GetFileNameSuffix(std::string_view fileName) {
  const size_t point = fileName.rfind('.');
  return point == fileName.npos ? std::string() : std::string(fileName.substr(point));
}

void ToolBox::SetActiveSafe(Object* obj, bool value) {
  if (obj && obj->Active() != value) obj->SetActive(value);
}
