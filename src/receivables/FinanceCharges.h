#pragma once

class QString;

void CalculateFinanceCharges(const QString &batch); // interest on what is overdue, into an open batch
