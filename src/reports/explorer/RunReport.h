#pragma once

#include "reports/explorer/Catalogue.h"

class TJexDatabase;
class TReportPrompts;

// Runs a report of the catalogue with what its prompts say, to the preview or to a printer. The connection is the
// explorer's.
void RunReport(TJexDatabase &database, const TReportData &report, const TReportPrompts &prompts, const QString &printer,
               bool preview);
