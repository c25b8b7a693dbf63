#pragma once

#include "engine/canvas/Node.h"
#include "engine/canvas/ScrollView.h"
#include "engine/tasks/Task.h"

namespace hub {

// A strip of equally wide pictures that goes on to the left for ever. A finger can push it, too.
// They repeat at both ends, so that nobody sees it jump back by a whole round.
class InfiniteScroll : public engine::Component {
public:
    // The speed is a distance for each frame, in canvas units.
    InfiniteScroll(engine::ui::Nodes items, float speed) : autoScrollSpeed(speed), itemList(std::move(items)) {}

    // A strip whose pictures stand that far apart.
    static engine::ui::Node Strip(std::string name, float gap, float uprightGap, engine::ui::Nodes items, float speed);

    float autoScrollSpeed;

private:
    void Start() override { BuildLoop(); }
    void LateUpdate() override;
    engine::Task<> BuildLoop();
    // With the gap beside it.
    float ItemWidth() const;

    engine::Ref<engine::ScrollView> scrollRect;
    engine::ui::Nodes itemList;
    // Where the row stands; it moves as soon as the loop is there.
    engine::Ref<engine::CanvasRect> contentTransform;
};

}  // namespace hub
