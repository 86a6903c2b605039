#pragma once

#include <QString>

// What the screens of this room ask of each other.

bool EditHealthcareAct(const QString &taxGroup, int year); // 0: a further year. True when something was saved
bool EditTierRate(const QString &taxGroup, int tier);      // 0: a further one

// The limits that the outside tax engine knows become those of the setup screens. Does nothing without the engine.
void StampSTEToClassicTaxLimits();

// The brackets of a tax for a filing status: "INCOME", "1-CREDIT", "EXEMPTION" or "RESERVED FOR LATER USE".
void LoadTaxTableForm(const QString &tax, const QString &taxDescription, const QString &status, const QString &table,
                      const QString &statusDescription);
