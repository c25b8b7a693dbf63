#include "hub/screens/launchpad/LaunchpadLearnMore.h"

#include "engine/core/Strings.h"
#include "framework/kit/Kit.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

constexpr char kMissingTranslation[] = "No translation found";

constexpr TextStyle kName = Type(FontFace::Title, 40, 30);
constexpr TextStyle kAge = Type(FontFace::Title, 22, 18);

// The way on. There are two in the same place, of which one shows.
Node Way(Node button) {
    return button.At(kTopRight, {-64, -60})
        .Size(kFit, 72)
        .MinWidth(240)
        .Or(Upright().At(kBottom, {0, 76}).Size(kAll - 64, 60));
}

}  // namespace

// --- A quote

Node LaunchpadQuote::Tree() {
    return Column("Quote", {.padding = {8, 16}},
                  {Text("Body", kProse).Align(kLeft).Into(body),
                   Text("Author", kSmall).Tint(kCalm).Align(kLeft).Into(author)})
        .Plate(kWell);
}

void LaunchpadQuote::SetQuote(const std::string& authorText, const std::string& bodyText) {
    const auto isQuoted = [](const std::string& text) {
        return text != "." && text != "。" && !Contains(text, kMissingTranslation);
    };
    Object().SetActive(isQuoted(authorText) && isQuoted(bodyText));
    author->SetText(authorText);
    body->SetText(bodyText);
}

// --- The drawer

// clang-format off
Node LaunchpadLearnMore::Tree() {
    const Node names = Column("Names", {.align = kLeft}, {
        Text("Title", kName).Align(kLeft).Into(title),
        Text("Age", kAge).Tint(kCalm).Align(kLeft).Into(age),
    }).Grow();
    return Stack("LearnMore", {
        Column("Body", {.gap = 16, .align = kTop}, {
            Row("Head", {.gap = 20}, {Icon("Icon").Size(104, 104).Or(Upright().Size(80, 80)).Into(appIcon), names})
                .Or(Upright().Gap(14)),
            Text("Body", kProse).Align(kLeft).Into(body),
            Embed<LaunchpadQuote>("Quote").Into(quote),
            Embed<LaunchpadScreenshots>("Screenshots").Grow().MaxHeight(216).Into(screenshots),
        }).Fill({44, 52, 76}).Or(Upright().Fill({36, 32, 150}).Gap(12)),
        Way(PrimaryButton("Play", "launchpad_play", "Icons/Launch")).OnClick(OnPlay).Into(playButton),
        Way(SecondaryButton("Download", "launchpad_download", "Icons/Download")).OnClick(OnDownload)
            .Into(downloadAppButton),
        RoundButton("Close", Tone::Paper, "Icons/Close").At(kTopRight, {0, 6}).Or(Upright().Offset({-8, 6}))
            .OnClick([this] { OnCloseLearnMoreClicked(); }),
    }).Plate(kSheet);
}
// clang-format on

void LaunchpadLearnMore::Start() {
    TovariFamilyManager::Instance()->OnLocaleChangedObservable().Add(*this, [this](const Unit&) { ShowTexts(); });
}

std::string LaunchpadLearnMore::Localize(const std::string& key) {
    const std::string text = Localize(key, {});
    return text.empty() ? fmt::format("{} for {}", kMissingTranslation, key) : text;
}

std::string LaunchpadLearnMore::Localize(const std::string& key, const std::vector<std::string>& arguments) {
    return TovariFamilyManager::Instance()->LocalizeText(key, arguments);
}

void LaunchpadLearnMore::SetAppInfo(const LaunchpadAppItem& item, bool installed) {
    m_Item = item;
    downloadAppButton->SetActive(!installed);
    playButton->SetActive(installed);
    appIcon->SetPicture(item.appIcon);
    ShowTexts();
    screenshots->Clear();
    screenshots->Object().SetActive(!item.screenshotIds.empty());
}

void LaunchpadLearnMore::ShowTexts() {
    if (!m_Item) return;
    const std::string key = "launchpad_menu_" + m_Item->iOSBundleId + "_app_";
    title->SetText(Localize(key + "name"));
    age->SetText(Localize("launchpad_menu_age", {m_Item->ageSpan}));
    body->SetText(Localize(key + "description"));
    quote->SetQuote(Localize(key + "quote_author"), Localize(key + "quote_text"));
}

}  // namespace hub
