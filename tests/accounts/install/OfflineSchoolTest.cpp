#include "accounts/install/OfflineSchool.h"

#include <gtest/gtest.h>

#include "backend/http/BackendErrors.h"
#include "engine/support/TestBench.h"
#include "engine/support/Thrown.h"

namespace {

using namespace accounts;
using namespace engine;

TEST(OfflineSchool, LetsAStudentInByAClassCodeAndFindsNoClassForAWrongOne) {
    test::TestBench bench;
    backend::BackendStub people = OfflinePeople();
    backend::AuthenticatorStub login;
    OfflineLogin(login).OnUserType(UserType::Student);
    OfflineGroups groups(people, &login, nullptr);
    EXPECT_EQ(bench.Await(groups.JoinGroup("OTTER", {})).name, "Otters");
    const auto refusal = test::Thrown<backend::BackendException>([&] { bench.Await(groups.JoinGroup("OTTEX", {})); });
    EXPECT_EQ(refusal.StatusCode, HttpStatusCode::NotFound);
}

}  // namespace
