#include <gmock/gmock.h>

#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/support/TeacherDevice.h"
#include "profiles/cloud/CloudStorageErrors.h"

namespace {

using namespace accounts;
using namespace engine;
using profiles::ProfilePtr;
using test::TeacherDevice;
using testing::ElementsAre;
using testing::IsEmpty;

const std::exception_ptr kNoNetwork = AsExceptionPtr(profiles::CloudStorageNetworkException("no line"));

TEST(ProfileManagement, ListsByClassAndThenByNameAsThePlayersLanguageSortsThem) {
    TeacherDevice device;
    device.Seat("Zoe", {"B", "A"});
    device.Seat("Cy", {"A"});
    device.Seat("Åse", {"A"});
    device.Seat("Bo", {});
    device.Open("ProfileManagement");
    EXPECT_THAT(device.Rows(), ElementsAre("Åse", "Cy", "Zoe", "Bo"));
    device.Screenshot("management");
}

}  // namespace
