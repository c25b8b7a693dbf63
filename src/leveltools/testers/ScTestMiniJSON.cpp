#include <fmt/format.h>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/graphics/Camera.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "framework/kit/Theme.h"
#include "levels/LevelBundleManager2.h"
#include "leveltools/ToolScene.h"

namespace leveltools {
namespace {

using namespace engine;
using levels::LevelBundleManager2;

constexpr const char* json1 = R"({ "a": 1, "b": 1.2 })";
constexpr const char* json2 = R"({ "a": [1, 2], "b": true })";

// None for a text that is no JSON.
std::optional<Json> Parse(std::string_view text) {
    Json value;
    try {
        value = ParseJson(text);
    } catch (const FormatError&) {
        return std::nullopt;
    }
    return value.is_object() ? value : throw FormatError("Expected an object");
}

std::string TypeNameOf(const Json& value) {
    if (value.is_number_float()) return "float";
    return value.is_number() ? "int" : value.type_name();
}

std::string Details(const std::optional<Json>& root, const char* name) {
    if (!root) return "null root";
    if (!root->contains(name)) return fmt::format("null {}", name);
    return fmt::format("{} {}", TypeNameOf((*root)[name]), (*root)[name].dump());
}

// Shows how the game reads and writes JSON: two samples, and the first chapter.
class ScTestMiniJSON final : public Component {
private:
    void Start() override {
        parsed1 = Parse(json1);
        parsed2 = Parse(json2);
        const std::string chapter = fmt::format("{}/Chapter01", LevelBundleManager2::FolderOf("AppCV2"));
        if (!Resources::HasText(chapter)) throw FileNotFoundError("Resource not found");
        parsed3 = Parse(*Resources::LoadText(chapter));
    }

    void OnGUI() override {
        GUI::Label({20, 20, 100, 100}, "JSON...:");
        GUI::Label({150, 20, 600, 100}, fmt::format("{} object(s)", parsed1 ? parsed1->size() : 0));
        pretty = GUI::Toggle({300, 20, 100, 20}, pretty, "Pretty Print");
        GUI::Label({20, 40, 100, 100}, "a, b");
        GUI::Label({150, 40, 600, 100}, Details(parsed1, "a") + ", " + Details(parsed1, "b"));
        GUI::Label({20, 60, 100, 100}, "Reserialize");
        GUI::Label({150, 60, 600, 100}, WriteBack(parsed1));
        GUI::Label({20, 80, 100, 100}, "a");
        GUI::Label({150, 80, 600, 100}, Details(parsed2, "a") + ", " + Details(parsed2, "b"));
        GUI::Label({20, 120, 100, 100}, "Reserialize");
        GUI::Label({150, 120, 600, 100}, WriteBack(parsed2));
        GUI::Label({150, 140, 600, 400}, WriteBack(parsed3));
    }

    std::string WriteBack(const std::optional<Json>& value) const {
        return value ? value->dump(pretty ? 4 : -1) : "null";
    }

    bool pretty = false;
    std::optional<Json> parsed1;
    std::optional<Json> parsed2;
    std::optional<Json> parsed3;
};

const ToolScene entry{"ScTestMiniJSON", [](Scene& scene) {
                          scene.CreateObject("Camera").AddComponent<Camera>().m_BackgroundColor = framework::kit::kInk;
                          scene.CreateObject("Test").AddComponent<ScTestMiniJSON>();
                      }};

}  // namespace
}  // namespace leveltools
