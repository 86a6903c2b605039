#pragma once

#include <functional>

class TJexCheckbox;
class TJexxDate;
class TJexxEdit;

// The box "Approved" of a record that can come from the web. It is ticked while no date says since when the approval is
// pending; clearing it begins to wait today.
class TApproval
{
public:
    TApproval(TJexCheckbox &box, TJexxDate &pendingSince, TJexxEdit &pendingType);
    void Show(); // after a load
    void SetApproved(bool approved);
    bool Changed() const { return FChanged; }
    void ClearChange() { FChanged = false; }
    std::function<void()> OnChange;

private:
    void Clicked();
    bool IsApproved() const;
    TJexCheckbox &FBox;
    TJexxDate &FPendingSince;
    TJexxEdit &FPendingType;
    bool FChanged = false;
};
