#pragma once
// Every floor of the game has a namespace of its own and sees the names of the floors below it.
namespace morvane {
namespace foundation {}
namespace engine {
using namespace foundation;
}
namespace ui {
using namespace foundation;
using namespace engine;
}  // namespace ui
namespace gamestate {
using namespace foundation;
}
namespace rules {
using namespace foundation;
using namespace gamestate;
}  // namespace rules
namespace services {
using namespace foundation;
using namespace gamestate;
using namespace rules;
}  // namespace services
namespace views {
using namespace foundation;
using namespace engine;
using namespace ui;
using namespace gamestate;
using namespace rules;
using namespace services;
}  // namespace views
namespace tutorial {
using namespace views;
}
namespace app {
using namespace tutorial;
}
}  // namespace morvane
