#include "history/QuickNotes.h"

#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/Entries.h"
#include "history/history.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Style.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

namespace
{
const ScreenEntered Entered({.Loader = TLoader::LoadHistoryAddQuick,
                             .ScreenID = "HT05",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     const TJexContext kind = StringToJexContext(request.Context);
                                     if (kind == ctLink)
                                         throw Exception("History is not available for these records.");
                                     OpenInQueue<TfrmHistoryAddQuickNote>(
                                         [&](auto &open) { return open.Shows(kind, request.Key); },
                                         [&](auto &made) { made.Open(kind, request.Key); });
                                 },
                             .Sample = {.Key = "00000004", .Context = "EM"},
                             .Of = KeyOfContext});

QString NameOfOrder(const QString &order)
{
    const TNamedRow row = db1->Row(Sql("SELECT OM.OrderType, CM.Customer_Name FROM CustomerMaster CM "
                                       "JOIN OrderMaster OM ON OM.Customer_ID = CM.Customer_ID WHERE OM.Order_ID = ?",
                                       order));
    return (row.Text("OrderType") == u"T" ? "Order - " : "Career Order - ") + row.Text("Customer_Name");
}

QString NameOfAssignment(const QString &assignment)
{
    const TNamedRow row =
        db1->Row(Sql("SELECT EM.First_Name, EM.Middle_Name, EM.Last_Name, CM.Customer_Name FROM OrderAssignment OA "
                     "JOIN EmployeeMaster EM ON EM.Employee_ID = OA.Employee_ID "
                     "JOIN CustomerMaster CM ON CM.Customer_ID = OA.Customer_ID WHERE OA.Assignment_ID = ?",
                     assignment));
    const QStringList name = {row.Text("First_Name"), row.Text("Middle_Name"), row.Text("Last_Name")};
    return "Assignment - " + name.join(' ').simplified() + " at " + row.Text("Customer_Name");
}

QString Title(TJexContext context, const QString &key)
{
    switch (context) {
    case ctEmployee:
        return "Employee - " + GetEmployeeFullName(key);
    case ctCustomer:
        return "Customer - " + CustomerNameFromID(key);
    case ctDivision:
        return "Division - " +
               db1->ExecuteCommand(Sql("SELECT Division_Name FROM DivisionMaster WHERE Division_ID = ?", key));
    case ctContact:
        return "Contact - " + ContactNameFromID(key);
    case ctAssignment:
        return NameOfAssignment(key);
    default:
        return NameOfOrder(key);
    }
}
} // namespace

void LoadHistoryAddQuick(const QString &context, const QString &key)
{
    OpenScreen(TLoader::LoadHistoryAddQuick, {.Key = key, .Context = context});
}

TfrmHistoryAddQuickNote::TfrmHistoryAddQuickNote()
{
    SetScreenID("HT05");
    resize(Scaled(640, this), Scaled(560, this));
}

void TfrmHistoryAddQuickNote::Design()
{
    Page page(Content());
    Page &notes = page.Group(" Notes ");
    notes.Add(pdcbEvent, "Event").Required().NoClear().KeyType("ALL").Sorted().Codes("IO_HistoryEvent_NoHC");
    notes.Add(pdmComment, "").Lines(5).Null().ErrorLabel("Notes").StatusHint(59);
    pdmComment->SetMaxLength(4096);
    pdmComment->SetEditControlWidth(0);
    pdmComment->A_OnChange = [this] { EnableSave(); };
    notes.Add(btnClear, "&Clear").Hint("Clear the notes").OnClick([this] {
        pdmComment->Clear();
        pdmComment->SetFocus();
    });

    Page &history = page.Group(" History Records ");
    Page &show = history.Row();
    show.Add(Own<QLabel>("lblShow"), "Show");
    for (const auto &[button, caption] : {std::pair(rbLast50, "Last 50"), {rbLast100, "Last 100"}, {rbAll, "All"}}) {
        show.Add(button, caption);
        On(button, &QRadioButton::clicked, [this] { ShowHistory(); });
    }
    rbLast50->setChecked(true);
    history.Add(memHistory);
    memHistory->setReadOnly(true);
    SetActiveControl(pdmComment);
}

void TfrmHistoryAddQuickNote::Open(TJexContext context, const QString &key)
{
    FContext = context;
    FContextID = key;
    SetTitle(Title(context, key));
    SetScreenContext(JEX_CONTEXT_IDS[context]);
    const QStringList events = db1->ConfigSysReadString(Setting::QuickHistoryFilterList).split('/', Qt::SkipEmptyParts);
    FFilterList = events.isEmpty() ? QString() : '/' + events.join('/') + '/';
    pdcbEvent->FillCombo();
    pdcbEvent->SelectCode(db1->ConfigSysReadString(Setting::QuickHistoryDefaultEvent));
}

void TfrmHistoryAddQuickNote::FormShow()
{
    TBaseOKCancelForm::FormShow();
    EnableSave();
    ShowHistory();
}

void TfrmHistoryAddQuickNote::EnableSave()
{
    mnuMain->SaveMenu()->SetEnabled(!pdmComment->GetMemoText().isEmpty() && HereIAm1->MaySave());
}

void TfrmHistoryAddQuickNote::ShowHistory()
{
    const WaitCursor wait;
    const int count = rbLast50->isChecked() ? 50 : rbLast100->isChecked() ? 100 : 0;
    const QStringList lines = db1->GetNColumnsToList(
        Sql("EXECUTE JEX_QUICKHISTORY_VIEW ?, ?, ?, ?", JEX_CONTEXT_IDS[FContext], FContextID, FFilterList, count));
    memHistory->setPlainText(lines.join('\n'));
}

bool TfrmHistoryAddQuickNote::MayBeSaved()
{
    if (const QString gone = MissingRecord(FContext, FContextID); !gone.isEmpty())
        return Refuse(gone);
    const QString event = pdcbEvent->GetCDCode();
    return FFilterList.isEmpty() || FFilterList.contains('/' + event + '/') ||
           Confirmed(
               "Event " + event +
               " isn't in the filter list.\nYou will not be able to see this history item in Quick History\nuntil the filter list is modified.\n\nWould you like to continue?");
}

bool TfrmHistoryAddQuickNote::Save()
{
    THistoryEntry entry{.Event = pdcbEvent->GetCDCode(), .Comment = pdmComment->GetMemoText()};
    entry.Keys[FContext] = FContextID;
    return !InsertHistory(entry).isEmpty();
}

void TfrmHistoryAddQuickNote::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (shift == Qt::ControlModifier && IsEnter(key))
        key = Qt::Key_F9;
    if (key == Qt::Key_F9 && pdmComment->GetMemoText().isEmpty()) {
        key = 0;
        return Close(); // nothing to note
    }
    TBaseOKCancelForm::FormKeyDown(key, key == Qt::Key_F9 ? Qt::KeyboardModifiers() : shift);
}
