#pragma once

#include "framework/localization/LocalizationBundle.h"

namespace framework {

// Reads a text file with one "key=text" a line. Nothing is trimmed, "\n" is a line break, "#" and "//" begin a comment
// line, and the whole may be one quoted cell of a spreadsheet. Nothing in a file stops it: a line that makes no sense
// is logged and passed over, and of a repeated key the first text counts.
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
