#pragma once
// One run of the game's database, ready to use. The files and secrets outlive it, so that a test can start it again.
//
//   MemoryFiles files;
//   SecretStore secrets;
//   RunningGame game(files, secrets);
//   ASSERT_TRUE(game.db.ApplyTransaction(TutorialSetIdTransaction{"first"}));
#include "foundation/storage/memory_files.h"
#include "gamestate/database/transaction_db_manager.h"

namespace morvane::gamestate {

struct RunningGame {
  RunningGame(Files& files, SecretStore& secrets, bool hasServer = false) : db(files, secrets, loop, hasServer) {
    Boot();
  }

  // As the boot does, also after a restore. Answers the number of frames.
  int Boot() {
    int frames = 1;
    const RoutineId start = db.Run(db.Initialize());
    for (; start.Runs(); ++frames) loop.StepEndOfFrame();
    loop.Sweep();
    return frames;
  }

  RoutineLoop loop;
  TransactionDBManager db;
};

}  // namespace morvane::gamestate
