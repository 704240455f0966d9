#include "views/account/classes.h"

#include "views/account/cloud_service_context.h"
#include "views/account/conflict_screen.h"
#include "views/account/message_context.h"
#include "views/account/sync_down_context.h"

namespace morvane::views {

ComponentClasses AccountViewComponents() {
  static const ComponentClass classes[] = {
      ComponentClassOf<CloudServiceContext>("CloudServiceContext"),
      ComponentClassOf<ConflictScreen, IScreen>("ConflictScreen"),
      ComponentClassOf<SyncDownContext>("SyncDownContext"),
      ComponentClassOf<MessageContext>("MessageContext"),
      ComponentClassOf<MessageScreen, NoticeDialog, IScreen>("MessageScreen"),
  };
  return classes;
}

}  // namespace morvane::views
