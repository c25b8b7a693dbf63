#include <gtest/gtest.h>

#include "accounts/flow/TitleLocalizer.h"
#include "accounts/support/SchoolStage.h"
#include "framework/kit/Kit.h"

namespace {

using namespace accounts;
using namespace engine;
using namespace framework::kit;

TEST(UITextCoordinatedScaler, ShowsAllLabelsAsLargeAsTheLongestMayBe) {
    std::vector<Ref<Label>> labels(3);
    const auto word = [&](std::size_t index, const char* text) {
        return Text("Word", kBody).Size(100, 60).Into(labels[index]).Set<Label>([text](Label& label) {
            label.SetText(text);
        });
    };
    const Nodes words{word(0, "Elev"), word(1, "Enseignant principal"), word(2, "Parent")};
    const auto coordinate = [&](UITextCoordinatedScaler& scaler) { scaler.textsToCoordinate = labels; };
    test::SchoolStage stage({Layer("Screen", depth::kHostScreen, {Column("Words", {}, words)})
                                 .With<UITextCoordinatedScaler>()
                                 .Set<UITextCoordinatedScaler>(coordinate)});
    for (const Ref<Label>& label : labels) EXPECT_EQ(label->UsedSize(), labels[1]->UsedSize());
    EXPECT_GT(labels[1]->UsedSize(), 10);
    EXPECT_LT(labels[1]->UsedSize(), kBody.size);
    // Another language has a shorter word for it.
    labels[1]->SetText("Lærer");
    stage.RunFrames();
    for (const Ref<Label>& label : labels) EXPECT_EQ(label->UsedSize(), kBody.size);
}

}  // namespace
