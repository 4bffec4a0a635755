/*
 * Reads the literature table into lists of series by type, keeping the order of the file.
 */
#include "game/progression/collections/LiteratureData.h"

#include "game/core/Util.h"

void LiteratureData::ReadXML(const XmlFile& file, pugi::xml_node node) {
  for (const auto ofType : node.children("Literature")) {
    auto& list = m_LiteratureData[ToolBox::GetEnumByValue<ELiteratureType>(file.Need(ofType, "type"))];
    // A later node of the same type replaces the earlier one's series instead of adding to them.
    list.clear();
    for (const auto element : ofType.children("Series")) {
      LSInfo series;
      series.name = file.Need(element, "nameKey");
      series.info = file.Need(element, "info");
      for (const auto item : element.children("Item")) {
        int id = 0;
        if (!FromText(file.Need(item, "ID"), id)) file.Fail(item, "its ID is no whole number");
        series.LItemList.push_back({file.Need(item, "nameKey"), id, file.Need(item, "info")});
      }
      // The series is moved in once all its items are read.
      list.push_back(std::move(series));
    }
  }
}
