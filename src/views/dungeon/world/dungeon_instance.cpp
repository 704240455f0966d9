#include "views/dungeon/world/dungeon_instance.h"

#include "foundation/base/log.h"

namespace morvane::views {

static const Logger kLog("DungeonInstance");

void DungeonInstance::Show(ActiveDelvehold& delvehold) {
  LiveDungeon& live = *delvehold.Live();
  for (const Part<AreaInstance>& view : areaList_) {
    DungeonArea* area = live.dungeon.FindArea(view->Id());
    if (!area) kLog.Error(live.dungeon.Id() + " has no area " + view->Id());
    view->Object().SetActive(area != nullptr);
    if (area) view->Show(*area, live.FindArea(area->Id()));
  }
  crystalInstance_->Show(live);
  wisps_->Show(live, *this);

  finished_ = delvehold.Finished.Connect([this] { ShowFinished(); });
  if (delvehold.IsFinished()) ShowFinished();
}

void DungeonInstance::ShowFinished() {
  for (const Part<AreaInstance>& area : areaList_) area->ShowFinished();
  crystalInstance_->ShowFinished();
}

const AreaInstance* DungeonInstance::GetArea(std::string_view areaId) const {
  for (const Part<AreaInstance>& area : areaList_) {
    if (area->Id() == areaId) return area.Get();
  }
  return nullptr;
}

void DungeonInstance::Serialize(Archive& ar) {
  ar("cameraConfig", cameraConfig_);
  ar("areaList", areaList_);
  ar("crystalInstance", crystalInstance_);
  ar("wisps", wisps_);
}

}  // namespace morvane::views
