#pragma once

#include "gui/menu/Menu.h"

namespace levels {
class ChapterManager;
}

namespace shell {

// A screen of the second edition. No menu of the first leads to one; once one has been opened, that edition runs.
// Its pictures are made for 4:3, so it stands between bars in a wider window.
class OrvelMenu : public gui::Menu {
public:
    void Inject(engine::Container& container) override;

protected:
    // A screen that has a set-up of its own calls this first.
    void InternalAwake() override;
    void InternalOnDestroy() override;

    int CurrentIsland() const;
    void LoadLevelMap();

    engine::Container* m_Services = nullptr;
    levels::ChapterManager* m_Chapters = nullptr;
    std::string m_BundleKey;
};

// "ScMenuLevel3_CV2" for the index 2.
std::string LevelMapScene(int chapterIndex);
// For a picture of its own size with its corner there. Both are in reference units, y down.
void DrawAt(engine::Vector2 corner, const engine::Texture* picture);
// The child's marker, with its tip there.
void DrawPawn(engine::Vector2 foot);

}  // namespace shell
