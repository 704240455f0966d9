#pragma once
// Letters from the studio in the main scene: an icon beside the dungeon for each that waits, and the screen that shows
// it. Closing that screen grants what the letter brings.
#include <map>

#include "engine/scene/scene_object.h"
#include "views/common/notice_dialog.h"

namespace morvane::views {

// Tells that it was closed however that came about, also when another screen pushed it aside.
class MessageScreen final : public NoticeDialog {
 public:
  using Closed = std::function<void()>;
  void Init(Config with, Closed closed);

 private:
  void OnHide(bool lastTime) override;
  Closed closed_;
};

class MessageContext final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Start() override;
  Routine ShowMessages();
  void CheckMessages();
  void Open(std::string messageId);
  void Finish(const std::string& messageId);

  int32_t maxIcons_ = 3;
  TemplateRef<MessageScreen> messageScreen_;
  TemplateRef<StatefulButton> adminMessageIcon_;
  std::map<std::string, Ref<SceneObject>> activeMessageIcons_;  // by the id of the message
  std::string opened_;                                          // the one that is being read
};

}  // namespace morvane::views
