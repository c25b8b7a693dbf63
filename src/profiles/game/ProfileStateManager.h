#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/files/SaveFile.h"
#include "engine/tasks/Subject.h"
#include "framework/persistence/IDataStorageManager.h"
#include "framework/persistence/Serializors.h"
#include "profiles/game/ProfileProgression.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/IProfileStateManager.h"

namespace profiles {

// A child's save file as a commit. Commits flow out while the child plays, and in only while it doesn't.
// The file is the truth, since others write it too. A child without a readable one has an empty commit, never none.
class ProfileStateManager : public IProfileStateManager {
public:
    // The higher generation wins, so that a reset reaches the other devices; within one, more won levels, and then it
    // takes along what only the other copy has won.
    class Commit : public profiles::Commit {
    public:
        static constexpr char progressionKey[] = "progression";

        explicit Commit(const framework::DataPersistenceObjectModel& model);
        explicit Commit(const ICommit& commit) : profiles::Commit(commit.Data(), commit.Metadata()) {}

        static MetadataMap GetMetadata(const framework::DataPersistenceObjectModel& model);
        // -1 for a missing key. What is no whole number is a FormatError.
        static int GetIntValueFromMetadata(std::string_view key, const MetadataMap& metadata);

        int Generation() const;
        // All zeros when the metadata doesn't say.
        profiles::ProfileProgression ProfileProgression() const;
        Comparison CompareTo(const ICommit& remote) const override;
        bool CanJoin() const override { return true; }
        // A newer copy that can't be read, or holds less than it claims, is a FormatError. Any other lacks everything.
        Difference DifferenceFrom(const ICommit& remote) const override;
    };

    // Makes a new manager each time, on the profile's session. What it is given must outlive them all.
    class Factory : public IProfileStateManagerFactory {
    public:
        using SavePathOf = std::function<std::filesystem::path(const std::string& profileId)>;

        Factory(SavePathOf savePathOf, IProfileSessionManager& profileSessionManager,
                framework::IDataStorageManager& dataStorageManager, const framework::ISerializor& serializer);

        ProfileStateManagerPtr Create(const ProfilePtr& profile) override;

    private:
        SavePathOf m_SavePathOf;
        IProfileSessionManager& m_ProfileSessionManager;
        framework::IDataStorageManager& m_DataStorageManager;
        const framework::ISerializor& m_Serializer;
    };

    ProfileStateManager(std::filesystem::path savePath, ProfileSessionPtr profileSession,
                        framework::IDataStorageManager& dataStorageManager, const framework::ISerializor& serializer);

    CommitPtr GetState() override;
    engine::Stream<CommitPtr> Commits() override { return m_Commits; }

    // Fails while the child plays, and with a FormatError for a commit that is no save.
    void SetState(CommitPtr commit) override;
    // Takes it as the state of the file as it is now, and tells the observers.
    void UpdateState(const CommitPtr& commit);
    void Dispose() override { m_OnPersisted.Cancel(); }

private:
    // None for a missing file.
    using FileText = std::optional<std::string>;

    // None unless the game is loaded for this child.
    framework::IFullDataStorage* OpenStore() const;
    FileText ReadFile() const;
    framework::DataPersistenceObjectModel Parse(std::string_view text) const;
    framework::DataPersistenceObjectModel ParseOrSetAside(const FileText& text) const;
    void Restore(const ICommit& commit);
    void Forget();
    void OnStateChanged(const std::string& storeId, const framework::IFullDataStorage& store);

    mutable engine::SaveFile m_Save;  // Reading may set it aside.
    ProfileSessionPtr m_ProfileSession;
    framework::IDataStorageManager& m_DataStorageManager;
    const framework::ISerializor& m_Serializer;
    std::shared_ptr<const Commit> m_Commit;
    // What the file held when that commit was made. Its time and size would miss two writes within one tick.
    FileText m_CommittedText;
    engine::Subject<CommitPtr> m_Commits;
    engine::Subscription m_OnPersisted;
};

}  // namespace profiles
