#pragma once

// An earlier release kept its settings and the progress of ten players in "PlayerPrefs.txt", a key, "=" and its value
// on each line. This moves them into today's stores, once: the app's file, which is written last, says that it is done.
namespace shell::PlayerPrefToFileMigrator {

// Failures are logged, never thrown. A player who can't be moved stays in the old file, and the others go on.
void TryMigrate();

}  // namespace shell::PlayerPrefToFileMigrator
