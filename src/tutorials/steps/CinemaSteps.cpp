// Short scenes between cinema bars, during which the player can only watch.

#include "actions/Compose.h"
#include "board/animations/ActionXTransformation.h"
#include "board/animations/CinemaActions.h"
#include "board/scenery/PlayScenery.h"
#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/Texture.h"
#include "gui/screen/GUIUtility.h"
#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace board;
using namespace equation;

using namespace actions;
using engine::GUITexture;
using engine::Texture;

// Under the board. The scene goes on meanwhile.
ActionPtr Say(std::string key, float seconds) {
    // The top edge lies 180 units above the bottom of the reference screen: at a height of 768
    // that is 588.
    const Speech speech{.key = std::move(key),
                        .duration = seconds,
                        .top = gui::GUIUtility::IpadScreen().y - 180,
                        .fontSize = 4,
                        .border = 5};
    return Make<ActionAvatarSpeak>(speech, ActionAvatarSpeak::Ends::AtOnce, ActionAvatarSpeak::Avatar::Hidden);
}

// The place with one board, which the player knows, fades into the one with two. It plays once, also after an undo.
class MthTuto2SeeBothSide final : public MthTutoBase {
public:
    MthTuto2SeeBothSide() : MthTutoBase(Type::InGameInfo) {
        // The later steps of the scene use the picture without asking, so a missing one has to
        // stop the step here. The picture is made opaque in the constructor, before the scene
        // starts, so that it already covers the board when the bars come in.
        if (!m_TheFondFade) throw engine::MissingObjectError("The scene has no FondFade");
        m_TheFondFade->texture = Texture::Load("Images/fond/Fond6a");
        m_TheFondFade->color = GUITexture::kPlainColor.WithAlpha(1);
        m_TheFondFade->SetEnabled(true);
    }

    void StartAction() override { m_ActSerie->StartAction(); }

    bool DoAction() override {
        if (m_ActSerie->DoAction()) return true;
        // The step cleans up after itself when the series runs out. EndAction may still be called
        // again, since it only sets the same values once more.
        EndAction();
        return false;
    }

    void EndAction() override {
        // The constructor has seen the picture, so this is for a reference that has become empty
        // since.
        if (!m_TheFondFade) return;
        m_TheFondFade->color.a = 0;
        m_TheFondFade->SetEnabled(false);
    }

private:
    static constexpr float kFadeSeconds = 3;

    bool FadeBackdrop() {
        // Alpha falls from 1 to 0 in 3 s whatever the frame rate: a frame of 1/60 s takes off
        // 1/180. The answer true keeps the While going, and the series moves on once nothing is
        // left to see.
        m_TheFondFade->color.a -= engine::Time::DeltaTime() / kFadeSeconds;
        return m_TheFondFade->color.a > 0;
    }

    engine::Ref<GUITexture> m_TheFondFade = FindScreenPicture(SceneryName::kBackgroundFade);
    ActionPtr m_ActSerie = Serie({
        Make<ActionCineStartAppear>(),
        While([this] { return FadeBackdrop(); }),
        Wait(1),
        Say("Tuto2.SeeOtherSide", 6),
        Make<ActionCineStartDisappear>(false),
    });
};

// Every box turns into the letter x, and stays one. The stored first line has boxes, so an undo plays it again.
class MthTutoXTransformation final : public MthTutoBase {
public:
    MthTutoXTransformation() : MthTutoBase(Type::InGameInfo) {}

    void StartAction() override {
        // Built at each start rather than once, because the boxes have to be those on the board at
        // that moment. The empty series comes first, so that a start without boxes doesn't leave
        // an earlier scene in place.
        m_ActSerie = Serie();
        const auto transformations = Parallel();
        for (Card* box : LevelFunc::FindAllX()) {
            transformations->AddAction(Make<ActionXTransformation>(Cast<CardElementString>(box), 1,
                                                                   Texture::Load("Images/CartesT/XPos_t"), 2,
                                                                   ActionXTransformation::Outcome::StayTransformed));
        }
        // Without a box the scene is skipped as a whole, and no bars come up to block the input.
        if (transformations->GetNbAction() == 0) return;
        // The speech doesn't hold up the series, so the boxes begin to change 1.5 s after it
        // appears, while its 4 s are still running. They all change together, and the bars leave
        // when the last one is done.
        m_ActSerie = Serie({
            Make<ActionCineStartAppear>(),
            Wait(2),
            Say("Tuto2.TransformX", 4),
            Wait(1.5f),
            transformations,
            Make<ActionCineStartDisappear>(true),
        });
        m_ActSerie->StartAction();
    }

    bool DoAction() override { return m_ActSerie->DoAction(); }
    bool OnGUI() override { return m_ActSerie->OnGUI(); }
    // If the scene is cut short, MthTutoMgr::EndTuto sends the bars away.
    void EndAction() override {}

private:
    ActionPtr m_ActSerie = Serie();
};

// MthTutoMgr::StartTuto gets a step by this name, so a changed name has to change wherever the
// tutorial is asked for.
const TutoRegistration<MthTuto2SeeBothSide> seeBothSide{"MthTuto2SeeBothSide"};
const TutoRegistration<MthTutoXTransformation> xTransformation{"MthTutoXTransformation"};

}  // namespace
}  // namespace tutorials
