#pragma once

#include <concepts>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Errors.h"
#include "engine/core/Record.h"
#include "engine/tasks/Owner.h"
#include "engine/tasks/Task.h"
#include "framework/core/Result.h"
#include "framework/persistence/IDataStorage.h"

namespace framework {
class IAnalytics;
}

namespace hub {

// Named values that the maker changes from afar. Each keeps the kind that it has in the answer.
struct SplitToolResponse {
    struct Result {
        std::string message;
        int code = 0;
        ENGINE_FIELDS(message, code)
    };

    // The text of an object or a list.
    struct Document {
        std::string json;
        bool isObject = false;
    };
    using Value = std::variant<std::monostate, std::string, std::int64_t, double, bool, Document>;
    using Values = std::vector<std::pair<std::string, Value>>;

    // None for an empty text and for a null; anything else that is no such document is a FormatError.
    static std::optional<SplitToolResponse> FromJson(std::string_view text);

    // None when there is no such value.
    const Value* Find(std::string_view key) const;
    void Set(const std::string& key, Value value);

    Result result;
    // In their order.
    std::optional<Values> Content;
};

// The remote configuration and its experiments, for this user, language and store. The newest answer counts, and is
// kept for a start without a network. It asks for nothing by itself, and no failure of the server reaches a caller.
class SplitToolService : public engine::Owner {
public:
    static constexpr char CacheStorageKey[] = "SplitToolResponse";

    // Both must outlive it.
    SplitToolService(framework::IDataStorage& dataStorage, framework::IAnalytics& analytics)
        : m_DataStorage(dataStorage), m_Analytics(analytics) {}
    ~SplitToolService() { End(); }

    // Always asks the server.
    engine::Task<> FetchData();
    // The newest answer, else that of an earlier run, else none.
    engine::Task<std::optional<SplitToolResponse>> GetSplitToolData(bool allowServerFetch);
    // Only from an answer of this run. Numbers are std::int64_t or double, as the server has written them, and an
    // object is read as a record; nothing else is converted.
    template <class M>
    engine::Task<framework::Result<M>> Get(std::string key, bool allowFetch);
    // "Value not found" when there is none, and none for a null. It asks no server.
    std::optional<std::string> GetSplitToolString(const std::string& key) const;
    // For this run, also over what later answers say. Without an answer it does nothing.
    void SetCustomValue(const std::string& key, const std::string& value);

private:
    using Value = SplitToolResponse::Value;

    template <class M>
    static M Convert(const Value& value);
    engine::Task<Value> Read(std::string key, bool allowFetch);
    void ExtractAndStoreSplitResponse(const std::string& body);

    framework::IDataStorage& m_DataStorage;
    framework::IAnalytics& m_Analytics;
    std::optional<SplitToolResponse> m_ToolResponse;
    std::map<std::string, std::string> m_CustomValuesCache;
};

template <class M>
engine::Task<framework::Result<M>> SplitToolService::Get(std::string key, bool allowFetch) {
    try {
        co_return Convert<M>(co_await Read(key, allowFetch));
    } catch (const engine::Error&) {
        co_return std::current_exception();
    }
}

template <class M>
M SplitToolService::Convert(const Value& value) {
    const auto* const document = std::get_if<SplitToolResponse::Document>(&value);
    if (document && document->isObject) return engine::FromJsonText<M>(document->json);
    constexpr bool kIsPlain = std::same_as<M, std::string> || std::same_as<M, std::int64_t> ||
                              std::same_as<M, double> || std::same_as<M, bool>;
    if constexpr (kIsPlain) {
        if (const M* const found = std::get_if<M>(&value)) return *found;
    }
    throw engine::InvalidCastError("The remote configuration has another kind of value there");
}

}  // namespace hub
