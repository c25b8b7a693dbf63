#pragma once

#include <string>
#include <vector>

#include "engine/canvas/Node.h"

namespace hub {

// A name in large letters that passes by again and again, from the right to the left.
class ProfileNameScroller : public engine::Component {
public:
    engine::ui::Node Tree();

    void SetName(const std::string& newName);

    // Between two of the names.
    float paddingInPx = 100;
    int poolSize = 1;

private:
    void Start() override;
    void Update() override;

    std::string profileName;
    std::vector<engine::Ref<engine::Label>> names;
};

}  // namespace hub
