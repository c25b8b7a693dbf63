/*
 * Runs one device's part in a profile test and reads how far its save files have come. Play opens
 * a child's store and loads the progression that Win and Reset change, so it must come before them
 * and before Quit. Each change edits that shared object and then sets it in the store again under
 * the same key. Rank takes its numbers from the raw text of a save.
 */
#include "profiles/game/support/Device.h"

#include <cstdlib>

#include "engine/files/Files.h"
#include "framework/persistence/DataStorageRecoveryExtensions.h"
#include "levels/ProgressionManager.h"
#include "profiles/sync/ProfileMetadataCloudSynchronizer.h"
#include "profiles/sync/ProfileStateCloudSynchronizer.h"

namespace test {

using namespace engine;
using namespace framework;
using namespace profiles;
namespace fs = std::filesystem;

// The check of both ends makes a save that was cut short throw instead of ranking low. Generation
// is declared before won and so compares first: generation 1 with no wins outranks generation 0
// with nine.
Rank Rank::Of(const std::string& save) {
    if (!save.starts_with("{\"dataKeys\"") || !save.ends_with("]}")) throw FormatError("Not a whole save");
    constexpr std::string_view kGeneration = "\"generation\":";
    constexpr std::string_view kWon = "\"stars\":3,\"lockState\":0";
    Rank rank;
    // atoi stops at the first character that is not a digit, so "generation":12, gives 12. Without
    // the key the generation stays 0.
    if (const auto at = save.find(kGeneration); at != save.npos)
        rank.generation = std::atoi(&save[at + kGeneration.size()]);
    for (auto at = save.find(kWon); at != save.npos; at = save.find(kWon, at + 1)) ++rank.won;
    return rank;
}

Rank Rank::OfFile(const fs::path& path) {
    return fs::exists(path) ? Of(Files::Read(path)) : Rank();
}

std::ostream& operator<<(std::ostream& out, const Rank& rank) {
    return out << rank.won << " levels of generation " << rank.generation;
}

// The lambda keeps this, so a Device must stay where it was built. MakeFactory reads
// stateManagers, which must therefore stay declared before synchronizers.
Device::Device(fs::path folder, CloudServicePtr cloud, std::vector<ProfilePtr> children, Documents documents)
    : m_Folder(std::move(folder)),
      m_List(children),
      m_Service(children, 0),
      stateManagers(std::make_shared<ProfileStateManager::Factory>(
          [this](const std::string& id) { return SavePath(id); }, sessions, m_Stores, m_Serializer)),
      synchronizers(MakeFactory(cloud, documents)) {
    sessions.Initialize();
}

// Call Quit before playing again: the assignment destroys the previous store, and only Quit
// removes that one from m_Stores.
void Device::Play(const ProfilePtr& child) {
    sessions.Start(child).Result();
    m_Store = std::make_unique<FileBaseStorageWithId>(m_Serializer, SavePath(child->Id()), child->Id());
    m_Stores.InitializeAndAdd(*m_Store, child->Id());
    m_Progression = GetOrCreateSafe<levels::Progression>(*m_Store, levels::ProgressionManager::StorageKey);
}

void Device::Win(int levels) {
    // Each new level is named after the count so far: with "0" and "1" present, Win(2) adds "2"
    // and "3".
    auto& won = m_Progression->GetOrCreateBundle("Main").GetOrCreateChapter(0).levels;
    while (levels-- > 0) won.push_back({std::to_string(won.size()), 3, levels::LockState::Won});
    m_Store->Set(levels::ProgressionManager::StorageKey, m_Progression);
}

void Device::Win(const std::string& level, int stars) {
    auto& record = m_Progression->GetOrCreateBundle("Main").GetOrCreateChapter(0).GetOrCreateLevel(level);
    // The better result is kept: one star after three leaves three.
    record = {level, std::max(record.stars, stars), levels::LockState::Won};
    m_Store->Set(levels::ProgressionManager::StorageKey, m_Progression);
}

void Device::Reset() {
    ++m_Progression->generation;
    m_Progression->bundles.clear();
    m_Store->Set(levels::ProgressionManager::StorageKey, m_Progression);
}

void Device::Quit() {
    // The store must still exist while it is removed, so the pointer is cleared afterwards.
    m_Stores.Remove(*m_Store);
    m_Store = nullptr;
    sessions.TearDownAll().Result();
}

void Device::PlayAndWin(const ProfilePtr& child, int levels) {
    Play(child);
    Win(levels);
    Quit();
}

std::shared_ptr<IProfileSynchronizerFactory> Device::MakeFactory(const CloudServicePtr& cloud,
                                                                 Documents documents) const {
    ProfileSynchronizerFactory::Factories factories{
        std::make_shared<ProfileStateSynchronizerFactory>(cloud, stateManagers)};
    if (documents == Documents::SaveAndMetadata)
        factories.push_back(std::make_shared<ProfileDataSynchronizerFactory>(cloud));
    return std::make_shared<ProfileSynchronizerFactory>(factories);
}

ScratchFolder::ScratchFolder() {
    for (const fs::path& place : {fs::path("/dev/shm"), fs::temp_directory_path()}) {
        // mkdtemp writes the real name over the X's in the pattern itself. If the first place
        // fails, the second is tried.
        if (std::string pattern = place / "duzavur-test-XXXXXX"; mkdtemp(pattern.data())) {
            m_Path = pattern;
            return;
        }
    }
    throw IOError("Cannot make a scratch folder");
}

ScratchFolder::~ScratchFolder() {
    std::error_code ignored;
    // The error code keeps a failed removal from throwing out of the destructor, which would end
    // the program.
    fs::remove_all(m_Path, ignored);
}

}  // namespace test
