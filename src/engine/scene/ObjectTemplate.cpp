/*
 * Keeps a registry of recipes and builds objects from them. Each template enters its own address
 * when constructed and removes it when destroyed; Exists and Instantiate search that list.
 */
#include "engine/scene/ObjectTemplate.h"

#include <algorithm>
#include <vector>

#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StartsHidden.h"

namespace engine {
namespace {

std::vector<const ObjectTemplate*>& Templates() {
    // Local to the function, so it exists before the first template registers, even from a static
    // in another source.
    static std::vector<const ObjectTemplate*> templates;
    return templates;
}

const ObjectTemplate* Find(std::string_view path) {
    const auto isMeant = [path](const ObjectTemplate* entry) { return EqualsIgnoreCase(entry->Path(), path); };
    // Of two templates with equal paths, the one registered first is found.
    const auto found = std::ranges::find_if(Templates(), isMeant);
    return found == Templates().end() ? nullptr : *found;
}

}  // namespace

ObjectTemplate::ObjectTemplate(std::string path, Builder build) : m_Path(std::move(path)), m_Build(std::move(build)) {
    Templates().push_back(this);
}

ObjectTemplate::~ObjectTemplate() {
    std::erase(Templates(), this);
}

bool ObjectTemplate::Exists(std::string_view path) {
    return Find(path) != nullptr;
}

SceneObject* ObjectTemplate::Instantiate(std::string_view path, SceneObject* parent) {
    const ObjectTemplate* const entry = Find(path);
    if (!entry) {
        Resources::ReportMissing("template", path);
        return nullptr;
    }
    // In "Effects/Halo" the slash is at 7, so the name starts at 8. Without a slash, npos + 1
    // wraps to 0 and the whole path is the name.
    const std::string name = entry->m_Path.substr(entry->m_Path.rfind('/') + 1);
    SceneObject& object = parent ? parent->CreateChild(name) : SceneObject::Create(name);
    // Switched off while it is built, so that its components find each other when they are created.
    object.SetActive(false);
    entry->m_Build(object);
    object.SetActive(!object.GetComponent<StartsHidden>());
    return &object;
}

}  // namespace engine
