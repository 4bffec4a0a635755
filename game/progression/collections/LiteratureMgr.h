#pragma once
#include <string>
#include <vector>

#include "game/core/Manager.h"
#include "game/progression/collections/LiteratureData.h"

/// A text of the collection.
struct Literature {
  std::string m_name;
  int m_id = 0;
  std::string m_info;
  bool m_isRead = false;
  bool m_isGet = false;
  LiteratureData::ELiteratureType m_type{};
  std::string m_parent;  // the name of its series
};

/// The texts that the heroine has found, and which of them she has read. An unknown id is logged and changes nothing.
class LiteratureMgr : public GameMgrBase<LiteratureMgr> {
 public:
  using ELiteratureType = LiteratureData::ELiteratureType;
  using LSInfo = LiteratureData::LSInfo;

  struct ItemSaveStr {
    struct ItemInfo {
      int id = 0;
      bool isGet = false;
      bool isRead = false;
      void Fields(auto& f) {
        f("id", id);
        f("isGet", isGet);
        f("isRead", isRead);
      }
    };
    std::vector<std::string> getTypeList;
    std::vector<ItemInfo> literatureList;
    int lastFound = 0;
    void Fields(auto& f) {
      f("getTypeList", getTypeList);
      f("literatureList", literatureList);
      f("lastFound", lastFound);
    }
  };

  bool Init() override;

  /// She finds it, and its series counts as unread. With the first one comes the page that keeps them.
  void GetLiterature(int id);
  void ReadLiterature(int id);
  /// She has read what has this name, if she keeps it.
  void HasRead(const std::string& name);

  // --- for the page; none where there is none
  const Literature* GetLiteratureInfo(int id) const { return m_AllLiterature.Find(id); }
  const LSInfo* GetSeriesInfo(ELiteratureType type, const std::string& name) const;
  const Literature* LastFound() const { return GetLiteratureInfo(m_LastFound); }
  /// The series of which she has a text, in the order in which she came upon them.
  std::vector<const LSInfo*> GetLiteratureByType(ELiteratureType type) const;
  /// The texts that she has of a series, in the order of the table.
  std::vector<const Literature*> GetCurLiteratureList(ELiteratureType type, const std::string& name) const;

  // --- games
  /// None is found and none is read.
  void InitAll();
  void Save();
  void Load();

 private:
  Literature* Known(int id);
  void CheckSeriesRead(ELiteratureType type, const std::string& name);

  OrderedMap<int, Literature> m_AllLiterature;
  std::vector<std::string> m_LiteratureIndex;  // the names of her series, as they came
  int m_LastFound = 0;
};
