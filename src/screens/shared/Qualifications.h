#pragma once

#include "screens/lookups/CodeTree.h"

#include <vector>

class TBaseForm;
class TMenuItem;

// Coded qualifications of an employee or an order, edited as a list on the screen that saves them, all at once. Nothing
// reaches the database before that save.
class TQualifications
{
public:
    struct Kind {
        const char *Procedure;
        const char *Name, *Row; // "skill", and how the menu calls one
        TDialogLookupType Codes;
        const char *Owner; // "employee", "order"
    };
    TQualifications(TBaseForm &screen, TJexGridSQL &grid, const Kind &kind);
    void AddCommands(TMenuItem &options, const std::function<void()> &deleteAll);

    void Load(const QString &ownerId);
    void Show(); // how many there are; commands follow
    bool Changed() const;
    void Saved();            // they are stored as they stand
    bool MayDiscard() const; // asks when there are changes
    bool IsEmpty() const;

private:
    void Edit();
    void AddOne();
    void AddMany();
    void DeleteCurrent();
    bool OfOrder() const;

    TBaseForm &FScreen;
    TJexGridSQL &FGrid;
    const Kind &FKind;
    std::vector<TMenuItem *> FOnRows; // commands that need a row
    QString FStored;                  // the rows as they are stored
};
