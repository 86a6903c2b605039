#pragma once

#include <QStringList>
#include <vector>

class QWidget;
class ComponentOwner;
class TForm;
class TJexCombo;
class TJexDatabase;
class TJexPanel;
class TNamedRow;

// What screens do with all their fields at once. "The screen" is a form or a frame: what it owns, in order.

// Loads every field and bound label from the first row of a statement: each from the column of its name, whatever its
// table. True when there was no row; the fields are then empty or at their defaults. A negative tag ("-3") loads only
// what has that tag (3).
bool GetFields(const QString &statement, const QString &tag, ComponentOwner *screen);

// A screen that remembers what its fields were loaded with.
class KeepsWhatIsLoaded
{
public:
    virtual void KeepLoaded(const QString &statement, const QString &tag, const TNamedRow &answer) = 0;

protected:
    ~KeepsWhatIsLoaded() = default;
};

void LoadField(TJexPanel &field, const QString &value); // a column of a record

// Loads a stored code into a drop-down field. One that the list leaves out is shown all the same.
void LoadCombo(TJexCombo &field, const QString &value);

// The columns of a table that the screen's fields are bound to, separated by commas; with `select` the whole statement,
// or nothing when there are none. With a database, columns that it doesn't know are left out.
QString JexPanelFieldNames(ComponentOwner *screen, const QString &table, const QString &where = {}, bool select = false,
                           const QString &modifier = {}, TJexDatabase *test = nullptr);

// Screens may be designed with placeholders ("1" to "5") for their tables.
void SetJexPanelDatabase(ComponentOwner *screen, TJexDatabase *database);

void ClearChanges(ComponentOwner *screen);

// A field that takes part in saving has changed, or is required, visible and empty: then leaving the screen leads to
// the save and its check.
QString FieldTexts(const ComponentOwner *screen); // what all fields hold, to compare it later
bool AnyChanges(ComponentOwner *screen);
bool AnyChangesInsertModeOnly(ComponentOwner *screen); // changed ones alone

void SetChildrenRequired(QWidget *container, bool required);
