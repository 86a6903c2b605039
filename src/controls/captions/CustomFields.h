#pragma once

#include "controls/fields/JexPanel.h"

#include <QPoint>
#include <QString>
#include <optional>
#include <vector>

class TForm;
class TJexCombo;
class TJexDatabase;

// Fields that an administrator has added to a record screen. Their definitions and their values lie in the database;
// the screen base makes, loads, saves and removes them.

// Which label column of the page a field stands in.
enum TJexColumns { ColNone, ColLeft, ColRight };

enum TJexCustomType { pctCheckbox, pctCombo, pctMasked, pctEdit, pctDate, pctDateTime, pctNumber, pctALabel, pctRTF };

struct TCustomFieldDefinition {
    QString ComponentID; // the screen's id and a number: "EM01000012"
    TJexCustomType Type = pctCheckbox;
    int Height = 24, Width = 121; // pixels of the standard font
    QString LookupTable;          // of a drop-down field; "CUSTOMITEMS": its items are in Items
    TJexIOTable LookupType = ioNone;
    TJexColumns Column = ColNone; // ColNone: it stands at its position
    QPoint Position;
    QString Items; // what else belongs to its kind: "TALEFTJUSTIFY/TRUE", "SSN", "NTFLOAT/TOTENTHS", a label's text
};

// Fills a drop-down field with its codes, without a message; false when there is no such list.
bool FillCustomCombo(TJexCombo &combo, const TCustomFieldDefinition &field);

std::vector<TCustomFieldDefinition> ReadCustomFields(TJexDatabase &database, const QString &screenId);
std::optional<TCustomFieldDefinition> ReadCustomField(TJexDatabase &database, const QString &componentId);
void SaveCustomField(TJexDatabase &database, const TCustomFieldDefinition &field);
void DeleteCustomField(TJexDatabase &database, const QString &componentId); // with all values entered in it

// Puts the fields of a screen id on a page "Custom Fields" of the page control given, or directly on another parent.
// False when there are none.
bool MakeCustomFields(TJexDatabase &database, TForm &form, QWidget *parent, const QString &screenId);
void LoadCustomFields(TJexDatabase &database, TForm &form, const QString &recordKey, const QStringList &changed = {});
QStringList SaveCustomFields(TJexDatabase &database, TForm &form, const QString &recordKey); // the changed ones
bool CustomFieldsChanged(const TForm &form);
void ClearCustomFieldChanges(TForm &form);        // the record has been stored
void AllowCustomNotes(TForm &form, bool allowed); // the memos, which aren't panels as all other fields
void NukeCustomFields(TForm &form);

// While an administrator edits the fields of the open screen, a right or a double click on a caption, or on a field
// without one, edits that field, and dragging moves it.
struct TCustomFieldEditing {
    bool Active = false;
    std::function<void(QWidget &field)> Edit, Moved;
};
extern TCustomFieldEditing CustomMode;
