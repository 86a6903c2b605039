#include "screens/register/ScreenSequence.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Form.h"

#include <QLabel>
#include <algorithm>

TScreenSequence ScreenInfo;

void TScreenSequence::ReadScreenIDs()
{
    FScreens.clear();
    for (const TNamedRow &row : db1->Rows("SELECT ScreenID, Description, FormName, ContextID, Position, "
                                          "Required FROM CFG_ScreenSequence ORDER BY ContextID, Position"))
        FScreens.push_back({row.Text("ScreenID"), row.Text("Description"), row.Text("FormName"),
                            int(row.Number("ContextID")), int(row.Number("Position")), row.Flag("Required")});
}

const TScreenSequence::Screen *TScreenSequence::Find(const QString &screenId) const
{
    const auto found = std::find_if(FScreens.begin(), FScreens.end(), [&](const Screen &screen) {
        return screen.ScreenID.compare(screenId, Qt::CaseInsensitive) == 0;
    });
    return found == FScreens.end() ? nullptr : &*found;
}

QString TScreenSequence::GetScreenCaption(const QString &screenId) const
{
    const Screen *screen = Find(screenId);
    return screen ? screen->Description : QString();
}

QString TScreenSequence::GetFormName(const QString &screenId) const
{
    const Screen *screen = Find(screenId);
    return screen ? screen->FormName : QString();
}

void TScreenSequence::SetHelpContext(const QString &screenId, QLabel *idLabel, TForm *form) const
{
    const Screen *screen = Find(screenId);
    if (!screen)
        return;
    if (form)
        form->SetCaption(screen->Description);
    if (idLabel)
        idLabel->setText(screenId);
}

QString TScreenSequence::Neighbour(const QString &screenId, int step) const
{
    const Screen *screen = Find(screenId);
    if (!screen || screen->Position + step < 1)
        return {};
    for (const Screen &other : FScreens)
        if (other.ContextID == screen->ContextID && other.Position == screen->Position + step && other.Required)
            return other.ScreenID;
    return {};
}

void DeleteALLDirectedADD(const QString &employeeId)
{
    if (!db1->DoesTableRowExist("EmployeeMaster", Sql("EMPLOYEE_ID = ?", employeeId)))
        return;
    Transaction transaction(*db1); // who can't be deleted stays active
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET Status = '2' WHERE EMPLOYEE_ID = ?", employeeId));
    db1->ExecuteCommand(Sql("EXECUTE DELETE_EMPLOYEE ?", employeeId));
    transaction.Commit();
}
