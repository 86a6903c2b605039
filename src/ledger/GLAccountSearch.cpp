#include "ledger/GLAccountSearch.h"

#include "controls/fields/JexComboControl.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/GLConfiguration.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "ledger/ledger.h"
#include "platform/forms/Cursor.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QWheelEvent>

// --- The accounts found ---

void TGLAccountResults::Select(int row)
{
    setCurrentRow(count() ? IntegerBound(0, row, count() - 1) : -1);
}

void TGLAccountResults::focusInEvent(QFocusEvent *event)
{
    Fire(OnEnter);
    QListWidget::focusInEvent(event);
}

void TGLAccountResults::wheelEvent(QWheelEvent *event)
{
    Select(currentRow() + (event->angleDelta().y() < 0 ? 1 : -1));
    event->accept();
}

void TGLAccountResults::keyPressEvent(QKeyEvent *event)
{
    if (event->key() != Qt::Key_Delete)
        return QListWidget::keyPressEvent(event);
    if (const int row = currentRow(); row >= 0) {
        delete takeItem(row);
        Select(row);
    }
}

// --- The dialog ---

namespace
{
constexpr int MostSearches = 20, MostAccounts = 30, LongestSearch = 128;

// What the dialog finds again when it opens: the newest first.
struct {
    QStringList Searches, Finds, Accounts, Results;
} Earlier;
} // namespace

std::optional<QString> SearchGLAccount()
{
    const auto dialog = MakeDialog<TfrmGLAccountSearch>();
    return dialog->ShowModal() == mrOk ? std::optional(dialog->SearchResult()) : std::nullopt;
}

void SearchesGLAccounts(TJexCombo &field, std::function<void()> chosen)
{
    const auto search = [&field, chosen = std::move(chosen)] {
        if (const auto found = SearchGLAccount())
            field.SelectItem(*found);
        Fire(chosen);
    };
    field.SetOnLookup(search);
    field.setlookup(true);
    field.A_OnKeyDown = [search](QKeyEvent &key) {
        if (IsEnter(key.key()))
            search();
    };
}

void ForgetSearchedGLAccounts()
{
    Earlier.Accounts.clear();
    Earlier.Results.clear();
}

TfrmGLAccountSearch::TfrmGLAccountSearch(QWidget *parent) : TBForm(parent)
{
    SetCaption("General Ledger Account Search");
    SetScreenID("GLACCOUNTSEARCH");
    setMinimumSize(Scaled(698, this), Scaled(460, this));
}

void TfrmGLAccountSearch::Design()
{
    Page page(this);
    page.Add(cbSearchFor, "Search &For").Width(360);
    page.Beside(bSearch, "&Search").OnClick([this] { Search(); });
    Page &types = page.Row();
    types.Add(rbDescription, "&Description").CaptionRight().Initial("1");
    types.Add(rbNumber, "&Number").CaptionRight();
    types.Add(rbCategory, "C&ategory").CaptionRight();
    page.Add(lbResults);
    page.Add(cbFind, "F&ind in Results").Width(360).OnChange([this] { FindNext(); });
    page.Beside(bNext, "Ne&xt").OnClick([this] { FindNext(); });
    page.Add(cbRecentAccounts, "&Recent Accounts").Width(360).OnChange([this] { lbResults->setCurrentRow(-1); });
    Page &buttons = page.Buttons();
    buttons.Add(bOK, "&OK").OnClick([this] { Choose(); });
    buttons.Add(bClear, "C&lear and Exit")
        .Hint("Use the default account on the previous screen and exit")
        .OnClick([this] {
            FSearchResult.clear();
            SetModalResult(mrOk);
        });
    buttons.Add(bCancel, "&Cancel").OnClick([this] { bExitClick(); });
    page.Add(StatusBar1);

    for (TJexCombo *typed : {cbSearchFor, cbFind}) {
        typed->SetStyleDropDown(true);
        typed->Box()->lineEdit()->setMaxLength(LongestSearch);
    }
    On(cbFind->Box(), &QComboBox::editTextChanged, [this] { EnableDisable(); });
    On(lbResults, &QListWidget::itemDoubleClicked, [this] { Choose(); });
    On(lbResults, &QListWidget::currentRowChanged, [this] {
        if (lbResults->currentRow() >= 0) {
            FOldSearchResultsIndex = lbResults->currentRow();
            cbRecentAccounts->ClearItemIndex();
        }
        EnableDisable();
    });
    lbResults->OnEnter = [this] {
        if (lbResults->currentRow() < 0)
            lbResults->Select(FOldSearchResultsIndex);
    };
}

void TfrmGLAccountSearch::FormShow()
{
    TBForm::FormShow();
    GLConfiguration.ReadFromDatabase(*db1);
    cbSearchFor->SetItems(Earlier.Searches);
    cbFind->SetItems(Earlier.Finds);
    cbRecentAccounts->SetItems(Earlier.Accounts);
    lbResults->addItems(Earlier.Results);
    EnableDisable();
    cbSearchFor->SetFocus();
}

void TfrmGLAccountSearch::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (!IsEnter(key))
        return TBForm::FormKeyDown(key, shift);
    key = 0;
    QWidget *control = ActiveControl();
    if (cbSearchFor->isAncestorOf(control))
        Search();
    else if (cbFind->isAncestorOf(control))
        FindNext();
    else if (control == lbResults)
        Choose();
    else if (auto *button = qobject_cast<QPushButton *>(control))
        button->click();
    else
        bSearch->setFocus();
}

void TfrmGLAccountSearch::EnableDisable()
{
    SetEnabled(lbResults, lbResults->count() > 0);
    SetEnabled(bNext, !cbFind->GetEditText().isEmpty());
    SetEnabled(cbRecentAccounts, cbRecentAccounts->Count() > 0);
    SetEnabled(bOK, lbResults->currentRow() >= 0 || cbRecentAccounts->GetItemIndex() >= 0);
}

QString TfrmGLAccountSearch::SearchedColumn() const
{
    return rbNumber->GetChecked()     ? QString("CAST(A.Account AS VARCHAR)")
           : rbCategory->GetChecked() ? QString("C.Description")
                                      : QString("A.Description");
}

void TfrmGLAccountSearch::Search()
{
    const WaitCursor wait;
    const QString text = cbSearchFor->GetEditText();
    const QStringList found = db1->GetOneColumn(
        "SELECT dbo.fmt_account(A.Account, 1) + '   [' + C.Description + ']' FROM GL_ACCOUNT A "
        "JOIN GL_ACCOUNT_CATEGORY C ON A.Category = C.Code WHERE A.Active = 1 AND A.Account > 0 AND " +
            SearchedColumn() + (text.isEmpty() ? QString(" IS NOT NULL") : Sql(" LIKE ?", u'%' + text + u'%')) +
            " ORDER BY A.Account",
        1);
    Earlier.Results = found;
    lbResults->clear();
    lbResults->addItems(found);
    lbResults->Select(0);
    EnableDisable();
    if (found.isEmpty()) {
        cbSearchFor->SetFocus();
    } else {
        Remember(*cbSearchFor, Earlier.Searches);
        lbResults->setFocus();
    }
    StatusBar1->SetText(QString("%1  %2  Found")
                            .arg(FormatNumber("0,", found.size()), Pluralize("Account", "s", true, int(found.size()))));
}

// What is typed comes to the top of the field's list.
void TfrmGLAccountSearch::Remember(TJexCombo &field, QStringList &earlier)
{
    const QString text = field.GetEditText();
    AddToBeginOfList(text, earlier, 0, MostSearches);
    field.SetItems(earlier);
    field.SetEditText(text);
}

void TfrmGLAccountSearch::FindNext()
{
    const QString text = cbFind->GetEditText();
    if (text.isEmpty())
        return;
    const int count = lbResults->count(), current = lbResults->currentRow();
    for (int step = 1; step <= count; ++step) {
        const int row = (current + step) % count;
        if (!lbResults->item(row)->text().contains(text, Qt::CaseInsensitive))
            continue;
        lbResults->setCurrentRow(row);
        Remember(*cbFind, Earlier.Finds);
        return lbResults->setFocus();
    }
    cbSearchFor->SetFocus();
}

void TfrmGLAccountSearch::Choose()
{
    const QListWidgetItem *found = lbResults->currentItem();
    const QString account = found ? found->text().section(u'[', 0, -2).trimmed() : cbRecentAccounts->GetEditText();
    if (account.isEmpty())
        return;
    FSearchResult = account;
    AddToBeginOfList(account, Earlier.Accounts, 0, MostAccounts);
    SetModalResult(mrOk);
}
