#include "receivables/UnappliedCash.h"

#include "controls/fields/JexxEdit.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

namespace
{
class TfrmUnappliedDocumentSearch : public TUnappliedSearch
{
public:
    explicit TfrmUnappliedDocumentSearch(const QString &document) { pdeDocument->SetEditText(document); }

    void Design() override
    {
        SetCaption("Find Documents with Unapplied Cash");
        lblOwners->setText("Billing Profiles with Documents containing Unapplied Cash");
        gridOwners->SetJexSQLProcedure("GRID_LOOKUP_BILLINGPROFILE_UNAPPLIED");
        viewGridSQL->SetJexSQLProcedure("GRID_DOCUMENT_UNAPPLIED_CREDITS");
        TUnappliedSearch::Design();
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        const bool enter = IsEnter(key);
        if (enter && (pdeCustomer->isAncestorOf(focusWidget()) || pdeDocument->isAncestorOf(focusWidget()))) {
            key = 0;
            if (pdeCustomer->isAncestorOf(focusWidget()))
                SearchCustomer();
            else
                SearchDocument();
        } else {
            TUnappliedSearch::FormKeyDown(key, shift);
        }
    }

protected:
    void DesignSearch(Page &page) override
    {
        Page &search = page.Row();
        search.Add(pdeCustomer, "Search Customer Name").Length(30).Lookup([this] { SearchCustomer(); });
        search.Add(pdeDocument, "Search Documents").Length(15).Lookup([this] { SearchDocument(); });
    }
    void Search() override
    {
        if (pdeDocument->GetEditText().isEmpty())
            SearchCustomer();
        else
            SearchDocument();
    }
    void ShowDocuments() override
    {
        const QString profile = gridOwners->CellText("Billing Profile Key");
        viewGridSQL->SetJexSQLParameters(Sql("?", OrNull(profile)));
        viewGridSQL->RefreshSQL();
        lblDocuments->setText(profile.isEmpty() ? "Documents with Unapplied Cash"
                                                : "Documents in Billing Profile  " + profile + "  with Unapplied Cash");
        EnableDisable();
    }

private:
    void SearchCustomer()
    {
        gridOwners->SetJexSQLParameters(Sql("?", OrNull(pdeCustomer->GetEditText())));
        gridOwners->RefreshSQL();
        ShowDocuments();
    }
    // By a document: its customer, and the document among the customer's.
    void SearchDocument()
    {
        const TNamedRow row =
            db1->Row(Sql("SELECT C.Customer_Name, D.BillingProfileKey FROM AR_DOCUMENT D "
                         "JOIN CustomerMaster C ON C.Customer_ID = D.CustomerKey WHERE D.DocumentKey = ?",
                         pdeDocument->GetEditText()));
        pdeCustomer->SetEditText(row.Text("Customer_Name").left(30));
        SearchCustomer();
        if (gridOwners->SelectRow({"Billing Profile Key"}, {row.Text("BillingProfileKey")}))
            ShowDocuments();
        viewGridSQL->SelectRow({"Document ID"}, {pdeDocument->GetEditText()});
    }

    TJexxEdit *pdeCustomer = Own<TJexxEdit>("pdeCustomer"), *pdeDocument = Own<TJexxEdit>("pdeDocument");
};
} // namespace

FormPointer<TUnappliedSearch> MakeUnappliedSearch(const QString &document)
{
    return MakeDialog<TfrmUnappliedDocumentSearch>(document);
}
