/*
 * Reads the table of clip sounds into a list, replacing the last one, and finds the entry for an
 * actor and clip.
 */
#include "game/actors/animation/AnimationAudioData.h"

#include "game/core/CSVReader.h"

void AnimationAudioData::SetBaseData(const std::string& text) {
  CSVReader csv(text);
  // Row 1 names the columns, so the data starts at row 2.
  csv.SetKeyRow(1);
  m_AudioDatas.clear();
  for (int row = 2; row < csv.MaxRow(); ++row) {
    AudioData data;
    data.ActorName = csv.GetData(row, csv.GetColIndex("actorName"));
    data.Name = csv.GetData(row, csv.GetColIndex("name"));
    for (size_t i = 0; i < data.Audios.size(); ++i) {
      // Columns count from 1: the first sound is in audio1, time1 and volume1.
      const auto column = [&](const char* name) { return csv.GetColIndex(name + std::to_string(i + 1)); };
      data.Audios[i] = {csv.GetData(row, column("audio")), csv.GetDataFloat(row, column("time")),
                        csv.GetDataFloat(row, column("volume"))};
    }
    // The search returns the first match, so a second row would never be heard.
    if (GetAudioData(data.ActorName, data.Name)) throw ContentError("two rows for the clip " + data.Name);
    m_AudioDatas.push_back(std::move(data));
  }
}

auto AnimationAudioData::GetAudioData(const std::string& actor, const std::string& aniName) const -> const AudioData* {
  for (const AudioData& data : m_AudioDatas)
    if (data.Name == aniName && data.ActorName == actor) return &data;
  return nullptr;
}
