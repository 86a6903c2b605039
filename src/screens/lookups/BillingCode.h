#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"

#include <QPlainTextEdit>
#include <optional>

// Orders are priced by a billing code, a job title with the rates of each branch, and insured under a workers'
// compensation code of each state.

// The codes of a branch, by default of the user's; for career orders only those.
void BillingCodeLookUp(TJexxEdit &code, const QString &branchId, bool careerOnly = false);
void ShowBillingCode(const QString &code, const QString &branchId); // its details, to read

struct TWorkerCompCode {
    QString Code, Description; // empty: the field is to be cleared
};
std::optional<TWorkerCompCode> LookUpWorkerComp(const QString &branchId);

class TdlgLookupList : public TBaseOKCancelForm
{
public:
    explicit TdlgLookupList(QWidget *parent = nullptr);
    void Initialize(const QList<QStringList> &rows, const QString &code);
    QString Code() const;

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexxEdit *dfFind = Own<TJexxEdit>("dfFind");
    TStringGrid *ListView1 = Own<TStringGrid>("ListView1");

protected:
    bool Save() override;

private:
    void ShowRows(const QString &containing);
    QList<QStringList> FRows;
    QString FInitialCode;
};

class TfrmBillingCode : public TBaseOKCancelForm
{
public:
    explicit TfrmBillingCode(QWidget *parent = nullptr);
    void Initialize(const QString &code, const QString &branchId);
    void Design() override;

    QPlainTextEdit *memoDescription = Own<QPlainTextEdit>("memoDescription"),
                   *memoDetails = Own<QPlainTextEdit>("memoDetails");
};

class TfrmLookUpWorkerComp : public TBaseViewGridForm
{
public:
    explicit TfrmLookUpWorkerComp(QWidget *parent = nullptr);
    void Initialize(const QString &branchId);
    const TWorkerCompCode &Chosen() const { return FChosen; }

    void FormShow() override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override;

    TJexCombo *pdcbState = Own<TJexCombo>("pdcbState");
    QLabel *HTMLabel1 = Own<QLabel>("HTMLabel1");

private:
    QString FBranchID;
    TWorkerCompCode FChosen;
};
