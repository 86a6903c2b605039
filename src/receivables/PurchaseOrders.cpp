#include "controls/fields/DateRange.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "orders/Hooks.h"
#include "receivables/receivables.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"
#include "screens/shared/RecordNames.h"

// Purchase orders that customers give: for how long they are good, how much may be billed on them, and what was.

namespace
{
class TfrmAEPO : public TBaseOKCancelForm
{
public:
    explicit TfrmAEPO(const QString &customerId, const QString &number)
    {
        FCustomerID = customerId;
        FNumber = number;
    }

    void Design() override
    {
        SetCaption(FNumber.isEmpty() ? "Add New PO Tracking Information" : "Edit PO Tracking Information");
        Page page(Content(), "CUSTOMER_PO_TRACKING");
        page.Add(lbCustomer, CustomerNameFromID(FCustomerID));
        page.Add(ponumber, "PO Number").Length(50).Required();
        page.Add(podesc30, "Description").Length(30);
        page.Add(ValidDateRange, "Valid Date Range");
        page.Add(limit, "Limit").Format("$,0.00;($,0.00)").Length(14);
        page.Add(cbvisible, "Visible");
        const TNamedRow row = ReadShown(
            Sql("SELECT Description30, ValidDateBegin, ValidDateEnd, LimitAmount, IsVisible FROM CUSTOMER_PO_TRACKING "
                "WHERE CustomerKey = ? AND PurchaseOrder = ?",
                FCustomerID, FNumber));
        const QDate today = QDate::currentDate();
        const auto date = [&](const char *column, QDate otherwise) {
            const QDate stored = row.Date(column);
            return stored.isValid() ? stored : otherwise;
        };
        ponumber->SetEditText(FNumber);
        ponumber->SetIsReadOnly(!FNumber.isEmpty());
        podesc30->SetEditText(row.Text("Description30"));
        ValidDateRange->SetRange(date("ValidDateBegin", today),
                                 date("ValidDateEnd", FNumber.isEmpty() ? today.addDays(90) : today));
        limit->LoadValue(row.Text("LimitAmount"));
        cbvisible->SetChecked(FNumber.isEmpty() || row.Flag("IsVisible"));
    }

protected:
    bool MayBeSaved() override
    {
        const QString number = ponumber->GetEditText();
        return !FNumber.isEmpty() ||
               !db1->DoesTableRowExist("CUSTOMER_PO_TRACKING",
                                       Sql("CustomerKey = ? AND PurchaseOrder = ?", FCustomerID, number)) ||
               Refuse("PO Number " + number + " already exists for this customer. Please enter a different PO Number.",
                      ponumber);
    }
    bool Save() override
    {
        const QString number = ponumber->GetEditText();
        if (FNumber.isEmpty())
            db1->ExecuteCommand(
                Sql("INSERT CUSTOMER_PO_TRACKING (CustomerKey, PurchaseOrder) VALUES (?, ?)", FCustomerID, number));
        db1->ExecuteCommand(SqlUpdate("CUSTOMER_PO_TRACKING",
                                      {{"Description30", OrNull(podesc30->GetEditText())},
                                       {"ValidDateBegin", ValidDateRange->GetStartDate()},
                                       {"ValidDateEnd", ValidDateRange->GetEndDate()},
                                       {"IsVisible", cbvisible->GetChecked()},
                                       {"LimitAmount", limit->GetValue()}},
                                      Sql("CustomerKey = ? AND PurchaseOrder = ?", FCustomerID, number)));
        db1->ExecuteCommand(Sql("EXEC CUSTOMER_PO_REFRESH NULL, ?", FCustomerID)); // what is left follows the limit
        return true;
    }

private:
    QLabel *lbCustomer = Own<QLabel>("lbCustomer");
    TJexxEdit *ponumber = Own<TJexxEdit>("ponumber"), *podesc30 = Own<TJexxEdit>("podesc30");
    TDateRange *ValidDateRange = Own<TDateRange>("ValidDateRange");
    TJexNumEdit *limit = Own<TJexNumEdit>("limit");
    TJexCheckbox *cbvisible = Own<TJexCheckbox>("cbvisible");
    QString FCustomerID, FNumber;
};

class Tfrmpotrack : public TBaseViewGridForm
{
public:
    Tfrmpotrack() { SetScreenID("BP05"); }
    void Initialize(const QString &billingProfile, const QString &customerId)
    {
        FBillingProfileID = billingProfile;
        FCustomerID = customerId;
    }
    QString Chosen() const { return viewGridSQL->CellText("PO Number"); }

    void Design() override
    {
        resize(Scaled(900, this), Scaled(620, this));
        Page page(Content());
        Page &search = page.Row();
        search.Add(pdeCriteria, "&Search").Length(50).Lookup([this] { mnuRefreshClick(); });
        search.Add(pdcbShowAll, "Show All").OnClick([this] {
            SetEnabled(pdeCriteria, !pdcbShowAll->GetChecked());
            mnuRefreshClick();
        });
        page.Add(viewGridSQL);
        QLabel *invoices = page.New<QLabel>("lblInvoices", "Invoices on this purchase order");
        page.Add(JexGridSQL2);
        viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_BILLPROFILE_PO");
        JexGridSQL2->SetJexSQLProcedure("GRID_LOOKUP_BILLPROFILE_PO_INVOICEID");
        viewGridSQL->OnClick = [this] { ShowInvoices(); };
        if (!FSeesInvoices) {
            SetVisible(invoices, false);
            SetVisible(JexGridSQL2, false);
            for (const char *column : {"Used", "Used %", "Remaining", "Last Used"})
                viewGridSQL->HideColumn(column);
        }
        FNew = mnuMain->Insert(3, "New", 0, [this] { Edit({}); });
        FEdit = mnuMain->Insert(4, "Edit", 0, [this] { Edit(Chosen()); });
        FDelete = mnuMain->Insert(5, "Delete...", 0, [this] { Delete(); });
        FNew->SetShortcut(Qt::Key_F4);
        FEdit->SetShortcut(Qt::Key_F3);
    }
    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        mnuRefreshClick();
    }
    void mnuRefreshClick() override
    {
        const QString text = pdeCriteria->GetEditText();
        viewGridSQL->SetJexSQLParameters(Sql("?, ?", FBillingProfileID,
                                             pdcbShowAll->GetChecked() ? "(ALL)"
                                             : text.isEmpty()          ? "(ONLYVISIBLE)"
                                                                       : text));
        viewGridSQL->RefreshSQL();
        ShowInvoices();
        EnableDisable();
        if (viewGridSQL->GetRowCount() > 0)
            viewGridSQL->setFocus();
    }
    void EnableDisable() override
    {
        TBaseViewGridForm::EnableDisable();
        const bool chosen = !Chosen().isEmpty();
        FNew->SetEnabled(FSeesInvoices && HereIAm1->MaySave());
        FEdit->SetEnabled(chosen && FNew->Enabled());
        FDelete->SetEnabled(chosen && FSeesInvoices && HereIAm1->MayDelete());
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if (shift == Qt::NoModifier && IsEnter(key) && pdeCriteria->isAncestorOf(focusWidget())) {
            key = 0;
            mnuRefreshClick();
        } else if (key != Qt::Key_F3) { // "Edit" takes it here, not "Select"
            TBaseViewGridForm::FormKeyDown(key, shift);
        }
    }

private:
    void ShowInvoices()
    {
        if (!FSeesInvoices)
            return;
        JexGridSQL2->SetJexSQLParameters(Sql("?, ?", FBillingProfileID, Chosen()));
        JexGridSQL2->RefreshSQL();
    }
    void Edit(const QString &number)
    {
        if (OpenModalInQueue<TfrmAEPO>([](auto &) {}, FCustomerID, number) == mrOk)
            mnuRefreshClick();
    }
    void Delete()
    {
        if (!Confirmed("Delete this tracking information?", mbNo))
            return;
        Act(*viewGridSQL, [this] {
            db1->ExecuteDeleteCommand(Sql(
                "DELETE FROM CUSTOMER_PO_TRACKING WHERE CustomerKey = ? AND PurchaseOrder = ?", FCustomerID, Chosen()));
        });
        mnuRefreshClick();
    }

    TJexxEdit *pdeCriteria = Own<TJexxEdit>("pdeCriteria");
    TJexCheckbox *pdcbShowAll = Own<TJexCheckbox>("pdcbShowAll");
    TJexGridSQL *JexGridSQL2 = Own<TJexGridSQL>("JexGridSQL2");
    TMenuItem *FNew, *FEdit, *FDelete;
    // Whoever only takes orders chooses a purchase order.
    const bool FSeesInvoices = std::ranges::any_of(SeesBooks, [](TUser::TPermission sees) { return User.*sees; });
    QString FBillingProfileID, FCustomerID;
};
} // namespace

QString ChoosePurchaseOrder(const QString &billingProfile, const QString &customerId)
{
    QString chosen;
    const auto open = [&](Tfrmpotrack &screen) { screen.Initialize(billingProfile, customerId); };
    if (g_wq.NewWindow() < 0)
        return chosen;
    const auto screen = MakeDialog<Tfrmpotrack>();
    open(*screen);
    if (screen->ShowModal() == mrOk)
        chosen = screen->Chosen();
    return chosen;
}

static const bool Entered = [] {
    OrderHooks::ChoosePurchaseOrder = [](const QString &profile, const QString &customer) -> std::optional<QString> {
        const QString chosen = ChoosePurchaseOrder(profile, customer);
        return chosen.isEmpty() ? std::nullopt : std::optional(chosen);
    };
    return true;
}();
