#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"
#include "foundation/values/TextLib.h"
#include "ledger/banks/Splits.h"
#include "ledger/ledger.h"
#include "ledger/payables/Fields.h"
#include "platform/forms/Handler.h"
#include "receivables/receivables.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QLabel>

namespace
{
// Pays a vendor out of the money that is held for a client: a batch with one voucher, shared out over the client's
// reserve lines.
class TfrmAccountingSummaryCheckRequest : public TBaseOKCancelForm
{
public:
    TfrmAccountingSummaryCheckRequest() { SetScreenID("PEO04"); }

    void Design() override
    {
        SetCaption("Accounting Summary Check Request");
        resize(Scaled(920, this), Scaled(560, this));
        Page page(Content(), "AP_PENDING_DOCUMENT");
        page.Add(lblProblem);
        Page &left = page.Column(), &right = page.Column();
        left.Add(pdcbCorporation, "Corporation")
            .Codes("GL_CORPORATION")
            .Required()
            .NoClear()
            .Width(300)
            .OnClick([this] { CorporationChosen(); });
        left.Add(pdcbDepartment, "Department").Codes("GL_DEPARTMENT").Required().NoClear().Width(300).OnClick([this] {
            ClientChosen();
        });
        left.Add(pdedDate, "Date", "document_date").Required();
        left.Add(pdcbVendor, "Vendor").Codes({}).Required().Width(300).OnClick([this] { VendorChosen(); });
        left.Add(pdcbAddress, "Payment Address").Width(300);
        left.Add(pdeDescription, "Description", "Description").Length(50).Width(300);
        left.Add(pdeNumber, "Document Number", "document_number").Length(25).Null().OnExit([this] {
            ValidDocumentNumber(*pdeNumber);
        });
        const auto amount = [this](Page &place, TJexNumEdit *field, const QString &caption) {
            return place.Add(field, caption).Format(",0.00;-,0.00").Length(14).OnChange([this] { ShowDifference(); });
        };
        for (std::size_t line = 0; line < FAmounts.size(); ++line) {
            FAmounts[line] = Own<TJexNumEdit>(("pdneLine" + QByteArray::number(int(line) + 1)).constData());
            amount(right, FAmounts[line], "Line " + QString::number(line + 1));
        }
        amount(right, pdneCheck, "Check Amount").Required();
        right.Add(lblDifference);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        FClassification = db1->ConfigSysReadString(Setting::PEOVendorClassification);
        pdedDate->SelectToday();
        pdcbCorporation->SetItemIndex(0);
        CorporationChosen();
        if (!db1->DoesTableRowExist("CodeVendorClassification", Sql("Code = ?", FClassification))) {
            lblProblem->setText(QString("Please enter a valid vendor classification in the\n\"%1\" config key")
                                    .arg(Setting::PEOVendorClassification));
            mnuMain->SaveMenu()->SetVisible(false);
            for (TJexPanel *field : All<TJexPanel>())
                SetEnabled(field, false);
        }
        ClearChanges(this);
    }

protected:
    bool SavesAgain() const override { return false; } // not before this:
    bool RolledBack() override                         // no batch stays without its voucher
    {
        db1->ExecuteCommand(Sql("EXECUTE AP_BATCH_DELETE ?", std::exchange(FBatch, 0)));
        FLock.reset();
        return false;
    }
    bool MayBeSaved() override
    {
        if (!ValidDocumentNumber(*pdeNumber))
            return false;
        if (Amount(pdneCheck) <= Currency())
            return Refuse("Please enter a check amount", pdneCheck);
        if (Difference() != Currency())
            return Refuse("Please balance the check amount with reserve line entries", pdneCheck);
        if (pdcbAddress->GetItemIndex() < 0)
            return Refuse("No payment addresses were found for this vendor", pdcbVendor);
        return BillMayComeTwice(pdcbVendor->GetCDCode(), "INV", pdeNumber->GetEditText(), pdedDate->GetDate(),
                                Amount(pdneCheck)) &&
               ShareOut() && MakeBatch();
    }
    bool Save() override
    {
        const QString vendor = pdcbVendor->GetCDCode(), branch = Branch();
        const QDate date = pdedDate->GetDate();
        const QString description = pdeDescription->GetEditText(), number = pdeNumber->GetEditText();
        const int document = db1->Insert(
            SqlInsert("AP_PENDING_DOCUMENT", {{"batch_id", FBatch},
                                              {"Vendor_ID", vendor},
                                              {"document_type", "INV"},
                                              {"document_date", date},
                                              {"Amount", Amount(pdneCheck)},
                                              {"on_hold", 0},
                                              {"Description", description.isEmpty() ? "Check Request" : description},
                                              {"document_number", OrNull(number)},
                                              {"TAX_GROUP", PRTaxGroupKeyFromBranchID(branch)},
                                              {"branch_id", branch},
                                              {"address_id", pdcbAddress->CurrentVendorPaymentAddressID().toInt()},
                                              {"due_date", date},
                                              {"discount_date", date},
                                              {"discount_amount", Amount(pdneCheck)}}));
        FSplits.WriteVoucher(document, false);
        return true;
    }

private:
    static Currency Amount(const TJexNumEdit *field) { return Currency(field->GetValue()); }
    Currency Difference() const
    {
        Currency rest = Amount(pdneCheck);
        for (const TJexNumEdit *field : FAmounts)
            rest = rest - Amount(field);
        return rest;
    }
    void ShowDifference()
    {
        const Currency rest = Difference();
        lblDifference->setText("Difference:  $" + JexFormatCurr(rest));
        lblDifference->setStyleSheet(rest == Currency() ? QString() : "color: red; font-weight: bold");
    }
    QString Branch() const // the vendor's
    {
        return db1->ExecuteCommand(
            Sql("SELECT branch_id FROM VendorAffiliated WHERE Vendor_ID = ?", pdcbVendor->GetCDCode()));
    }

    void CorporationChosen()
    {
        pdcbDepartment->DepartmentsForCorporation(pdcbCorporation->GetCDCode());
        if (pdcbDepartment->GetItemIndex() < 0)
            pdcbDepartment->SetItemIndex(0);
        ClientChosen();
    }
    void ClientChosen()
    {
        const int corporation = JexStrToInt(pdcbCorporation->GetCDCode()),
                  department = JexStrToInt(pdcbDepartment->GetCDCode());
        // Of this client alone: another company's vendor would be paid from its own reserves.
        pdcbVendor->SetItems(
            db1->GetOneColumn(Sql("SELECT RTRIM(Vendor_ID) + ' - ' + Vendor_Name FROM VendorAffiliated "
                                  "WHERE branch_id IN (SELECT B.branch_id FROM CFG_BranchProfile B "
                                  "JOIN PR_TAX_GROUP G ON G.PRTaxGroupKey = B.PRTaxGroupKey "
                                  "WHERE B.Department = ? AND G.corporation = ?) AND Classification = ? ORDER BY 1",
                                  department, corporation, FClassification),
                              1));
        pdcbVendor->ClearItemIndex();
        lblProblem->setText(pdcbVendor->Count() > 0 ? QString()
                                                    : "Check requests need a vendor with the classification " +
                                                          FClassification + ". This client has none.");
        VendorChosen();
        FLines = ReserveLinesFor(corporation, department);
        for (std::size_t line = 0; line < FAmounts.size(); ++line) {
            FAmounts[line]->SetValue(0);
            FAmounts[line]->SetLabel(FLines[line].Description);
            SetVisible(FAmounts[line], FLines[line].ReserveID > 0);
        }
        ShowDifference();
    }
    void VendorChosen()
    {
        pdcbAddress->GetVendorPaymentAddresses(pdcbVendor->GetCDCode());
        pdcbAddress->SetItemIndex(pdcbAddress->Count() > 0 ? 0 : -1);
    }

    // Each line is paid by the category of its account.
    bool ShareOut()
    {
        FSplits.Lines.clear();
        for (std::size_t line = 0; line < FAmounts.size(); ++line) {
            const Currency amount = Amount(FAmounts[line]);
            if (amount == Currency())
                continue;
            const TReserveLine &reserve = FLines[line];
            const QString category = db1->ExecuteCommand(
                Sql("SELECT TOP 1 Description FROM GL_CHECKBOOK_CATEGORY WHERE Account = ? ORDER BY Code",
                    reserve.Account));
            if (category.isEmpty())
                return Refuse("Checkbook category was not found for reserve line " + reserve.Description +
                                  "\nwhich maps to GL account " + reserve.AccountAndDescription,
                              FAmounts[line]);
            FSplits.Lines.push_back({category, Branch(), amount, reserve.ReserveID});
        }
        return true;
    }
    bool MakeBatch()
    {
        const QString description = pdeDescription->GetEditText(),
                      batch =
                          NewVoucherBatch(description.isEmpty() ? "Check Request: " + pdcbCorporation->GetEditText() +
                                                                      ", " + pdcbDepartment->GetEditText()
                                                                : description);
        if (batch.isEmpty())
            return false;
        FLock.emplace(*db1, "Batch", batch);
        FBatch = batch.toInt();
        return true;
    }

    TJexCombo *pdcbCorporation = Own<TJexCombo>("pdcbCorporation"), *pdcbDepartment = Own<TJexCombo>("pdcbDepartment"),
              *pdcbVendor = Own<TJexCombo>("pdcbVendor"), *pdcbAddress = Own<TJexCombo>("pdcbPaymentAddress");
    TJexxDate *pdedDate = Own<TJexxDate>("pdedDate");
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription"), *pdeNumber = Own<TJexxEdit>("pdeDocumentNumber");
    TJexNumEdit *pdneCheck = Own<TJexNumEdit>("pdneCheckAmount");
    std::array<TJexNumEdit *, std::tuple_size_v<TReserveLines>> FAmounts{};
    QLabel *lblProblem = Own<QLabel>("lblProblem"), *lblDifference = Own<QLabel>("lblDifference");
    QString FClassification; // of the vendors that can be paid so
    TReserveLines FLines;
    TSplits FSplits{smVoucher};
    int FBatch = 0;
    std::optional<RecordLock> FLock; // on the batch
};

const ScreenEntered Entered{
    {.Loader = TLoader::LoadAccountingSummaryCheckRequest,
     .ScreenID = "PEO04",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmAccountingSummaryCheckRequest>([](auto &) {}); },
     .Sample = {.Modal = true}}};
} // namespace
