#include <gmock/gmock.h>

#include "engine/core/Resources.h"
#include "engine/files/Files.h"
#include "engine/support/TestBench.h"
#include "framework/settings/Deployment.h"

namespace {

using namespace engine;
using namespace testing;

// Whoever sets up a school or a family publisher begins with a copy of these.
TEST(DeploymentPage, ItsExamplesNameOnlySettingsThatThereAre) {
    test::TestBench bench;
    const std::string page = Files::Read(Resources::Root().parent_path() / "docs/deployment.md");
    constexpr std::string_view kOpening = "```json\n";
    int examples = 0;
    for (std::size_t at = page.find(kOpening); at != page.npos; at = page.find(kOpening, at)) {
        at += kOpening.size();
        framework::Deployment::Use(page.substr(at, page.find("```", at) - at));
        ++examples;
    }
    EXPECT_EQ(examples, 2);
    EXPECT_THAT(bench.Logs(), IsEmpty());
}

}  // namespace
