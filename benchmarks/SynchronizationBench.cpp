#include <benchmark/benchmark.h>

#include "engine/support/TestBench.h"
#include "profiles/game/support/Device.h"
#include "profiles/model/ProfileManagerStorer.h"
#include "profiles/support/WebCloud.h"
#include "standin/CloudStandIn.h"
#include "standin/StandIn.h"

namespace {

using namespace engine;
using namespace profiles;
using test::Device;

constexpr int kLevelsWon = 30;

// A teacher's tablet on which every child has played, and a new one. Each child has two documents. The cloud is the
// stand-in, called without a socket; its time is counted too. The saves are in memory: a disk adds its flushes.
struct School {
    explicit School(std::int64_t count) : used(MakeDevice("used", count)), fresh(MakeDevice("fresh", count)) {
        world.Add<standin::CloudStandIn>();
        bench.Serve(std::ref(world));
        for (const ProfilePtr& child : used.list.Profiles()) used.PlayAndWin(child, kLevelsWon);
    }

    Device MakeDevice(const std::string& name, std::int64_t count) {
        std::vector<ProfilePtr> children;
        while (count-- > 0) children.push_back(std::make_shared<Profile>(std::to_string(count), "Child"));
        const auto cloud = std::make_shared<test::WebCloud>(world.GetTokens().Issue("teacher"), "https://cloud.test");
        return Device(folder / name, cloud, children, Device::Documents::SaveAndMetadata);
    }

    void Synchronize(Device& device) { bench.Await(device.list.Synchronize({})); }

    // Also counts what the blob store is asked for each child.
    void Measure(benchmark::State& state, Device& device) {
        const std::size_t before = bench.Requests().size();
        for ([[maybe_unused]] auto _ : state) Synchronize(device);
        std::map<std::string, double> calls;
        for (const WebRequest& request : bench.Requests() | std::views::drop(before)) {
            if (request.url.find("/store/saves/") != std::string::npos) ++calls[request.method];
        }
        state.counters["looks"] = calls["HEAD"] / device.list.Count();
        state.counters["downloads"] = calls["GET"] / device.list.Count();
        state.counters["uploads"] = calls["PUT"] / device.list.Count();
    }

    test::TestBench bench;
    standin::StandIn world;
    test::ScratchFolder folder;
    Device used;
    Device fresh;
};

// Budget for each of the three: 3 s for 300 children, and ten times its own time for 3000.
void OfChildren(benchmark::internal::Benchmark* benchmark) {
    benchmark->Arg(300)->Arg(3000)->Iterations(1)->Unit(benchmark::kMillisecond);
}

void SynchronizeToAnEmptyCloud(benchmark::State& state) {
    School school(state.range());
    school.Measure(state, school.used);
}
BENCHMARK(SynchronizeToAnEmptyCloud)->Apply(OfChildren);

void SynchronizeToANewDevice(benchmark::State& state) {
    School school(state.range());
    school.Synchronize(school.used);
    // Its list begins empty, and is stored at each change, as a host's is.
    const framework::JsonUtilitySerializor serializer;
    framework::FileBaseStorageWithId store(serializer, school.folder / "list.json", "list");
    ProfileManagerStorer storer(school.fresh.list, store);
    storer.Initialize();
    school.Measure(state, school.fresh);
}
BENCHMARK(SynchronizeToANewDevice)->Apply(OfChildren);

// Two looks, one for each document, and no transfer.
void SynchronizeChildrenInStep(benchmark::State& state) {
    School school(state.range());
    school.Synchronize(school.used);
    school.Synchronize(school.fresh);
    school.Measure(state, school.fresh);
}
BENCHMARK(SynchronizeChildrenInStep)->Apply(OfChildren);

}  // namespace
