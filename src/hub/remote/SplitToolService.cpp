/*
 * Fetches the remote configuration, parses it into named values and answers questions about them.
 * FetchData builds the address from the present user, language and store, and a usable answer goes
 * to m_ToolResponse and, as raw text, to the data storage. The readers work on m_ToolResponse;
 * GetSplitToolData alone falls back to the stored text. Values set by hand lie in
 * m_CustomValuesCache and are laid over each new answer.
 */
#include "hub/remote/SplitToolService.h"

#include <algorithm>
#include <limits>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/os/Platform.h"
#include "engine/web/Web.h"
#include "framework/analytics/IAnalytics.h"
#include "hub/core/BackendSettings.h"
#include "hub/core/RequestBuilder.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilySystemLocaleSelector.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {
namespace {

using namespace engine;
using Value = SplitToolResponse::Value;

// The servers don't agree on its letters.
const Json* FindMember(const Json& object, std::string_view name) {
    // An exact match wins over one that differs in case, whatever their order. The pointer leads
    // into the object, and is good only as long as that lives.
    if (const auto exact = object.find(name); exact != object.end()) return &*exact;
    for (const auto& [key, value] : object.items()) {
        if (EqualsIgnoreCase(key, name)) return &value;
    }
    return nullptr;
}

Value ToValue(const Json& json) {
    using Kind = Json::value_t;
    switch (json.type()) {
    case Kind::string: return json.get<std::string>();
    case Kind::boolean: return json.get<bool>();
    case Kind::number_float: return json.get<double>();
    case Kind::number_unsigned:
        // The parser gives 7 as unsigned and -7 as signed, and both end as std::int64_t. What is
        // too large for that becomes a double, which may lose its last digits, instead of turning
        // negative.
        if (json.get<std::uint64_t>() > std::numeric_limits<std::int64_t>::max()) return json.get<double>();
        [[fallthrough]];
    case Kind::number_integer: return json.get<std::int64_t>();
    case Kind::object:
    case Kind::array: return SplitToolResponse::Document{ToJsonText(json), json.is_object()};
    // A null lands here, and keeps its key with an empty value. Read and GetSplitToolString tell
    // that apart from a missing key.
    default: return std::monostate();
    }
}

// These names go into the analytics event, so changing one splits its statistics.
std::string_view NameOf(WebError::Kind kind) {
    switch (kind) {
    case WebError::Kind::Status: return "ProtocolError";
    case WebError::Kind::Data: return "DataProcessingError";
    default: return "ConnectionError";
    }
}

constexpr std::string_view NameOfStore() {
    if (kRunningPlatform == RuntimePlatform::Android) return "android";
    const bool isApple = kRunningPlatform == RuntimePlatform::IPhonePlayer ||
                         kRunningPlatform == RuntimePlatform::OSXPlayer ||
                         kRunningPlatform == RuntimePlatform::OSXEditor;
    return isApple ? "apple" : "";
}

// Turns a value into text for GetSplitToolString. A document shows its JSON as it is, and the last
// overload takes texts, numbers and truth values.
struct ShownText {
    std::optional<std::string> operator()(std::monostate) const { return std::nullopt; }
    std::optional<std::string> operator()(const SplitToolResponse::Document& value) const { return value.json; }
    std::optional<std::string> operator()(const auto& value) const { return framework::ToInvariantText(value); }
};

// Needs a living manager with its login controller. It is built anew for each request, so a change
// of user or language shows in the next one.
std::string GetSplitToolUrl() {
    const TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    const std::string query =
        RequestBuilder::EncodeQuery({{"uuid", manager.LoginAccessController->CurrentUserID().value_or("")},
                                     {"primary_usage", "social"},
                                     {"lang", TovariFamilySystemLocaleSelector::GetCurrentCulture()},
                                     {"app_store", std::string(NameOfStore())}});
    return fmt::format("{}?{}", manager.BackendSettings().splitToolEndPoint, query);
}

}  // namespace

// --- The answer

std::optional<SplitToolResponse> SplitToolResponse::FromJson(std::string_view text) {
    if (Trim(text).empty()) return std::nullopt;
    const Json json = ParseJson(text);
    if (json.is_null()) return std::nullopt;
    if (!json.is_object()) throw FormatError("The remote configuration is no object");
    SplitToolResponse response;
    if (const Json* const result = FindMember(json, "result")) ReadJson(*result, response.result);
    if (const Json* const content = FindMember(json, "Content"); content && content->is_object()) {
        // Made before the loop, so that an empty object gives an empty list. Content that is
        // missing or no object leaves none, and then Set and SetCustomValue do nothing.
        response.Content.emplace();
        for (const auto& [key, value] : content->items()) response.Content->emplace_back(key, ToValue(value));
    }
    return response;
}

// The pointer is good until the next Set, which may move the list, or until the response is
// replaced.
const Value* SplitToolResponse::Find(std::string_view key) const {
    if (!Content) return nullptr;
    const auto found = std::ranges::find(*Content, key, &Values::value_type::first);
    return found != Content->end() ? &found->second : nullptr;
}

void SplitToolResponse::Set(const std::string& key, Value value) {
    if (!Content) return;
    const auto found = std::ranges::find(*Content, key, &Values::value_type::first);
    // A known key keeps its place and may change its kind; a new one goes to the end.
    found != Content->end() ? void(found->second = std::move(value)) : void(Content->emplace_back(key, value));
}

// --- Asking for it

Task<> SplitToolService::FetchData() {
    // A login waits for the experiments.
    constexpr int kTimeoutSeconds = 10;
    const std::string address = GetSplitToolUrl();
    // As shipped, there is nobody to ask.
    if (Web::LeadsNowhere(address)) co_return;
    try {
        const WebResponse answer = co_await Web::Send(RequestBuilder::BuildRequest("GET", address, kTimeoutSeconds));
        // Within the try, so a body that can't be parsed ends in the log below. It isn't a
        // WebError, and so sends no analytics event.
        ExtractAndStoreSplitResponse(answer.body);
    } catch (const WebError& error) {
        Log::Error(error.what());
        m_Analytics.LogEvent("Get SplitTool Failed", {{"result", std::string(NameOf(error.GetKind()))},
                                                      {"error", error.what()},
                                                      {"error_type", TypeName(typeid(WebRequest))}});
    } catch (const Error& error) {
        Log::Exception(error, "reading the remote configuration");
    }
}

void SplitToolService::ExtractAndStoreSplitResponse(const std::string& body) {
    // A body that can't be parsed throws before the assignment, and the earlier answer stays. An
    // empty one or a null does replace it with none, but the stored text is left alone.
    m_ToolResponse = SplitToolResponse::FromJson(body);
    if (!m_ToolResponse) return Log::Warning("Failed to deserialize SplitTool response");
    for (const auto& [key, value] : m_CustomValuesCache) m_ToolResponse->Set(key, value);
    // The body is stored without the custom values, which is why they end with this run.
    m_DataStorage.SetString(CacheStorageKey, body);
}

// Asks the server only while this run has no answer. The stored text is parsed for this caller and
// not put into m_ToolResponse, so Read and GetSplitToolString don't see it, and the next call that
// may fetch tries the server again.
Task<std::optional<SplitToolResponse>> SplitToolService::GetSplitToolData(bool allowServerFetch) {
    if (!m_ToolResponse && allowServerFetch) co_await FetchData();
    if (m_ToolResponse) co_return m_ToolResponse;
    co_return SplitToolResponse::FromJson(m_DataStorage.GetString(CacheStorageKey, ""));
}

Task<Value> SplitToolService::Read(std::string key, bool allowFetch) {
    if (!m_ToolResponse && allowFetch) co_await FetchData();
    // Looked up after the waiting, as a fetch replaces the response that the pointer leads into.
    const Value* const value = m_ToolResponse ? m_ToolResponse->Find(key) : nullptr;
    // A missing key is a MissingKeyError only when there is content to search. No answer, no
    // content, or a null value gives the FormatError below; Get turns both into a failed Result.
    if (!value && m_ToolResponse && m_ToolResponse->Content) {
        throw MissingKeyError("The remote configuration has no " + key);
    }
    if (!value || value->index() == 0) throw FormatError("Conversion failed");
    co_return *value;
}

std::optional<std::string> SplitToolService::GetSplitToolString(const std::string& key) const {
    const Value* const value = m_ToolResponse ? m_ToolResponse->Find(key) : nullptr;
    return value ? std::visit(ShownText(), *value) : "Value not found";
}

// The value is kept as text, so reading it with Get as a number fails even when it is "5". The
// cache is filled only after the check: a value set before there is an answer with content is not
// remembered for later.
void SplitToolService::SetCustomValue(const std::string& key, const std::string& value) {
    if (!m_ToolResponse || !m_ToolResponse->Content) return;
    m_ToolResponse->Set(key, value);
    m_CustomValuesCache[key] = value;
}

}  // namespace hub
