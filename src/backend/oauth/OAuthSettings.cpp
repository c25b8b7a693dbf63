#include "backend/oauth/OAuthSettings.h"

namespace backend {

using namespace engine;

FormFields OAuthSettings::AdditionalAuthorizationParameters() const {
    FormFields pairs;
    for (const auto& [key, value] : additionalAuthorizationParameters) pairs.emplace_back(key, value);
    return pairs;
}

OAuthSettings OAuthSettings::Clone() const {
    return FromJsonText<OAuthSettings>(ToJsonText(*this, {.secrets = Secrets::Revealed}));
}

void OAuthSettings::OnBeforeSerialize() {
    if (redirectUri.empty()) return;
    customUriScheme.clear();
    redirectPath.clear();
}

void OAuthSettings::OnAfterDeserialize() {
    if (customUriScheme.empty() || redirectPath.empty() || !redirectUri.empty()) return;
    redirectUri = std::exchange(customUriScheme, "") + "://" + std::exchange(redirectPath, "");
}

}  // namespace backend

void engine::FieldKind<backend::OAuthSettings>::Read(const FieldReader& in, backend::OAuthSettings& settings) {
    FieldList fields;
    settings.Fields(fields);
    in.Fill(fields);
    settings.OnAfterDeserialize();
}

void engine::FieldKind<backend::OAuthSettings>::Write(FieldWriter& out, backend::OAuthSettings settings) {
    settings.OnBeforeSerialize();
    FieldList fields;
    settings.Fields(fields);
    out.BeginObject();
    for (const FieldList::Field& field : fields.All()) out.Put(field.name, field.source);
}
