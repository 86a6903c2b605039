#pragma once

#include <QString>

// "Export to Prognos": hands an assignment over to one of the companies in the forecasting program.
void ExportToPrognos(const QString &assignmentId);
