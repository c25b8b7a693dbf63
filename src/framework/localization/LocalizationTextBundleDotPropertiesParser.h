#pragma once

#include "framework/localization/LocalizationBundle.h"

namespace framework {

// Makes a text bundle of a file in the form that DotProperties.h tells. Nothing in a file stops it: of a repeated key
// the first text counts, and a missing file is an error in the log and an empty bundle.
class LocalizationTextBundleDotPropertiesParser final : public ILocalizationBundleParser {
public:
    ValueType LocalizationType() const override { return ValueTypeOf<std::string>(); }
    ValueType ExternalBundleType() const override { return ValueTypeOf<std::string>(); }
    std::string_view ExternalBundleExtension() const override { return "txt"; }
    std::string_view ExternalBundleFormat() const override { return "DotProperties"; }

    BundlePtr Parse(const std::string& bundlePath) const override { return ParseGeneric(bundlePath); }
    std::shared_ptr<const LocalizationBundle<std::string>> ParseGeneric(const std::string& bundlePath) const;
};

}  // namespace framework
