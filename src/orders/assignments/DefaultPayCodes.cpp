#include "orders/assignments/DefaultPayCodes.h"

#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/values/Money.h"
#include "foundation/values/TextLib.h"
#include "orders/assignments/Assignment.h"
#include "orders/master/OrderMaster.h"
#include "platform/forms/Cursor.h"
#include "platform/system/SysInfoApps.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QGridLayout>

static void LoadOrderDefaultPayCodeRateForm(const TfrmOMDefaultPayCodes::Record &record)
{
    if (auto *shown = g_wq.FindForm<TfrmOMDefaultPayCodes>([&](auto &open) { return open.Of() == record; }))
        return g_wq.ShowForm(shown);
    if (g_wq.NewWindow() >= 0)
        MakeForm<TfrmOMDefaultPayCodes>(record)->Show();
}

// The key is the order, the context the assignment; "VENDOR" for what a vendor gets.
static const ScreenEntered Entered{
    {.Loader = TLoader::LoadOrderDefaultPayCodeRateForm,
     .ScreenID = "OM17",
     .Open =
         [](const TOpenRequest &request) {
             LoadOrderDefaultPayCodeRateForm({request.Key, request.Context, request.More.value(0) == u"VENDOR"});
         },
     .Sample = {.Key = "00000047"},
     .Of = KeyOf("OM")}};

void ClosePayCodeRates(const QString &orderId, const QString &assignmentId)
{
    for (TForm *form : g_wq.Forms())
        if (auto *open = dynamic_cast<TfrmOMDefaultPayCodes *>(form);
            open && open->Of().OrderID == orderId && open->Of().AssignmentID == assignmentId) {
            g_wq.ShowForm(open);
            open->Close();
        }
}

TfrmOMDefaultPayCodes::TfrmOMDefaultPayCodes(const Record &record)
    : FRecord(record),
      FOfOffer(!OfOrder() && !db1->DoesTableRowExist("OrderAssignment", Sql("ASSIGNMENT_ID = ?", record.AssignmentID)))
{
    SetScreenID(OfOrder() ? "OM17" : "OA03");
    CheckForChanges();
    const int help = mnuMain->IndexOf(mnuMain->MenuItemByCaption("Help"));
    mnuMain->Insert(help, OfOrder() || FOfOffer ? "Show Order" : "Show Assignment", 0, [this] { ShowRecord(); });
    mnuMain->Insert(help + 1, "Refresh", 0, [this] {
        if (RefreshPrompt())
            Load();
    });
    mnuMain->Insert(help + 2, "Reset Rates<br>to Zero", 0, [this] { Reset(); });
    mnuMain->Insert(help + 3, "Calculator", 0, [] { TSysInfoApps::ShowCalculator(); });
    for (const TNamedRow &row : ReadCodes()) {
        const QByteArray number = QByteArray::number(int(FCodes.size()) + 1).rightJustified(2, '0');
        FCodes.push_back({row.Text("Code"), GetCodeDescription(row.Text("Code"), "CodePayBill"), row.Text("SortOrder"),
                          Own<TJexNumEdit>(("pdnumPayRate" + number).constData()),
                          Own<TJexNumEdit>(("pdnumBillRate" + number).constData()),
                          Own<QLabel>(("MarkupValue" + number).constData()),
                          Own<QLabel>(("MarginValue" + number).constData())});
    }
}

void TfrmOMDefaultPayCodes::Design()
{
    resize(Scaled(640, this), Scaled(460, this));
    auto *cells = new QGridLayout;
    cells->setHorizontalSpacing(Scaled(16, this));
    const char *headings[] = {"", FRecord.OfVendor ? "Vendor" : "Pay", "Bill", "Markup", "Margin"};
    for (int column = 0; column < int(std::size(headings)); ++column)
        cells->addWidget(new QLabel(headings[column]), 0, column, column ? Qt::AlignRight : Qt::AlignLeft);
    for (Code &code : FCodes) {
        const int row = cells->rowCount();
        auto *name = new QLabel(code.Name + "  " + code.Description);
        cells->addWidget(name, row, 0);
        int column = 1;
        for (TJexNumEdit *field : {code.Pay, code.Bill}) {
            field->SetDisplayFormat("$,0.00;($,0.00)");
            field->SetMaxLength(10);
            field->SetEditControlWidth(90);
            cells->addWidget(field, row, column++, Qt::AlignRight);
        }
        code.Pay->OnExit = [this, &code] { PayLeft(code); };
        code.Bill->OnExit = [this, &code] { ShowRow(code); };
        for (QLabel *label : {code.Markup, code.Margin})
            cells->addWidget(label, row, column++, Qt::AlignRight | Qt::AlignVCenter);
    }
    cells->addWidget(lblMessage, cells->rowCount(), 0, 1, -1);
    cells->setRowStretch(cells->rowCount(), 1);
    cells->setColumnStretch(int(std::size(headings)), 1);
    Content()->setLayout(cells);
}

// ---- Loading

// Each code with its sort order and its rates.
std::vector<TNamedRow> TfrmOMDefaultPayCodes::ReadCodes() const
{
    return db1->Rows(Sql("EXECUTE Jex_GETPAYCODES_TODISPLAY ?, ?, ?, ?", OfOrder() ? "OM" : "OA", FRecord.OrderID,
                         FRecord.AssignmentID, FRecord.OfVendor));
}

void TfrmOMDefaultPayCodes::FormShow()
{
    TBaseOKCancelForm::FormShow();
    const QString record = OfOrder()  ? "Order " + FRecord.OrderID
                           : FOfOffer ? QString("Assignment")
                                      : "Assignment " + FRecord.AssignmentID;
    SetCaption(record + " Default Pay Code Rates");
    if (!PrimaryID().isEmpty())
        return;
    const QString lock = QStringList{OfOrder() ? "OM" : "OA", FRecord.OrderID, FRecord.AssignmentID}.join('*');
    SetIDVariablesAndLockRow(lock, lock);
    SetScreenContext(OfOrder() ? "OM" : "OA");
    const bool mayChange = Locked() && HereIAm1->MaySave();
    mnuMain->SaveMenu()->SetEnabled(mayChange);
    for (const Code &code : FCodes)
        for (TJexNumEdit *field : {code.Pay, code.Bill})
            field->SetIsReadOnly(!mayChange);
    Load();
}

void TfrmOMDefaultPayCodes::Load()
{
    const WaitCursor wait;
    FContext = RateContextOfOrder(FRecord.OrderID);
    const std::vector<TNamedRow> rows = ReadCodes();
    for (Code &code : FCodes)
        for (const TNamedRow &row : rows)
            if (row.Text("Code") == code.Name) {
                code.LastPay = row.Money("Pay");
                code.Pay->SetLValue(code.LastPay);
                code.Bill->SetLValue(row.Money("Bill"));
                ShowRow(code);
            }
    ClearChanges(this);
}

TRateContext TfrmOMDefaultPayCodes::Context(const Code &code) const
{
    TRateContext context = FContext;
    context.PayCode = code.Name;
    return context;
}

void TfrmOMDefaultPayCodes::ShowRow(const Code &code) const
{
    const TRateResult result =
        CalculateRates(Context(code), TRates{{Currency(code.Pay->GetValue())}, {Currency(code.Bill->GetValue())}})[0];
    ShowRateLight(*code.Markup, result.Markup, result.MarkupLight);
    ShowRateLight(*code.Margin, result.Margin, result.MarginLight);
    lblMessage->setText(result.Message);
}

// The first pay of a code brings the bill that it asks for.
void TfrmOMDefaultPayCodes::PayLeft(Code &code)
{
    const Currency pay(code.Pay->GetValue());
    if (pay == code.LastPay)
        return;
    const bool hasFactors = !GLOBAL_RateBasisOT.IsZero() || !GLOBAL_RateBasisDT.IsZero();
    if (!hasFactors && code.LastPay.IsZero())
        code.Bill->SetValue(DefaultBillRates(Context(code), TThreeRates{pay})[0]);
    code.LastPay = pay;
    ShowRow(code);
}

void TfrmOMDefaultPayCodes::Reset()
{
    if (!mnuMain->SaveMenu()->Enabled())
        return;
    for (Code &code : FCodes) {
        code.Pay->SetValue(0);
        code.Bill->SetValue(0);
        code.LastPay = {};
        ShowRow(code);
    }
}

void TfrmOMDefaultPayCodes::ShowRecord() const
{
    OfOrder() || FOfOffer ? DoOrderPopup(FRecord.OrderID, OpenMaster)
                          : DoAssignmentPopup(FRecord.AssignmentID, OpenMaster);
}

// ---- Saving

int TfrmOMDefaultPayCodes::AskToSave()
{
    return ShowMessageBox({.Text = "Pay/Bill rate information has been changed\nor new pay codes have been added" +
                                   (FOfOffer ? QString() : "\nfor " + Caption()) +
                                   ".\n\nWould you like to save the changes?",
                           .Type = TMsgType::Confirmation,
                           .Buttons = mbYes | mbNo});
}

bool TfrmOMDefaultPayCodes::MayBeSaved()
{
    if (!Locked())
        return Refuse("Someone else is changing these rates.");
    const bool isThere = db1->DoesTableRowExist("OrderMaster", Sql("Order_ID = ?", FRecord.OrderID)) &&
                         (OfOrder() || FOfOffer ||
                          db1->DoesTableRowExist("OrderAssignment", Sql("Assignment_ID = ?", FRecord.AssignmentID)));
    return isThere ||
           Refuse("This record no longer exists. Someone has deleted it, so your changes could not be saved.");
}

bool TfrmOMDefaultPayCodes::Save()
{
    if (FCodes.empty())
        return true;
    // Rows are changed in place: the audit trail tells old and new.
    const QString table = OfOrder() ? "OrderMasterPayCodes" : "OrderAssignmentPayCodes";
    const QString ofRecord =
        OfOrder() ? Sql("ORDER_ID = ?", FRecord.OrderID) : Sql("ASSIGNMENT_ID = ?", FRecord.AssignmentID);
    QStringList names;
    for (const Code &code : FCodes)
        names << code.Name;
    // A code that isn't offered any more would keep rates that nobody sees.
    db1->ExecuteCommand("DELETE FROM " + table + " WHERE " + ofRecord + " AND PayCode NOT IN (" +
                        BuildSQLInList(names) + ')');
    for (const Code &code : FCodes) {
        const QString row = ofRecord + Sql(" AND PayCode = ?", code.Name);
        if (!db1->DoesTableRowExist(table, row))
            db1->ExecuteCommand(
                OfOrder() ? Sql("INSERT INTO OrderMasterPayCodes (ORDER_ID, PayCode, SortOrder) VALUES (?, ?, ?)",
                                FRecord.OrderID, code.Name, OrNull(code.SortOrder))
                          : Sql("INSERT INTO OrderAssignmentPayCodes (ASSIGNMENT_ID, Order_ID, PayCode, SortOrder) "
                                "VALUES (?, ?, ?, ?)",
                                FRecord.AssignmentID, FRecord.OrderID, code.Name, OrNull(code.SortOrder)));
        const Currency pay(code.Pay->GetValue()), bill(code.Bill->GetValue()), none;
        db1->ExecuteCommand(
            (OfOrder() ? Sql("UPDATE OrderMasterPayCodes SET RatePay = ?, RateBill = ? WHERE ", pay, bill)
                       : Sql("UPDATE OrderAssignmentPayCodes SET RatePay = ?, VendorPay = ?, RateBill = ? WHERE ",
                             FRecord.OfVendor ? none : pay, FRecord.OfVendor ? pay : none, bill)) +
            row);
    }
    return true;
}

void TfrmOMDefaultPayCodes::Saved()
{
    for (TForm *form : g_wq.Forms()) {
        if (auto *order = dynamic_cast<TfrmOrderMaster *>(form); order && order->ID() == FRecord.OrderID)
            order->PayCodes.Show(FRecord.OrderID);
        if (auto *assignment = dynamic_cast<TfrmAssignment *>(form);
            assignment && assignment->ID() == FRecord.AssignmentID)
            assignment->RefreshPayCodeCount();
    }
}
