#include "gui/app/ProfileContext.h"

namespace gui {
namespace {

ProfileContext* live = nullptr;

}  // namespace

ProfileContext::ProfileContext() {
    live = this;
}

ProfileContext::~ProfileContext() {
    if (live == this) live = nullptr;
}

ProfileContext* ProfileContext::Instance() {
    return live;
}

}  // namespace gui
