#pragma once

#include <memory>

#include "engine/container/Container.h"
#include "gui/app/AppStatusManager.h"
#include "gui/support/FakeHost.h"

namespace test {

// Starts what the app's root gives every screen: settings from the user's folder, texts, the standard screen.
// The container goes to the kept scene, so the loop ticks it and the bench ends it.
// Needs a running `TestBench`.
engine::Container& StartKitServices(std::shared_ptr<FakeHost> host = std::make_shared<FakeHost>());

}  // namespace test
