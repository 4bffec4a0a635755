#pragma once
#include <map>

#include "game/core/BaseData.h"

/// The sounds of hits, by weapon and material: the table "BeHitForm".
class BeHitFormData : public BaseData {
 public:
  void SetBaseData(const std::string& text) override;
  /// None when there is no such row.
  const std::string* GetAudioData(const std::string& bulletType, const std::string& targetType, bool crit) const;

 private:
  struct Key {
    std::string BulletType, TargetType;
    bool Crit = false;
    auto operator<=>(const Key&) const = default;
    void Fields(auto& f) {
      f("swordType", BulletType);
      f("material", TargetType);
      f("crit", Crit);
    }
  };
  std::map<Key, std::string> m_BeHitForm;
};
