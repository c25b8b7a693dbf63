// What a Localizer can reach of the engine's own components.
#include "engine/audio/AudioSource.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Picture.h"
#include "framework/localization/LocalizableMembers.h"

namespace framework {
namespace {

using namespace engine;

// The face is one part of the label's style, so it needs this pair of functions to be read and
// written like a member of its own.
FontFace FaceOf(const Label& label) {
    return label.Style().face;
}

void SetFace(Label& label, FontFace face) {
    // The whole style is copied and set again, so that everything but the face stays as it was.
    TextStyle style = label.Style();
    style.face = face;
    label.SetStyle(style);
}

const LocalizableMembers<Label> label{{"text", &Label::Text, &Label::SetText}, {"font", FaceOf, SetFace}};
const LocalizableMembers<Picture> picture{{"sprite", &Picture::GetTexture, &Picture::SetTexture}};
const LocalizableMembers<AudioSource> audioSource{{"clip", &AudioSource::Clip, &AudioSource::SetClip}};

}  // namespace
}  // namespace framework
