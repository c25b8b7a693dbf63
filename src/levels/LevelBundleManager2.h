#pragma once

#include "levels/ILevelBundleManager.h"

namespace levels {

// The three bundles that ship with the game: a taster, the game itself, and the practice chapters.
// It starts on the game itself. Files are read anew each time.
class LevelBundleManager2 final : public ILevelBundleManager {
public:
    static constexpr std::string_view kDefaultKey = "AppCV2";
    static constexpr std::string_view kPracticeKey = "Practice";

    static std::string GetDefaultBundleKey() { return std::string(kDefaultKey); }
    // The bundle's folder among the resources. An unknown key raises an error.
    static std::string_view FolderOf(std::string_view key);

    engine::Event<const std::string&>& OnLevelBundleChange() override { return m_OnLevelBundleChange; }
    std::vector<std::string> GetLevelBundleKeys() const override;
    std::string GetCurrentLevelBundleKey() const override;
    bool IsPractice() const override { return m_CurrentLevelBundle == kPracticeKey; }
    std::string LoadChapterBankData() const override { return ReadFileText("ChapterBk"); }
    std::string ReadChapterText(std::string_view fileName) const override { return ReadFileText(fileName); }
    std::string ReadFileText(std::string_view fileName) const;

    void SetLevelBundle(std::string_view key);
    void SetLevelBundleOrDefault(std::string_view key) override;
    std::string NextLevelBundle() override;
    void SwitchToPractice() override { m_UseBonusBundle = true; }
    void SwitchToDefault() override { m_UseBonusBundle = false; }

private:
    engine::Event<const std::string&> m_OnLevelBundleChange;
    std::string m_CurrentLevelBundle{kDefaultKey};
    bool m_UseBonusBundle = false;
};

}  // namespace levels
