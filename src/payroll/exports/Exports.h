#pragma once

#include "payroll/exports/ExportFile.h"

// Dialogs that the choice of reports opens. Each answers its modal result.
int ImportHealthCareCosts();
int ExportHealthCoverage();
