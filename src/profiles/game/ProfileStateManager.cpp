#include "profiles/game/ProfileStateManager.h"

#include <fmt/core.h>

#include "engine/core/Json.h"
#include "framework/core/BuildEnv.h"
#include "framework/persistence/IFullDataStorage.h"
#include "levels/ProgressionManager.h"

namespace profiles {

using namespace engine;
using namespace framework;
namespace Field = Constants::MetadataField;

// --- The commit

ProfileStateManager::Commit::Commit(const DataPersistenceObjectModel& model)
    : profiles::Commit(JsonUtilitySerializor().Serialize(model.ToJson()), GetMetadata(model)) {}

MetadataMap ProfileStateManager::Commit::GetMetadata(const DataPersistenceObjectModel& model) {
    const auto progression = ProfileProgressionCalculator::Compute(model);
    return {{Field::AppVersion, BuildEnv::GetBuildVersion()},
            {Field::DataGeneration, std::to_string(progression.generation)},
            {Field::DataFormatInt, "1"},
            {progressionKey, ToJsonText(progression)}};
}

int ProfileStateManager::Commit::GetIntValueFromMetadata(std::string_view key, const MetadataMap& metadata) {
    return metadata.Contains(key) ? GetInteger(MetadataHolder(metadata), key) : -1;
}

int ProfileStateManager::Commit::Generation() const {
    return GetIntValueFromMetadata(Field::DataGeneration, Metadata());
}

ProfileProgression ProfileStateManager::Commit::ProfileProgression() const {
    const MetadataMap::Value* const text = Metadata().Find(progressionKey);
    if (!text || !text->value_or("").starts_with('{')) return {};
    return FromJsonText<profiles::ProfileProgression>(**text);
}

Comparison ProfileStateManager::Commit::CompareTo(const ICommit& remote) const {
    const Commit other{profiles::Commit(remote.Metadata())};
    if (Generation() != other.Generation()) return HigherWins(Generation(), other.Generation());
    return HigherWins(ProfileProgression().levelsComplete, other.ProfileProgression().levelsComplete);
}

Difference ProfileStateManager::Commit::DifferenceFrom(const ICommit& remote) const {
    const auto parse = [](const ICommit& commit) {
        return DataPersistenceObjectModel::FromJson(JsonUtilitySerializor().Deserialize(commit.Data()));
    };
    Difference difference = profiles::Commit::DifferenceFrom(remote);
    if (Data() == remote.Data()) return difference;
    const bool isTheirsNewer = difference.localLacks;
    DataPersistenceObjectModel theirs;
    try {
        theirs = parse(remote);
    } catch (const FormatError&) {
        if (isTheirsNewer) throw;
        return {.remoteLacks = true};
    }
    if (isTheirsNewer && CompareTo(Commit(theirs)) == Comparison::LocalIsNewer) {
        throw FormatError("The copy holds less progress than its metadata says, and less than the local save");
    }

    DataPersistenceObjectModel ours = parse(*this);
    const auto ourWins = ProfileProgressionCalculator::Find(ours);
    const auto theirWins = ProfileProgressionCalculator::Find(theirs);
    if (ourWins->generation != theirWins->generation) return difference;

    const auto allWins = std::make_shared<levels::Progression>(*ourWins);
    difference.localLacks |= allWins->TakeWinsOf(*theirWins);
    difference.remoteLacks |= levels::Progression(*theirWins).TakeWinsOf(*ourWins);
    if (difference.localLacks && difference.remoteLacks) {
        DataPersistenceObjectModel& newer = isTheirsNewer ? theirs : ours;
        newer.GetData()[levels::ProgressionManager::StorageKey] = allWins;
        difference.joined = std::make_shared<Commit>(newer);
    }
    return difference;
}

// --- The factory

ProfileStateManager::Factory::Factory(SavePathOf savePathOf, IProfileSessionManager& profileSessionManager,
                                      IDataStorageManager& dataStorageManager, const ISerializor& serializer)
    : m_SavePathOf(std::move(savePathOf)),
      m_ProfileSessionManager(profileSessionManager),
      m_DataStorageManager(dataStorageManager),
      m_Serializer(serializer) {}

ProfileStateManagerPtr ProfileStateManager::Factory::Create(const ProfilePtr& profile) {
    return std::make_shared<ProfileStateManager>(
        m_SavePathOf(profile->Id()), m_ProfileSessionManager.GetOrCreate(profile), m_DataStorageManager, m_Serializer);
}

// --- The manager

ProfileStateManager::ProfileStateManager(std::filesystem::path savePath, ProfileSessionPtr profileSession,
                                         IDataStorageManager& dataStorageManager, const ISerializor& serializer)
    : m_Save(std::move(savePath)),
      m_ProfileSession(std::move(profileSession)),
      m_DataStorageManager(dataStorageManager),
      m_Serializer(serializer),
      m_OnPersisted(dataStorageManager.onDataModelPersisted.Subscribe(
          [this](const std::string& id, IFullDataStorage& store) { OnStateChanged(id, store); })) {}

CommitPtr ProfileStateManager::GetState() {
    // A paused game may hold levels that it would write only later, over a pulled save or after a logout.
    if (OpenStore() && !m_ProfileSession->IsPlaying()) m_DataStorageManager.PersistChanges();
    FileText text = ReadFile();
    if (!m_Commit || text != m_CommittedText) {
        m_Commit = std::make_shared<Commit>(ParseOrSetAside(text));
        m_CommittedText = std::move(text);
    }
    return m_Commit;
}

void ProfileStateManager::SetState(CommitPtr commit) {
    commit ? Restore(*commit) : Forget();
}

void ProfileStateManager::UpdateState(const CommitPtr& commit) {
    m_CommittedText = ReadFile();
    m_Commit = std::make_shared<Commit>(*commit);
    m_Commits.Next(commit);
}

void ProfileStateManager::Restore(const ICommit& commit) {
    // First, so that nobody interrupts a child's game for a copy that can't be used.
    Parse(commit.Data());
    const ProfilePtr& profile = m_ProfileSession->Profile();
    if (m_ProfileSession->IsPlaying()) {
        throw ProfileStateSynchronizationException(profile, "unable to restore commit during profile play session");
    }
    m_Save.Write(commit.Data());
    m_Commit = std::make_shared<Commit>(commit);
    m_CommittedText = commit.Data();
    // Else the next key that the old game sets would bring all of its old save back.
    if (IFullDataStorage* const store = OpenStore()) store->Load();
    Log::Info(fmt::format("===> Profile {} State set from cloud", profile->ToString()));
}

void ProfileStateManager::Forget() {
    Log::Info(fmt::format("===> Profile {} State reset", m_ProfileSession->Profile()->ToString()));
    m_Commit = nullptr;
    std::error_code failure;
    std::filesystem::remove(m_Save.Path(), failure);
    if (failure) throw IOError(fmt::format("Could not delete {}: {}", m_Save.Path().string(), failure.message()));
}

void ProfileStateManager::OnStateChanged(const std::string& storeId, const IFullDataStorage& store) {
    if (storeId != m_ProfileSession->Profile()->Id() || !m_ProfileSession->IsPlaying()) return;
    DataPersistenceObjectModel model;
    for (const std::string& key : store.GetAllKeys()) model.GetData()[key] = store.Get(key);
    UpdateState(std::make_shared<Commit>(model));
}

IFullDataStorage* ProfileStateManager::OpenStore() const {
    return m_DataStorageManager.Get(m_ProfileSession->Profile()->Id());
}

ProfileStateManager::FileText ProfileStateManager::ReadFile() const {
    try {
        return m_Save.Read();
    } catch (const FileNotFoundError&) {
    } catch (const FolderNotFoundError&) {
    }
    return std::nullopt;
}

DataPersistenceObjectModel ProfileStateManager::Parse(std::string_view text) const {
    return DataPersistenceObjectModel::FromJson(m_Serializer.Deserialize(text));
}

// A broken file must keep no child out of the game, and as an empty save it lets the cloud's good copy win.
DataPersistenceObjectModel ProfileStateManager::ParseOrSetAside(const FileText& text) const {
    try {
        if (text) return Parse(*text);
    } catch (const FormatError& error) {
        Log::Exception(error, "reading " + m_Save.Path().filename().string());
        Guarded("setting a malformed save aside", [this] { m_Save.SetAside(); });
    }
    return {};
}

}  // namespace profiles
