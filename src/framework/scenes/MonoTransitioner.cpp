#include "framework/scenes/MonoTransitioner.h"

namespace framework {

using namespace engine;

namespace {

class SharedTransitioner final : public ITransitioner {
public:
    explicit SharedTransitioner(MonoTransitioner& cover) : m_Cover(cover) {}

    Task<> Intro(CancellationToken token) override { return m_Cover ? m_Cover->Intro(token) : CompletedTask(); }
    Task<> Outro(CancellationToken token) override { return m_Cover ? m_Cover->Outro(token) : CompletedTask(); }
    void Dispose() override {
        if (m_Cover) m_Cover->Dispose();
    }

private:
    Ref<MonoTransitioner> m_Cover;
};

}  // namespace

std::shared_ptr<ITransitioner> MonoTransitioner::Share() {
    return std::make_shared<SharedTransitioner>(*this);
}

}  // namespace framework
