/*
 * Holds the tables in which component classes and message receivers are entered while static
 * objects are built, and looks them up by name or type.
 */
#include "engine/scene/Classes.h"

#include <map>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace {

struct Tables {
  std::map<std::string, ClassInfo, std::less<>> byName;
  // Points into byName, whose entries stay where they are when more are added.
  std::unordered_map<std::type_index, const ClassInfo*> byType;
  std::map<std::string, std::vector<ClassInfo::Receiver>, std::less<>> receivers;
};

// Built at the first call, so registrations from other source files find it whatever order they
// run in.
Tables& All() {
  static Tables tables;
  return tables;
}

}

ClassInfo& ClassInfo::Register(ClassInfo info) {
  const auto [entry, fresh] = All().byName.emplace(info.name, info);
  if (!fresh) throw std::logic_error("two component classes are called " + info.name);
  All().byType[*info.type] = &entry->second;
  // ClassBuilder keeps this reference and may still set the order, which lookups by name and by
  // type then both see.
  return entry->second;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
  const auto found = All().byName.find(name);
  return found == All().byName.end() ? nullptr : &found->second;
}

const ClassInfo& ClassInfo::Of(const std::type_info& type) {
  const auto found = All().byType.find(type);
  if (found == All().byType.end()) throw std::logic_error(std::string("no registered component class: ") + type.name());
  return *found->second;
}

void ClassInfo::RegisterMessage(std::string_view name, Receiver receiver) {
  // Several classes may take the same message; their receivers stand in order of registration.
  All().receivers[std::string(name)].push_back(std::move(receiver));
}

const std::vector<ClassInfo::Receiver>* ClassInfo::Receivers(std::string_view name) {
  const auto found = All().receivers.find(name);
  return found == All().receivers.end() ? nullptr : &found->second;
}
