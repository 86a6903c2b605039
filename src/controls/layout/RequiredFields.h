#pragma once

#include <QString>

class QWidget;
class TForm;
class TJexPanel;

// The checks before a screen saves. A field that fails gets an italic caption and a red border; one of them gets the
// message and the focus.

// Is a required field empty? With a container only those within it count, with a table only those bound to it.
bool MissingRequired(TForm *form, QWidget *container = nullptr, bool show = true, const QString &message = {},
                     const QString &table = {});
void SetRequiredComponentFocus(TJexPanel &field, const QString &message = {});
void ResetMissingFonts(TForm *form);

enum TEnumInvalidNumEditCheckType { inNonNegative, inRequiredGreaterThanZero, inRequiredNonZero };
// Does a number field fail the check? The last two look at required ones alone.
bool InvalidNumEditBoxes(TForm *form, TEnumInvalidNumEditCheckType check, QWidget *container = nullptr,
                         bool show = true, const QString &message = {}, const QString &table = {});
