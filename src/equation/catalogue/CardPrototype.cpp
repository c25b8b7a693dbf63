/*
 * Turns a kind's names into picture paths and hands out the picture for a face, a moment of the
 * animation or a digit. The list of faces is built on the first request and emptied by a flush,
 * after which the next request builds it again. It is mutable state behind const methods, so a
 * shared kind can load and drop pictures while its users see it as constant.
 */
#include "equation/catalogue/CardPrototype.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/core/Logger.h"
#include "engine/core/Time.h"
#include "engine/imgui/GUI.h"

namespace equation {

using namespace engine;

namespace {

const Logger logger{"CardPrototype"};
constexpr int kLargestDigit = 9;

// The list starts at -9, so a digit's place is the digit plus 9: -9 is at 0, 0 at 9 and 9 at 18.
std::vector<LazyTexture> DigitsIn(std::string_view folder) {
    std::vector<LazyTexture> digits;
    for (int digit = -kLargestDigit; digit <= kLargestDigit; ++digit) {
        digits.emplace_back(fmt::format("{}/{}", folder, digit));
    }
    return digits;
}

}  // namespace

// The style is read from the member, because the parameter has been moved from by then. This needs
// m_SimplifiedName to stay declared before m_CardType.
CardPrototype::CardPrototype(std::string name, std::string simplifiedName, std::string texName, std::string texInvName,
                             std::optional<Animation> animation)
    : m_CardName(std::move(name)),
      m_SimplifiedName(std::move(simplifiedName)),
      m_TexName(std::move(texName)),
      m_TexInvName(std::move(texInvName)),
      m_CardType(GetCardTypeFromSimplifiedName(m_SimplifiedName)),
      m_IsTransparent(GetIsTransparentFromCardType(m_CardType)),
      m_Animation(std::move(animation)) {}

CardType CardPrototype::GetCardTypeFromSimplifiedName(std::string_view simplifiedName) {
    for (const CardStyle& style : CardStyles()) {
        // An empty suffix would match every name, so that style is skipped here and serves as the
        // answer when no other fits. "3L" gives Letter, "3" gives Pokemon.
        if (!style.suffix.empty() && simplifiedName.ends_with(style.suffix)) return style.type;
    }
    return CardType::Pokemon;
}

const Texture* CardPrototype::GetTexture(bool isRecto) const {
    if (m_Faces.empty()) {
        const int frameCount = m_Animation ? m_Animation->m_NbImage : 1;
        for (int frame = 0; frame < frameCount; ++frame) {
            m_Faces.push_back({PathOf(m_TexName, frame)});
            m_Faces.push_back({PathOf(m_TexInvName, frame)});
        }
    }
    // Faces lie in pairs, so the turned face of frame 3 is at 2 * 3 + 1 = 7. Only the face asked
    // for is loaded.
    if (m_Animation) return LoadResource(m_Faces[2 * CurrentFrame() + (isRecto ? 0 : 1)], "m_AnimLastImage");
    // A still card loads both faces at once, whichever is wanted.
    const Texture* recto = LoadResource(m_Faces[0], "m_TexIma");
    const Texture* verso = LoadResource(m_Faces[1], "m_TexInv");
    return isRecto ? recto : verso;
}

const Texture* CardPrototype::LoadResource(Face& face, std::string_view description) {
    // The entry is filled even when the picture is missing, so the error is logged once and not on
    // every draw, until a flush.
    if (face.picture) return *face.picture;
    logger.Debug("Loading {0}, for: {1}", description, face.path);
    face.picture.emplace(face.path);
    if (!face.picture->Get()) logger.Error("{0} Null {1}", description, face.path);
    return *face.picture;
}

const Texture* CardPrototype::GetNumericTexture(int digit) const {
    // Shared by all kinds and not touched by FlushTexture. Letter and Transparent use the same
    // printed set.
    static const std::vector<LazyTexture> pictures = DigitsIn("Images/Cartes");
    static const std::vector<LazyTexture> printed = DigitsIn("Images/Chars");
    if (std::abs(digit) > kLargestDigit) throw MissingKeyError(fmt::format("There is no digit {}", digit));
    return (m_CardType == CardType::Pokemon ? pictures : printed)[digit + kLargestDigit];
}

void CardPrototype::FlushTexture() const {
    if (m_Faces.empty()) return;
    logger.Debug("Flushing TextIma for: {0}", m_TexName);
    logger.Debug("Flushing TextInv for: {0}", m_TexName);
    m_Faces.clear();
}

int CardPrototype::CurrentFrame() const {
    if (!m_Animation) return 0;
    const float now = Time::Now();
    // At 5.3 seconds with a cycle of 2, this gives 1.3; at 0.2 seconds an image that is frame 6.
    // Neither duration may be zero.
    const float inCycle = now - m_Animation->m_HowLong * std::floor(now / m_Animation->m_HowLong);
    const int frame = static_cast<int>(inCycle / m_Animation->m_HowLongPerImage);
    // Rounding can put `inCycle` a hair beyond the cycle, and frames that are skipped have no picture.
    const int held = std::clamp(frame, 0, m_Animation->m_NbImage - 1);
    // Rounds down to a multiple of the step: with a step of 4, frame 6 shows frame 4.
    return held - held % m_Animation->m_NbSkippedImage;
}

std::string CardPrototype::PathOf(const std::string& picture, int frame) const {
    // File numbers start at 1 and have four digits, so frame 0 ends in "0001".
    if (m_Animation) return fmt::format("Anims/{}/{}{:04}", m_Animation->m_DirName, picture, frame + 1);
    return std::string(StyleOf(m_CardType).folder) + picture;
}

void ComplexCardPrototype::OnGUI(int num, int ypos) const {
    GUI::Label({100, static_cast<float>(ypos + 25 * num), 400, 25}, fmt::format("{} = {}", m_CardName, m_Definition));
}

}  // namespace equation
