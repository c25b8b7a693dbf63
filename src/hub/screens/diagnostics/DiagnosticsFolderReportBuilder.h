#pragma once

#include "framework/diagnostics/DiagnosticsFolderReportBuilder.h"

namespace hub {

// Also tells whose device it is: the parent's account, the child, and which servers the hub talks to.
class DiagnosticsFolderReportBuilder : public framework::DiagnosticsFolderReportBuilder {
public:
    using framework::DiagnosticsFolderReportBuilder::DiagnosticsFolderReportBuilder;

    Metadata GetMetadata() const override;
};

}  // namespace hub
