#pragma once

#include "controls/grids/JexGridSQL.h"
#include "screens/bases/RecordForm.h"
#include "screens/bases/RecordOwner.h"
#include "screens/lookups/CodeTree.h"

#include <span>

// Coded qualifications of an employee or an order: skills, occupations. They are edited as a list and saved all at
// once.
struct TQualificationKind {
    TLoader Loader;
    const char *ScreenID, *Name, *Dossier;
    const char *Owner; // "Employee_ID" or "Order_ID"
    const char *Table, *Procedure;
    const char *Row, *RowName; // how the menu and how messages call one: "Skill", "skill"
    TDialogLookupType Codes;
    // In place of those with the codes from before: others may have come meanwhile, from a resume or the web.
    void (*Save)(const QString &ownerId, const TJexGridSQL &rows, const QStringList &before);
};
bool EnterQualifications(std::span<const TQualificationKind> kinds);

class TQualificationsForm : public TRecordForm
{
public:
    explicit TQualificationsForm(const TQualificationKind &kind);
    const TQualificationKind &Kind() const { return FKind; }

    void Design() override;
    void FormShow() override;
    bool ChangesMade() override { return viewGridSQL->GridAsString() != FStored; }
    void bDeleteClick() override; // all of them
    void bRefreshClick() override;

    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");

protected:
    TTableRecord Key() const override { return {{FKind.Owner, FID}}; }
    bool ReadFields() override;
    bool StoreFields(bool isNew) override;
    void Saved(bool isNew) override;

private:
    void AddCommands(TMenuItem &options);
    void ShowCount();
    void Edit();
    void AddOne();
    void AddMany();
    void DeleteCurrent();
    bool OfOrder() const { return FKind.Owner[0] == 'O'; }
    void KeepStored(); // they are as the database has them
    QStringList Codes() const;

    const TQualificationKind &FKind;
    const TRecordOwner &FOwner;
    std::vector<TMenuItem *> FNew, FOnRows; // commands for who may change the list, and those that need a row
    QString FStored;                        // the rows as they are stored
    QStringList FCodes;                     // and their codes
};
