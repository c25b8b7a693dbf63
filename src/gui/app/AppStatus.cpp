/*
 * A static object gives the settings record its stored type name.
 */
#include "gui/app/AppStatus.h"

namespace gui {
namespace {

const framework::StoredType<AppStatus> storedType{"AppStatus", "Corvane.Duzavur.App"};

}  // namespace
}  // namespace gui
