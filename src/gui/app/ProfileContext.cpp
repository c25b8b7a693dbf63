/*
 * Keeps a pointer to the living context, set and cleared by its constructor and destructor, and
 * passes on the host's layer from its helper.
 */
#include "gui/app/ProfileContext.h"

#include "engine/core/StaticReset.h"
#include "gui/app/IAppContextServiceLayer.h"

namespace gui {
namespace {

ProfileContext* live = nullptr;

const engine::StaticReset reset{[] { ProfileContext::m_IsSideA = true; }};

}  // namespace

ProfileContext::ProfileContext() {
    live = this;
    m_IsSideA = true;
}

ProfileContext::~ProfileContext() {
    // A newer context may have taken the place already, and must keep it.
    if (live == this) live = nullptr;
}

ProfileContext* ProfileContext::Instance() {
    return live;
}

IAppContextServiceLayer* ProfileContext::AppContextService() {
    return AppContextLayerHelper::implementation;
}

}  // namespace gui
