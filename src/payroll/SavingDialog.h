#pragma once

#include "controls/layout/RequiredFields.h"
#include "foundation/database/Database.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"

// A dialog that says what it stores, and nothing else: required fields are checked, MayBeSaved is asked, and Save runs
// in one transaction. False, after telling why, keeps the dialog open.
class TSavingDialog : public TBaseOKCancelForm
{
public:
    void bSaveClick() override
    {
        const WaitCursor wait;
        if (!InitializeSaveVariables() || MissingRequired(this) || !MayBeSaved())
            return;
        Transaction transaction(*db1);
        if (!Save())
            return;
        transaction.Commit();
        FSavingSuccess = true;
        TBaseOKCancelForm::bSaveClick();
    }

protected:
    virtual bool MayBeSaved() { return true; }
    virtual bool Save() { return true; }
};
