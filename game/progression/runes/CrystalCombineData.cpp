/*
 * Turns each three-tier row into two single steps for lookup, and keeps the ids of each tier in a
 * list of its own.
 */
#include "game/progression/runes/CrystalCombineData.h"

#include "game/core/CSVReader.h"

namespace {

struct Chain {
  int low = 0, middle = 0, high = 0;
  void Fields(auto& f) {
    f("ID1", low);
    f("ID2", middle);
    f("ID3", high);
  }
};

}

void CrystalCombineData::ReadCSV(const std::string& detial) {
  CSVReader::EachRecord<Chain>(detial, [&](const Chain& chain) {
    m_LowIdList.push_back(chain.low);
    m_MiddleIdList.push_back(chain.middle);
    m_HighIdList.push_back(chain.high);
    // A chain 11, 12, 13 stores 11 to 12 and 12 to 13; it makes no entry for 13, so getFinalId(13)
    // is 0.
    m_DataList[chain.low] = chain.middle;
    m_DataList[chain.middle] = chain.high;
  });
}

int CrystalCombineData::getFinalId(int from) const {
  const auto found = m_DataList.find(from);
  return found == m_DataList.end() ? 0 : found->second;
}

const std::vector<int>& CrystalCombineData::GetCrystalData(int tag) const {
  return tag == 1 ? m_LowIdList : tag == 2 ? m_MiddleIdList : m_HighIdList;
}
