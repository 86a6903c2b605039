#pragma once

#include <QString>

class Page;
class TJexPanel;

// Fields whose names the agency gives.

QString OwnFieldName(const QString &key, const QString &unnamed = "user-defined"); // of "Interview_UD_1"
// Where the agency leaves the name to each record, the free label beside the field shows.
void NameOwnField(const QString &key, TJexPanel &field, TJexPanel *freeLabel = nullptr);
// Texts "pdeUser1" ... for the columns "User_Defined_1" ...
void DesignOwnFields(Page &page, const QString &key, int first, int last);
