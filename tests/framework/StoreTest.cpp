/*
 * Follows stored objects from a keyed store down to the disk and up to the manager that decides
 * when to write. A store turns its keys and values into one JSON document, and a storer reads and
 * writes that document. The first fixture works on a real file and opens a second store on the
 * same path to see what has been saved. The manager's fixture swaps the file for a disk that
 * counts its writes and fails on request, so that moments, retries and removal can be checked by
 * number.
 */
#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"
#include "framework/persistence/DataPersistence.h"
#include "framework/persistence/DataStorageManager.h"
#include "framework/persistence/DataStorageManagerScriptableProxy.h"
#include "framework/persistence/DataStorageRecoveryExtensions.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"

namespace {

using namespace engine;
using namespace framework;
using namespace testing;
namespace fs = std::filesystem;

struct Score : StoredObject {
    static Score FromJson(const Json& data) {
        Score score;
        score.stars = data.at("stars").get<int>();
        return score;
    }
    Json ToJson() const override { return {{"stars", stars}}; }

    int stars = 0;
};
// These strings appear as class and namespace in the saved document, so files already written
// depend on them.
const StoredType<Score> storedScore{"Score", "Tests"};

class Store : public Test {
protected:
    // A second store on the same file knows only what was saved, not what the first one still
    // holds in memory.
    FileBaseStorageWithId Reopened() {
        FileBaseStorageWithId other(serializer, path, "app");
        other.Load();
        return other;
    }

    test::TestBench bench;
    // The order of these members matters: the path needs the bench's folder, and the store needs
    // both the path and the serializer.
    const fs::path path = bench.UserFolder() / "data" / "app.json";
    JsonUtilitySerializor serializer;
    FileBaseStorageWithId store{serializer, path, "app"};
};

TEST_F(Store, ItsHooksSeeEachSaveAndLoadAndMayStopOne) {
    std::string story;
    store.OnDataChanged.Add(bench, [&](IFullDataStorage&) { story += "changed, "; });
    // Adds "saved" only if the file already holds the given text, which proves that the hook runs
    // after the write.
    store.OnDataSaved.Add(bench,
                          [&](auto&, const std::string& text) { story += text == Files::Read(path) ? "saved, " : ""; });
    store.OnCheckConsistency = [&](const DataPersistenceObjectModel& model, const std::string& when) {
        // Throwing from the check is how a hook stops a save. It runs before the file is touched,
        // so the earlier content survives.
        if (model.GetData().contains("bad")) throw InvalidOperationError();
        story += when + ", ";
    };
    store.NotifyModelChanged();
    store.Save();
    store.Load();
    EXPECT_EQ(story, "changed, Pre Save, saved, Post Load, ");
    store.SetString("bad", "");
    EXPECT_THROW(store.Save(), InvalidOperationError);
    EXPECT_FALSE(Reopened().HasKey("bad"));
}

TEST_F(Store, AStreamingStorerNeedsTheGeneralSerializer) {
    constexpr auto kStreaming = ObjectFileStorer::Reading::Streaming;
    // The combination is refused when the storer is made, not at the first read.
    EXPECT_THROW(ObjectFileStorer(serializer, path, kStreaming), InvalidOperationError);
    const JsonSerializor general;
    ObjectFileStorer storer(general, path, kStreaming);
    // No file exists yet, which is an IOError. A file with broken content, as at the end of this
    // test, is a FormatError.
    EXPECT_THROW(storer.LoadObject(), IOError);
    // In this mode the callback for the written text must not be called.
    storer.SaveObject({{"stars", 3}}, [](const std::string&) { ADD_FAILURE(); });
    EXPECT_EQ(storer.LoadObject().at("stars"), 3);
    Files::WriteSafely(path, "{");
    EXPECT_THROW(storer.LoadObject(), FormatError);
}

// Players' disks and the cloud hold this form.
TEST_F(Store, TheDocumentKeepsItsForm) {
    store.Save();
    EXPECT_EQ(Files::Read(path), R"({"dataKeys":[],"dataValues":[],"references":[]})");

    const auto score = std::make_shared<Score>();
    store.Set("a", score);
    store.Set("b", nullptr);
    store.SetString("c", "text");
    // Changed after Set but before Save, and the file gets the 3: the store holds the shared
    // object itself and writes its state at the time of saving.
    score->stars = 3;
    store.Save();
    // The entries of dataValues are ids into references, numbered from 1 in the order of the keys.
    // Here "a" is 1, "b" is null and has no reference, and "c" is 2. A plain string is wrapped in
    // an object so that it can have a type like any other value.
    EXPECT_EQ(Files::Read(path),
              R"({"dataKeys":["a","b","c"],"dataValues":[1,null,2],"references":[)"
              R"({"id":1,"type":{"class":"Score","namespace":"Tests","module":"Duzavur"},"data":{"stars":3}},)"
              R"({"id":2,"type":{"class":"FileBaseDataStorage/StringWrapper","namespace":"OZRA.Persistence",)"
              R"("module":"Duzavur"},"data":{"wrapped":"text"}}]})");
    EXPECT_EQ(store.Get<Score>("a"), score);
    EXPECT_EQ(Reopened().Get<Score>("a")->stars, 3);
    // A key that holds null reads like one without a text, so the default is returned.
    EXPECT_EQ(Reopened().GetString("b", "default"), "default");
    EXPECT_EQ(Reopened().GetString("c", "default"), "text");
}

TEST_F(Store, AValueOfAnUnknownTypeIsWrittenBackUnchanged) {
    // No type is registered for Pet, so its data must be kept as it came, including the order of
    // "z" before "a" and the null.
    const std::string references = R"("references":[{"id":1,"type":{"class":"Pet","namespace":"Future",)"
                                   R"("module":"Other"},"data":{"z":[1,2.5],"a":null}}]})";
    Files::WriteSafely(path, R"({"dataKeys":["pet","valueless"],"dataValues":[1],)" + references);
    Reopened().Save();
    // The second key had no value at its position and is dropped, which keeps both lists the same
    // length.
    EXPECT_EQ(Files::Read(path), R"({"dataKeys":["pet"],"dataValues":[1],)" + references);
}

TEST_F(Store, AValueOfTheWrongTypeIsLookedForInTheFile) {
    store.SetString("k", "from the file");
    store.Save();
    const auto score = std::make_shared<Score>();
    // Memory now holds a score under "k" while the file still holds the text.
    store.Set("k", score);
    // The value in memory has the wrong type, so the file is read again and its text returned. The
    // next line shows that this does not overwrite the unsaved score.
    EXPECT_EQ(store.GetString("k", "default"), "from the file");
    EXPECT_EQ(store.Get("k"), score) << "what was set since the last save wins in memory";

    // Now the file holds the score too, so reading it again cannot help and the cast fails for
    // good.
    store.Save();
    // Drops the errors logged by the read above, so that the last check sees only those of the
    // failing one.
    bench.TakeErrors();
    EXPECT_THROW(store.GetString("k", "default"), InvalidCastError);
    EXPECT_THAT(bench.TakeErrors(), IsSupersetOf({"Force reload attempting to recover...", "RemainingRetries: 1"}));
}

TEST_F(Store, TheRecoveringReadsStartAfreshAndSaySo) {
    store.Set("null", nullptr);
    store.SetString("text", "no score");
    store.Set("good", std::make_shared<Score>());
    store.Save();
    std::vector<std::string> recovered;
    const OnRecovered<Score> note = [&](const std::string& key, const auto&) { recovered.push_back(key); };

    // All four keys yield an object, but only "null" and "text" are reported, since there
    // something was stored that could not be used. A missing key is an ordinary first use.
    for (const char* key : {"missing", "good", "null", "text"}) EXPECT_TRUE(GetOrCreateSafe<Score>(store, key, note));
    EXPECT_THAT(recovered, ElementsAre("null", "text"));
    EXPECT_TRUE(TryGetSafe<Score>(store, "good").asStored);
    EXPECT_FALSE(TryGetSafe<Score>(store, "null").asStored);
    // Still missing: the object made for it above was returned but not put into the store.
    EXPECT_THROW(GetSafe<Score>(store, "missing"), MissingKeyError);
    EXPECT_THAT(bench.TakeErrors(), IsSupersetOf({HasSubstr("BugFix: null"), HasSubstr("BugFix: corrupted")}));
}

TEST_F(Store, AnUnreadableTextIsNeverQuotedInTheLog) {
    EXPECT_THAT([] { JsonSerializor().Deserialize(R"({"token": "secret)"); },
                ThrowsMessage<FormatError>(Not(HasSubstr("secret"))));
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(Not(HasSubstr("secret"))));
}

TEST_F(Store, PreferenceStoresKeepTheirOwnIndexButOneWipesAll) {
    DataPersistence hub("Hub"), other("Other");
    // Setting "b" twice keeps its first place in the index, and "c" leaves it again, so "b", "a"
    // remain.
    for (const char* key : {"b", "a", "b", "c"}) hub.SetString(key, "");
    hub.DeleteKey("c");
    other.SetString("x", "1");
    bench.Restart();
    EXPECT_THAT(DataPersistence("Hub").GetAllKeys(), ElementsAre("b", "a"));
    EXPECT_EQ(hub.GetString("a", "default"), "");
    // The stores have separate indexes but share the preferences beneath, so clearing one empties
    // the other as well.
    hub.DeleteAll();
    EXPECT_FALSE(other.HasKey("x"));
    EXPECT_THAT(DataPersistence("Other").GetAllKeys(), IsEmpty());
}

// Counts its writes, and fails as often as it is told to.
struct ShakyDisk : IObjectFileStorer {
    std::string ToString() const override { return "disk"; }
    Json LoadObject() override {
        // Reads and writes use up the same counter, and it drops below zero on calls that succeed.
        // A test must therefore set it right before the calls that should fail.
        if (failures-- > 0) throw IOError("shaky");
        return DataPersistenceObjectModel().ToJson();
    }
    void SaveObject(const Json&, const ContentCallback&) override {
        if (failures-- > 0) throw IOError("shaky");
        ++writes;
    }
    void SetAside() override {}

    int failures = 0;
    int writes = 0;
};

class StorageManager : public Test {
protected:
    // The store takes ownership of the disk; view keeps a plain pointer for the test, valid as
    // long as that store lives.
    std::unique_ptr<IObjectFileStorer> NewDisk(ShakyDisk*& view) {
        auto made = std::make_unique<ShakyDisk>();
        view = made.get();
        return made;
    }

    const SceneEntry listed{"Listed", [](Scene&) {}};
    const SceneEntry unlisted{"Unlisted", [](Scene&) {}};
    test::TestBench bench;
    // Must be declared before the stores, whose initialisers fill these pointers.
    ShakyDisk *disk, *otherDisk;
    FileBaseStorageWithId store{NewDisk(disk), "app"}, other{NewDisk(otherDisk), "other"};
    // Declared last, so the manager is destroyed while the stores it points to still exist. The
    // empty delay keeps the retry from waiting.
    DataStorageManager manager{{.persistOnLoadedScenes = {"Listed"}, .retryDelay = {}}, {&store, &other}};
};

TEST_F(StorageManager, WritesWhatChangedOnceAtEachOfItsMoments) {
    manager.Initialize();
    const struct {
        const char* moment;
        std::function<void()> happen;
        int writes;
    } cases[] = {
        {"focus gained", [] { Application::FocusChanged()(true); }, 0},
        {"focus lost", [] { Application::FocusChanged()(false); }, 1},
        {"pause", [] { Application::PauseChanged()(true); }, 1},
        {"quit", [] { Application::Quitting()(); }, 1},
        {"some scene", [] { Scenes::Load("Unlisted"); }, 0},
        {"listed scene", [] { Scenes::Load("Listed"); }, 1},
        {"the end", [&] { manager.LateDispose(); }, 1},
        {"after the end", [] { Scenes::Load("Listed"); }, 0},
    };
    for (const auto& [moment, happen, writes] : cases) {
        disk->writes = 0;
        store.SetString("k", moment);
        // Every moment happens twice for one change, so a count of 1 also says that the second
        // time found nothing left to write. Where 0 is expected the change stays pending, and the
        // next moment that counts writes it along with its own.
        happen();
        happen();
        EXPECT_EQ(disk->writes, writes) << moment;
    }
    EXPECT_EQ(otherDisk->writes, 0);
}

TEST_F(StorageManager, AFailedWriteSparesTheOthersAndIsTriedAgain) {
    manager.Initialize();
    DataStorageManagerScriptableProxy proxy;
    proxy.SetImplementation(&manager);
    std::vector<std::string> persisted;
    proxy.onDataModelPersisted.Add(bench, [&](const std::string& id, IFullDataStorage&) { persisted.push_back(id); });
    // Neither call alters any content, yet both stores count as changed and are written below.
    store.DeleteKey("absent");
    other.DeleteAll();
    disk->failures = 1;
    // The write of "app" fails and is logged without stopping that of "other". The second call
    // writes only "app", which is still marked as changed, hence the order "other", "app".
    proxy.PersistChanges();
    proxy.PersistChanges();
    EXPECT_THAT(persisted, ElementsAre("other", "app"));
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("shaky")));

    proxy.SetDirty("app", true);
    proxy.SetEnabled("app", false);
    proxy.PersistChanges();
    EXPECT_EQ(persisted.size(), 2);
    proxy.SetEnabled("app", true);
    // Without its implementation the proxy does nothing, so the store is enabled and still dirty
    // at the end.
    proxy.Dispose();
    proxy.PersistChanges();
    EXPECT_EQ(persisted.size(), 2);
    EXPECT_TRUE(manager.IsDirty("app"));
}

TEST_F(StorageManager, RemovalWritesAStoreUnlessItIsDisabled) {
    manager.Initialize();
    manager.SetEnabled("app", false);
    manager.Clear("app");
    manager.Clear("other");
    EXPECT_TRUE(manager.IsDirty("app"));
    // Both stores are dirty here. Removal writes the enabled one a last time, while the disabled
    // one is let go unwritten.
    manager.Remove(store);
    manager.Remove(other);
    EXPECT_EQ(disk->writes, 0);
    EXPECT_EQ(otherDisk->writes, 1);
    EXPECT_FALSE(manager.Contains("other"));
}

TEST_F(StorageManager, AFileThatCannotBeReadGetsOneSecondChance) {
    // One failure is made good by the second attempt. Two use up both attempts, so Initialize
    // throws; together that makes the three errors logged.
    disk->failures = 1;
    otherDisk->failures = 2;
    EXPECT_THROW(manager.Initialize(), IOError);
    EXPECT_TRUE(manager.Contains(store));
    EXPECT_FALSE(manager.Contains(other)) << "an empty store would overwrite the file";
    EXPECT_EQ(bench.TakeErrors().size(), 3u);
}

}  // namespace
