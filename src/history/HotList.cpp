#include "history/HotList.h"

#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/values/Formats.h"
#include "history/Entries.h"
#include "history/history.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

#include <QLayout>

namespace
{
const ScreenEntered Entered[] = {
    {{.Loader = TLoader::LoadHotList, .ScreenID = "EM02", .Open = [](const TOpenRequest &) { LoadHotList(); }}},
    {{.Loader = TLoader::LoadAddToHotList,
      .ScreenID = "EM01",
      .Open =
          [](const TOpenRequest &request) {
              if (!request.Key.trimmed().isEmpty())
                  MakeDialog<TfrmHotList>(request.Key)->ShowModal();
          },
      .Sample = {.Key = "00000001", .Modal = true},
      .Of = KeyOf("EM"),
      .Level = stReadWriteChange}},
    {{.Loader = TLoader::RemoveEmployeeFromHotlist,
      .ScreenID = "EM01",
      .Open =
          [](const TOpenRequest &request) {
              db1->ExecuteCommand(Sql(
                  "UPDATE EmployeeMaster SET Hotdate = NULL, HotComment = NULL WHERE EMPLOYEE_ID = ?", request.Key));
              RefreshHotList();
          },
      .Of = KeyOf("EM"),
      .Level = stReadWriteChange,
      .IsCommand = true}}};
} // namespace

void LoadHotList()
{
    OpenInQueue<TfrmViewHotList>([](auto &) { return true; }, [](auto &) {});
}

void RefreshHotList()
{
    if (auto *open = g_wq.FindForm<TfrmViewHotList>())
        open->mnuRefreshClick();
}

// ---- Adding an employee

TfrmHotList::TfrmHotList(const QString &employeeId) : FEmployeeID(employeeId)
{
    SetScreenContext("EM");
    SetTitle("Add " + EmployeeNameFromID(employeeId) + " to Hot List");
    resize(Scaled(560, this), Scaled(260, this));
}

void TfrmHotList::Design()
{
    Page page(Content());
    page.Add(hotdate, "Hot Date").Required();
    page.Add(hotreason, "Comment").Length(50);
    page.Add(lasthot);
    Page &history = page.Group(grpAddToHistory, "Add to History ");
    history.Add(pdcbEvent, "Event").KeyType("GEN").Codes("IO_HistoryEvent");
    history.Add(pdcbMethod, "Method").Codes("IO_HistoryMethod");
    page.Add(lblEmployeeNotActive,
             "Inactive employees can't be added to the hot list. Please activate employee and try again.")
        .Colour(Qt::red)
        .Hidden();
    SetActiveControl(hotreason);

    grpAddToHistory->setCheckable(true);
    grpAddToHistory->setChecked(db1->ConfigSysYesNo(Setting::AddHotlistToHistory));
    RequireHistoryFields();
    On(grpAddToHistory, &QGroupBox::toggled, [this](bool ticked) {
        RequireHistoryFields();
        if (ticked)
            pdcbEvent->SetFocus();
    });
}

void TfrmHotList::RequireHistoryFields()
{
    for (TJexCombo *field : {pdcbEvent, pdcbMethod})
        field->SetRequired(grpAddToHistory->isChecked());
}

void TfrmHotList::FormShow()
{
    TBaseOKCancelForm::FormShow();
    hotdate->SelectToday();
    const TNamedRow employee =
        ReadShown(Sql("SELECT Status, hotdate AS [Hot Date], hotcomment AS [Comment] FROM EmployeeMaster "
                      "WHERE Employee_ID = ?",
                      FEmployeeID));
    const auto last = ReadDateTime(employee.Text("Hot Date"));
    lasthot->setText(last ? FormatDateTime("'Last Hot Info: ['mm/dd/yyyy'] - '", *last) + employee.Text("Comment")
                          : QString("First time in Hot List"));
    if (employee.Text("Status") != u"1" && RemoveInactivesFromHotList()) {
        SetVisible(lblEmployeeNotActive, true);
        mnuMain->SaveMenu()->SetEnabled(false);
    }
}

bool TfrmHotList::Save()
{
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET hotdate = ?, hotComment = ? WHERE EMPLOYEE_ID = ?",
                            hotdate->GetDate(), OrNull(hotreason->GetEditText()), FEmployeeID));
    if (!grpAddToHistory->isChecked())
        return true;
    THistoryEntry entry{.Event = pdcbEvent->GetCDCode(),
                        .Method = pdcbMethod->GetCDCode(),
                        .Comment = '(' + hotdate->GetEditText() + ")-" + hotreason->GetEditText()};
    entry.Keys[ctEmployee] = FEmployeeID;
    InsertHistory(entry);
    return true;
}

// ---- The list

TfrmViewHotList::TfrmViewHotList()
{
    SetScreenID("EM02");
    SetScreenContext("EM");
    SetTitle("Hot List");
    resize(Scaled(1100, this), Scaled(600, this));
}

void TfrmViewHotList::Design()
{
    lblHotMessage->setText("Assigned employees are automatically removed from the hotlist.");
    lblHotMessage->setMargin(Scaled(8, this));
    Content()->layout()->addWidget(lblHotMessage);
    SetVisible(lblHotMessage, db1->ConfigSysYesNo(Setting::EMRemoveHotOnAssign));
}

void TfrmViewHotList::FormCreate()
{
    AddCommands(RecordKind::Employee, *popEmployee, [this](int command) { Run(command); });
    InitializeSmoothMenuFromPopup(*mnuMain->Insert(mnuMain->IndexOf(FSelectMenuItem) + 1, "Options"), viewGridSQL,
                                  *popEmployee);
    viewGridSQL->OnJustBeforePopupMenu = [this](int, int) { OfferCommands(); };
    mnuMain->OnOpen = [this](TMenuItem &) { OfferCommands(); };
    TBaseViewGridForm::FormCreate();
    viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_HOTLIST");
    viewGridSQL->SetJexSQLParameters(Sql("?", "!1"));
}

void TfrmViewHotList::FormShow()
{
    TBaseViewGridForm::FormShow();
    mnuRefreshClick();
}

QString TfrmViewHotList::EmployeeID() const
{
    return viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText("Employee ID") : QString();
}

void TfrmViewHotList::Run(int command)
{
    const QString employee = EmployeeID();
    if (employee.isEmpty())
        return;
    const auto run = [&] { DoEmployeePopup(employee, command); };
    if (command == TagOf(RecordKind::Employee, TLoader::RemoveEmployeeFromHotlist))
        Act(*viewGridSQL, run); // a colleague may have put him there anew, with another reason
    else
        run();
}

void TfrmViewHotList::OfferCommands()
{
    if (const QString employee = EmployeeID(); !employee.isEmpty())
        AllowEmployeeCommands(*popEmployee, EmployeeHasPayrollHistory(employee),
                              viewGridSQL->CellText("Status") == u"1");
}
