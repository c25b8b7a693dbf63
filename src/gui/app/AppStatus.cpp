#include "gui/app/AppStatus.h"

#include "engine/core/Json.h"

namespace gui {

using engine::Json;

namespace {

const framework::StoredType<AppStatus> storedType{"AppStatus", "Corvane.Duzavur.App"};

template <class T>
void ReadField(const Json& data, const char* name, T& field) {
    const auto found = data.find(name);
    if (found != data.end() && !found->is_null()) field = found->get<T>();
}

}  // namespace

AppStatus AppStatus::FromJson(const Json& data) {
    AppStatus status;
    std::string language;
    ReadField(data, "language", language);
    if (!language.empty()) status.language = language;
    ReadField(data, "levelDesign", status.levelDesign);
    ReadField(data, "showTutorials", status.showTutorials);
    ReadField(data, "musicVol", status.musicVol);
    ReadField(data, "soundEffectVol", status.soundEffectVol);
    return status;
}

Json AppStatus::ToJson() const {
    return {{"language", language ? Json(*language) : Json()},
            {"levelDesign", levelDesign},
            {"showTutorials", showTutorials},
            {"musicVol", musicVol},
            {"soundEffectVol", soundEffectVol}};
}

}  // namespace gui
