#include "employees/details/EmpCode.h"

#include "controls/layout/Page.h"

void TEmpCodeForm::AddCode(Page &page, const CodeList &list)
{
    page.Add(pdeCode, list.Caption, list.Column)
        .Length(9)
        .Required()
        .NotSaved() // part of the key
        .Lookup(
            [this, tree = list.Tree] {
                if (LookupCodeTree(tree, *pdeCode, lblCode))
                    LeaveCode();
            },
            list.Table)
        .OnExit([this] { LeaveCode(); });
    page.Beside(lblCode);
    pdeCode->SetDisplayLabel(lblCode);
    pdeCode->ValidationErrorMessage = list.Unknown;
}

void TEmpCodeForm::LeaveCode()
{
    const QString code = pdeCode->GetEditText();
    if (!FWasNew || code.isEmpty() || code == FRecordID)
        return;
    FRecordID = code;
    if (Exists())
        LoadRecord();
    else
        CodeChosen();
}

void TEmpCodeForm::RecordLoaded()
{
    pdeCode->SetIsReadOnly(!FWasNew);
    if (FWasNew)
        SetActiveControl(pdeCode->GetEdt());
    lblCode->setText(pdeCode->IsValidKey() ? pdeCode->KeyDescription() : QString());
}

QString TEmpCodeForm::LockID() const
{
    return FWasNew ? QString() : FEmployeeID + '*' + FRecordID;
}
