#pragma once
#include <array>
#include <memory>
#include <optional>

#include "game/core/Manager.h"
#include "game/progression/runes/CrystalMgr.h"
#include "game/progression/runes/XueYin.h"

/// The runes, one of each id. Every weapon has three slots, whose runes work while she holds it; the one on her body
/// always works. A rune is the same object until a game is loaded or begun.
class XueYinMgr : public GameMgrBase<XueYinMgr> {
 public:
  struct XueYinSaveInfo {
    int Id = 0;
    XueYin::State State{};
    int EquipPos = 0;
    WeaponType WeaponTP = WeaponType::AW;
    void Fields(auto& f) {
      f("Id", Id);
      f("State", State);
      f("EquipPos", EquipPos);
      f("WeaponTP", WeaponTP);
    }
  };

  bool Init() override;

  // --- looking for them; none where there is none
  XueYin* GetXueYin(int id) const;
  /// Of this kind, the highest that is activated; before that the first that she has found, and then the first.
  XueYin* GetXueYinByType(EXueYinType type) const;
  XueYin* GetPosXueYin(EXueYinType type, int pos) const;
  /// No row of the table is tied to a place, so none has an id.
  static int GetPosXueYinTemplateId(EXueYinType, int) { return 0; }
  XueYin* BodyEquipXueyin() const { return m_BodyEquipXueyin; }
  XueYin* GetEquipXueYin(WeaponType type, int pos) const;
  std::vector<XueYin*> GetEquipXueYinList(WeaponType type) const;

  // --- gaining
  /// She has found it. One that she has already stays as it is; an unknown id is logged, and none.
  XueYin* AddXueYin(int id);
  /// Pays for it; false when she can't. An upgrade is the activation of the next rune.
  bool ActiveXueYin(XueYin* xueyin);

  // --- wearing. A rune that leaves its slot stops working at once.
  /// It begins to work at the next ChangeWeapon. False for a slot that doesn't exist, and for a rune that sits in one
  /// or belongs on her body.
  bool EquipXueYinByPos(int pos, XueYin* xy, WeaponType type);
  /// It works at once. None empties the slot. False for a rune that belongs on a weapon.
  bool EquipBaseXueYin(XueYin* xy);
  void RemoveXueYinByXueYin(XueYin* xy);
  void RemoveXueYinByWeaponType(WeaponType type);
  void RemoveXueYinByPos(int pos, WeaponType type);

  // --- working
  /// The runes of this weapon work from now on, instead of those of the one before.
  void ChangeWeapon(WeaponType type);
  void UseXueYinByWeapon(WeaponType type);
  void RemoveXueYinBuff(WeaponType type);

  // --- games
  /// The runes become those of a new game.
  void ResetMgr();
  void Save();
  void Load();

  std::optional<CrystalMgr> mCrystalMgr;                   // from its Init on
  std::array<int, size_t(EItemColor::Max)> CombineCost{};  // souls, by tier

 private:
  XueYin* CreateXueYin(int templateId, XueYin::State state, int pos, WeaponType wt);
  void CreateFirstRunes();
  void Restore(const XueYinSaveInfo& saved);
  void TakeOff(XueYin& rune);
  void DropAll();

  OrderedMap<int, std::unique_ptr<XueYin>> m_AllXueYinDic;
  WeaponType m_CurWeapon = WeaponType::DualBlade;  // whose runes work
  XueYin* m_BodyEquipXueyin = nullptr;
};
