#include "receivables/UnappliedSearch.h"

#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmUnappliedDocumentSearch : public TBaseViewGridForm
{
public:
    void Initialize(const QString &document) { pdeDocument->SetEditText(document); }
    QString Chosen() const { return viewGridSQL->CellText("Document ID").trimmed(); }

    void Design() override
    {
        SetCaption("Find Documents with Unapplied Cash");
        setMinimumSize(Scaled(680, this), Scaled(400, this));
        resize(Scaled(820, this), Scaled(560, this));
        Page page(Content());
        Page &search = page.Row();
        search.Add(pdeCustomer, "Search Customer Name").Length(30).Lookup([this] { SearchCustomer(); });
        search.Add(pdeDocument, "Search Documents").Length(15).Lookup([this] { SearchDocument(); });
        page.New<QLabel>("lblProfiles", "Billing Profiles with Documents containing Unapplied Cash");
        page.Add(gridProfiles);
        page.Add(lblDocuments);
        page.Add(viewGridSQL);
        page.Add(lblSelected);
        gridProfiles->SetJexSQLProcedure("GRID_LOOKUP_BILLINGPROFILE_UNAPPLIED");
        viewGridSQL->SetJexSQLProcedure("GRID_DOCUMENT_UNAPPLIED_CREDITS");
        gridProfiles->OnClick = [this] { ShowDocuments(); };
        gridProfiles->OnDblClick = [this] {
            if (viewGridSQL->GetRowCount() == 1)
                mnuSelectClick();
            else
                viewGridSQL->setFocus();
        };
        viewGridSQL->OnClick = [this] { EnableDisable(); };
    }
    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        if (pdeDocument->GetEditText().isEmpty())
            SearchCustomer();
        else
            SearchDocument();
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        const bool enter = key == Qt::Key_Return || key == Qt::Key_Enter;
        if (enter && (pdeCustomer->isAncestorOf(focusWidget()) || pdeDocument->isAncestorOf(focusWidget()))) {
            key = 0;
            if (pdeCustomer->isAncestorOf(focusWidget()))
                SearchCustomer();
            else
                SearchDocument();
        } else {
            TBaseViewGridForm::FormKeyDown(key, shift);
        }
    }
    void EnableDisable() override
    {
        TBaseViewGridForm::EnableDisable();
        lblSelected->setText("Selected Document: " + (Chosen().isEmpty() ? QString("None") : Chosen()));
    }

private:
    void SearchCustomer()
    {
        gridProfiles->SetJexSQLParameters(Sql("?", OrNull(pdeCustomer->GetEditText())));
        gridProfiles->RefreshSQL();
        ShowDocuments();
    }
    // By a document: its customer, and the document among the customer's.
    void SearchDocument()
    {
        const QString document = pdeDocument->GetEditText();
        pdeCustomer->SetEditText(
            db1->ExecuteCommand(
                   Sql("SELECT C.Customer_Name FROM AR_DOCUMENT D JOIN CustomerMaster C ON C.Customer_ID = "
                       "D.CustomerKey WHERE D.DocumentKey = ?",
                       document))
                .left(30));
        SearchCustomer();
        const QString profile =
            db1->ExecuteCommand(Sql("SELECT BillingProfileKey FROM AR_DOCUMENT WHERE DocumentKey = ?", document));
        if (gridProfiles->SelectRow({"Billing Profile Key"}, {profile}))
            ShowDocuments();
        viewGridSQL->SelectRow({"Document ID"}, {document});
    }
    void ShowDocuments()
    {
        const QString profile = gridProfiles->CellText("Billing Profile Key").trimmed();
        viewGridSQL->SetJexSQLParameters(Sql("?", OrNull(profile)));
        viewGridSQL->RefreshSQL();
        lblDocuments->setText(profile.isEmpty() ? "Documents with Unapplied Cash"
                                                : "Documents in Billing Profile  " + profile + "  with Unapplied Cash");
        EnableDisable();
    }

    TJexxEdit *pdeCustomer = Own<TJexxEdit>("pdeCustomer"), *pdeDocument = Own<TJexxEdit>("pdeDocument");
    TJexGridSQL *gridProfiles = Own<TJexGridSQL>("gridProfiles");
    QLabel *lblDocuments = Own<QLabel>("lblDocuments"), *lblSelected = Own<QLabel>("lblSelected");
};
} // namespace

QString FindUnappliedDocument(const QString &document)
{
    if (g_wq.NewWindow() < 0)
        return {};
    const auto screen = MakeDialog<TfrmUnappliedDocumentSearch>();
    screen->Initialize(document);
    return screen->ShowModal() == mrOk ? screen->Chosen() : QString();
}
