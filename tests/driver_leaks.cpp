// Part of every test program: some graphics drivers leak a little, which is no fault of the game.
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium\n"; }
