#include "screens/dialogs/Approval.h"

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "platform/forms/Handler.h"

TApproval::TApproval(TJexCheckbox &box, TJexxDate &pendingSince, TJexxEdit &pendingType)
    : FBox(box), FPendingSince(pendingSince), FPendingType(pendingType)
{
    FBox.SetOnClick([this] { Clicked(); });
}

bool TApproval::IsApproved() const
{
    return !FPendingSince.GetDate().isValid();
}

void TApproval::Show()
{
    FBox.SetStateWithNoEvent(IsApproved());
    FChanged = false;
}

void TApproval::SetApproved(bool approved)
{
    FBox.SetStateWithNoEvent(approved);
    Clicked();
}

void TApproval::Clicked()
{
    if (FBox.GetChecked() == IsApproved())
        return; // only shown anew
    FChanged = true;
    if (FBox.GetChecked()) {
        FPendingSince.Clear();
        FPendingType.Clear();
    } else {
        FPendingSince.SelectToday();
        FPendingType.SetEditText("EDIT");
    }
    Fire(OnChange);
}
