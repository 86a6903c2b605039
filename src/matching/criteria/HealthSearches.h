#pragma once

#include <QString>

// Two further searches of a match, by health coverage and by benefit plans. Each asks for its terms and keeps them.

void OpenACAWaitingPeriodSearch(const QString &match);
void OpenEligibilityReportSearch(const QString &match);

// The plan codes of "Vacation Plan" or "Sick Plan", and the type as it is stored: its first word.
class TJexCombo;
void ShowPlanCodes(const TJexCombo &type, TJexCombo &code);
