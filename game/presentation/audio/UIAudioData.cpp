/*
 * Reads the interface's sound table into a map from kind to sound name and answers lookups from
 * it. Where two rows name the same kind, the later one wins.
 */
#include "game/presentation/audio/UIAudioData.h"

#include "game/core/CSVReader.h"

void UIAudioData::ReadCSV(const std::string& detial) {
  const CSVReader csv(detial);
  const int kind = csv.GetColIndex("function"), sound = csv.GetColIndex("fileName");
  for (int row = 2; row < csv.MaxRow(); ++row)
    m_UIAudioData[ToolBox::GetEnumByValue<EUIAudioType>(csv.GetData(row, kind))] = csv.GetData(row, sound);
}

std::string UIAudioData::getInfo(EUIAudioType type) const {
  const auto found = m_UIAudioData.find(type);
  if (found != m_UIAudioData.end()) return found->second;
  Log::Error("UIAudioForm has no sound for {}", ToText(type));
  return {};
}
