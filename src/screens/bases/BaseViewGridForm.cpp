#include "screens/bases/BaseViewGridForm.h"

#include "controls/Hooks.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/WindowLib.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "platform/forms/Style.h"

#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QScopeGuard>
#include <QVBoxLayout>

TBaseViewGridForm::TBaseViewGridForm(QWidget *parent) : TBaseScrollForm(parent)
{
    setMinimumSize(Scaled(250, this), Scaled(250, this));
    PlaceMenu(mnuMain);
    FCloseMenuItem = mnuMain->Add("Close", 1, [this] { bExitClick(); });
    FCloseMenuItem->SetHint("Close (Esc)");
    FSelectMenuItem = mnuMain->Add("Select", 2, [this] { mnuSelectClick(); });
    FSelectMenuItem->SetShortcut(Qt::Key_F9);
    FRefreshMenuItem = mnuMain->Add("Refresh", 0, [this] { mnuRefreshClick(); });
    FRefreshMenuItem->SetShortcut(Qt::Key_F5);
    FPrintGridMenuItem = mnuMain->Add("Print Grid", 0, [this] { viewGridSQL->PrintGridClick(); });
    FHelpMenuItem = mnuMain->Add("Help", 10, [this] { Fire(ControlHooks::ShowHelp, Caption()); });

    auto *layout = new QVBoxLayout(Content());
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(viewGridSQL);
    SetActiveControl(viewGridSQL);
}

void TBaseViewGridForm::FormCreate()
{
    TBaseScrollForm::FormCreate();
    viewGridSQL->OnDblClick = [this] { mnuSelectClick(); };
    viewGridSQL->AfterCheckboxEvent = [this](bool ticked, int column, int row) { CheckboxEvent(ticked, column, row); };
    viewGridSQL->OnSQLDone = [this] { EnableDisable(); };
    EnableDisable();
}

void TBaseViewGridForm::FormShow()
{
    TBaseScrollForm::FormShow();
    FCheckboxSelected = FMultiCheckboxSelected = false;
}

void TBaseViewGridForm::mnuSelectClick()
{
    if (!FSelectMenuItem->Visible()) // Enter leaves the list open
        return;
    if (Modal())
        SetModalResult(mrOk);
    else
        Close();
}

void TBaseViewGridForm::mnuRefreshClick()
{
    const QString search = FSearchField ? FSearchField->GetEditText() : QString();
    if (FSearched != search)
        viewGridSQL->BeginAtTop();
    // What is told of the rows before doesn't hold for those that are on their way.
    const QString searching = "Searching ...";
    StatusBar1->SetText(searching);
    const auto told = qScopeGuard([&] {
        if (StatusBar1->Text() == searching)
            StatusBar1->SetText({});
    });
    viewGridSQL->ReadAgain();
    FSearched = search;
}

void TBaseViewGridForm::TellFound(const QString &found)
{
    const bool isStopped = viewGridSQL->Metrics().FIsStopped;
    StatusBar1->SetText(
        isStopped ? QString("Stopped after %L1 rows. F5 reads all of them.").arg(viewGridSQL->GetRowCount()) : found);
}

void TBaseViewGridForm::CheckboxEvent(bool, int, int)
{
    const int ticked = viewGridSQL->ColumnCheckCount("Select");
    FCheckboxSelected = ticked > 0;
    FMultiCheckboxSelected = ticked > 1;
}

void TBaseViewGridForm::EnableDisable()
{
    const bool anyRow = viewGridSQL->GetRowCount() > 0;
    FSelectMenuItem->SetEnabled(anyRow);
    FPrintGridMenuItem->SetEnabled(anyRow && viewGridSQL->PrintingAllowed() && GridHooks::PrintPreview);
    if (TMenuItem *options = mnuMain->OptionsMenu())
        options->SetEnabled(anyRow);
}

void TBaseViewGridForm::ShowHeadings(const QString &parameters)
{
    if (viewGridSQL->Metrics().Answered())
        return;
    viewGridSQL->SetJexSQLParameters(parameters);
    viewGridSQL->RefreshSQL();
}

void TBaseViewGridForm::SearchWith(TJexxEdit *field)
{
    FSearchField = field;
    viewGridSQL->Grid().installEventFilter(this);
}

bool TBaseViewGridForm::HasFound() const
{
    return viewGridSQL->GetRow() > 0 && IsOfSearch();
}

bool TBaseViewGridForm::IsOfSearch() const
{
    return FSearchField->GetEditText() == FSearched;
}

bool TBaseViewGridForm::eventFilter(QObject *rows, QEvent *event)
{
    const auto *press = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event) : nullptr;
    const QString typed = press ? press->text() : QString();
    const bool command = press && press->modifiers() & (Qt::ControlModifier | Qt::AltModifier);
    if (command || typed.isEmpty() || !typed[0].isPrint() || typed == u" " || !Visible(FSearchField))
        return TBaseScrollForm::eventFilter(rows, event);
    FSearchField->SetFocus();
    FSearchField->Box()->setText(typed);
    return true;
}

static bool IsTyping(const QWidget *control)
{
    const auto *combo = dynamic_cast<const QComboBox *>(control);
    return dynamic_cast<const QLineEdit *>(control) || (combo && combo->isEditable());
}

void TBaseViewGridForm::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool select = key == Qt::Key_F9 || key == Qt::Key_F3;
    if (shift == Qt::NoModifier && (select || key == Qt::Key_F5)) {
        key = 0;
        if (!select)
            mnuRefreshClick();
        else if (viewGridSQL->GetRowCount() > 0)
            mnuSelectClick();
        return;
    }
    // From a search field above the rows, the arrows lead into them; Enter there takes the row.
    const bool inRows = viewGridSQL->isAncestorOf(ActiveControl()) || ActiveControl() == viewGridSQL;
    if (shift == Qt::NoModifier && viewGridSQL->GetRowCount() > 0) {
        if (!inRows && key == Qt::Key_Down && IsTyping(ActiveControl())) {
            key = 0;
            SetControlFocus(viewGridSQL);
            return;
        }
        if (inRows && IsEnter(key)) {
            key = 0;
            mnuSelectClick();
            return;
        }
    }
    TBaseScrollForm::FormKeyDown(key, shift);
}
