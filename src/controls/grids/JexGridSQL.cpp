#include "controls/grids/JexGridSQL.h"

#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "foundation/services/Onboarding.h"
#include "foundation/values/DateTime.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Component.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"
#include "platform/forms/StringGrid.h"

#include <QAction>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QScrollBar>
#include <QVBoxLayout>

namespace GridHooks
{
std::function<void(TJexGridSQL &)> AdvancedSort, PrintPreview;
}

namespace
{
constexpr int maxSortColumns = 5;
const QString noProcedure = QStringLiteral("GRID_STUB_PROC"); // of grids that their screens fill

// "2, 3 desc,2" becomes "2,3 DESC". Files that users can edit reach it: nothing but column numbers passes.
QString CleanSortOrder(const QString &order)
{
    static const QRegularExpression item("^(\\d{1,3})( +(ASC|DESC))?$");
    QStringList items, columns;
    for (const QString &text : order.toUpper().split(u',', Qt::SkipEmptyParts)) {
        const auto match = item.match(text.trimmed());
        if (!match.hasMatch())
            throw EConvertError(QStringLiteral("The list can't be sorted by '%1'.").arg(text));
        const QString column = match.captured(1);
        if (columns.contains(column) || items.size() == maxSortColumns)
            continue;
        columns << column;
        items << (match.captured(3) == u"DESC" ? column + " DESC" : column);
    }
    return items.join(u',');
}

struct SortItem {
    int Column = 0;
    bool Descending = false;
};

SortItem FirstSortItem(const QString &order)
{
    const QString first = order.section(u',', 0, 0);
    return {first.section(u' ', 0, 0).toInt(), first.endsWith(u"DESC")};
}

QString SortText(int column, bool descending)
{
    return QString::number(column) + (descending ? " DESC" : "");
}
} // namespace

TJexGridSQL::TJexGridSQL(QWidget *parent)
    : QWidget(parent), GridVisible(new TStringGrid(this)), FMetrics(*GridVisible), FDatabase(db1)
{
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(GridVisible);
    setFocusProxy(GridVisible);
    GridVisible->SetRowCount(1);
    GridVisible->SetColCount(2);
    SetRowColours(Visual.FRowEven, Visual.FRowOdd);
    MakeSortMenu();
    FMetrics.OnFirstRows = [this] { ShowFirstRows(); };

    GridVisible->OnClick = [this] {
        if (!FRefreshing && !FQuiet)
            Fire(OnClick);
    };
    GridVisible->OnDblClick = [this] {
        if (GetRow() > 0)
            Fire(OnDblClick);
    };
    // A click beside a row is one on it, a click below them all one on the last.
    GridVisible->OnMouseDown = [this](int, int row, Qt::MouseButton, const QPoint &place) {
        if (const int beside = GridVisible->rowAt(place.y()); row < 0 && GetRowCount() > 0)
            SetRow(beside < 0 ? GetRowCount() : beside + 1);
    };
    GridVisible->OnCheckClick = [this](int column, int row, bool ticked) {
        Enter(column, row, ticked ? "1" : "0");
        Fire(AfterCheckboxEvent, ticked, column, row);
    };
    GridVisible->OnHeadingClick = [this](int column) { HeadingClicked(column); };
    GridVisible->OnColumnSized = [this](int column, int) {
        FMetrics.TakeWidth(column);
        FMetrics.FAutoSize = false;
        FAutoFitMenuItem->setChecked(false);
        WriteIni();
    };
    GridVisible->OnContextMenu = [this](int column, int row, const QPoint &place) { ShowMenu(column, row, place); };
}

TJexGridSQL::~TJexGridSQL()
{
    Guarded([this] { WriteIni(); });
}

// ---- What it shows

void TJexGridSQL::SetJexSQLProcedure(const QString &procedure)
{
    if (!FJexSQLProcedure.isEmpty())
        WriteIni();
    FJexSQLProcedure = procedure.trimmed();
    if (FJexSQLProcedure.isEmpty())
        FMetrics.ReadIni({}); // forgets the hidden columns
    else
        ReadIni();
}

void TJexGridSQL::ReadIni(bool restoreDefaults)
{
    FMetrics.ReadIni(FJexSQLProcedure, restoreDefaults);
    FMetrics.FSQLRowCount = 0;
    FAutoFitMenuItem->setChecked(FMetrics.FAutoSize);
    FMetrics.ResetGrid();
    updateGeometry();
    try {
        SetJexSortOrder(FMetrics.GetSortOrder());
    } catch (const EConvertError &) { // of a damaged file
        SetJexSortOrder("1");
    }
    Fire(OnAfterReadGridINI);
}

void TJexGridSQL::RestoreDefaults()
{
    if (FJexSQLProcedure.isEmpty())
        return; // the screen fills it itself
    const bool loaded = FMetrics.Answered();
    RememberRow();
    ReadIni(true);
    if (loaded)
        ReadAgain();
}

void TJexGridSQL::WriteIni()
{
    if (GetRowCount() > 0 && FJexSQLProcedure.compare(noProcedure, Qt::CaseInsensitive) != 0)
        FMetrics.WriteIni(FSaveCurrentSortOrder ? FJexSortOrder : QString());
}

void TJexGridSQL::SetColumns(const QStringList &names)
{
    std::vector<TResultColumn> columns;
    for (const QString &name : names)
        columns.push_back({name});
    FMetrics.TakeColumns(columns);
}

void TJexGridSQL::SetCustomColumnNames(const QStringList &columns, const QStringList &headings)
{
    for (int i = 0; i < std::min(columns.size(), headings.size()); ++i)
        FMetrics.SetHeading(columns[i], headings[i]);
}

void TJexGridSQL::HideColumn(const QString &column)
{
    FMetrics.HideColumn(column);
}

QString TJexGridSQL::Command() const
{
    QStringList arguments;
    if (!FJexSortOrder.isEmpty())
        arguments << SqlValue(FJexSortOrder).Text();
    if (!FSQLParameters.isEmpty())
        arguments << FSQLParameters;
    return FJexSQLProcedure + ' ' + arguments.join(" , ");
}

void TJexGridSQL::RefreshSQL()
{
    if (FRefreshing)
        return;
    ForgetEntered();
    ReadAgain();
}

void TJexGridSQL::ReadAgain()
{
    if (FRefreshing)
        return;
    const QString name = Name(this);
    LogCmd("Start TJexGridSQL.RefreshSQL: " + name);
    const int topRow = GridVisible->TopRow(), leftColumn = GridVisible->LeftCol();
    RememberRow();
    if (std::exchange(FReadParameters, FSQLParameters) != FSQLParameters)
        FCurrent.Row = std::min(FCurrent.Row, 1); // its place was one among others
    if (std::exchange(FBeginAtTop, false))
        FCurrent = {};
    QStringList selected;
    if (const std::vector<int> rows = GridVisible->SelectedRows(); rows.size() > 1)
        for (const int row : rows)
            selected << Records().value(row - 1);
    FWasEdited = Edited();
    FUntouched.reset();
    FRecords.clear();
    FOwnRows = false;

    struct Finish {
        TJexGridSQL &Grid;
        ~Finish()
        {
            Grid.FRefreshing = false;
            Grid.GridVisible->EndUpdate();
        }
    };
    std::exception_ptr failure;
    {
        FRefreshing = true;
        GridVisible->BeginUpdate();
        const Finish finish{*this};
        try {
            Load();
        } catch (...) {
            failure = std::current_exception();
        }
        FitColumns();
    }
    if (!failure)
        PutBackEntered();
    const bool quiet = std::exchange(FQuiet, true);
    GridVisible->SetTopRow(std::min(std::max(1, topRow), std::max(1, GetRowCount())));
    SelectSavedRow();
    if (!selected.isEmpty())
        GridVisible->SetSelectedRows(RowsOf(selected));
    GridVisible->SetLeftCol(leftColumn);
    FQuiet = quiet;
    {
        const QScopedValueRollback filling(FFilling, true); // what the screen adds to the rows
        Fire(OnSQLDone);
    }
    FUntouched.reset();
    if (failure)
        std::rethrow_exception(failure);
    LogCmd("End TJexGridSQL.RefreshSQL: " + name);
}

void TJexGridSQL::FitColumns()
{
    if (FMetrics.FAutoSize)
        AutoFitColumns();
    else
        FMetrics.FitFigures();
}

// A long list is seen while it is still being read, unless it will open at a place further down.
void TJexGridSQL::ShowFirstRows()
{
    if (FCurrent.Row > 1)
        return;
    if (FReadCommand != Command())
        FCurrent = {}; // what is seen stays in its place: a click on it may be on its way
    FitColumns();
    GridVisible->ShowSoFar();
    GridVisible->SetTopRow(1);
    if (TForm *form = FormOf(this))
        form->ShowAlready();
}

void TJexGridSQL::Load()
{
    if (FJexSortOrder.isEmpty())
        SetJexSortOrder(FMetrics.GetSortOrder());
    GridVisible->Clear();
    for (int column = 0; column < FMetrics.GetColumnCount(); ++column)
        GridVisible->SetCell(column, 0, FMetrics.GetColumn(column)->FCaption);
    const QString saved = FMetrics.GetSortOrder();
    const auto read = [this] {
        FDatabase->ExecuteToGridEx(Command(), *GridVisible, EnableZozuDudidMenu(), true, FMetrics);
    };
    try {
        if (FMetrics.Answered() || FJexSortOrder == u"1") {
            read();
        } else {
            try {
                const QuietErrors quiet(*FDatabase);
                read();
            } catch (const ESQLError &error) { // the user's own order may be by a column that an update has removed
                if (error.Message().contains("ORDER BY position"))
                    SetJexSortOrder("1");
                read();
            }
        }
    } catch (...) {
        GridVisible->SetRowCount(GetRowCount() + 1);
        throw;
    }
    if (FMetrics.GetSortOrder() != saved && FJexSortOrder == saved) { // an update has added a column before that one
        SetJexSortOrder(FMetrics.GetSortOrder());
        return Load();
    }
    GridVisible->SetRowCount(GetRowCount() + 1);
    GridVisible->KeepAsRead();
    FReadCommand = Command();
    FSinceRead.start();
}

bool TJexGridSQL::CancelGrid()
{
    if (FRefreshing)
        FDatabase->FBailFromGrid = true;
    return FRefreshing;
}

void SetJexGridSQLDatabase(ComponentOwner *screen, TJexDatabase *database)
{
    for (TJexGridSQL *grid : screen->All<TJexGridSQL>())
        grid->SetDatabase(database);
}

// ---- Order

void TJexGridSQL::SetJexSortOrder(const QString &order)
{
    FJexSortOrder = CleanSortOrder(order);
    const SortItem first = FirstSortItem(FJexSortOrder);
    GridVisible->SetSortMark(first.Column > 0 ? first.Column : -1, first.Descending);
}

void TJexGridSQL::SetSortAllowed(bool allowed)
{
    FSortAllowed = allowed;
}

bool TJexGridSQL::IsSortedByColumn(const QString &column, TEnumSortDirection direction, bool first) const
{
    const QString number = QString::number(FMetrics.IndexByName(column));
    const QStringList items = first ? QStringList(FJexSortOrder.section(u',', 0, 0)) : FJexSortOrder.split(u',');
    return (direction != sdDescending && items.contains(number)) ||
           (direction != sdAscending && items.contains(number + " DESC"));
}

void TJexGridSQL::SortBy(const QString &order)
{
    SetJexSortOrder(order);
    Guarded([this] { ReadAgain(); });
}

// Rows that the database doesn't know would be gone.
bool TJexGridSQL::MaySort() const
{
    return FSortAllowed && !FOwnRows && !FJexSQLProcedure.isEmpty() &&
           FJexSQLProcedure.compare(noProcedure, Qt::CaseInsensitive) != 0;
}

void TJexGridSQL::HeadingClicked(int column)
{
    const TGridColumn *clicked = FMetrics.GetColumn(column);
    if (FRefreshing || !MaySort() || !clicked || !clicked->FSortable)
        return;
    const SortItem first = FirstSortItem(FJexSortOrder);
    SortBy(SortText(column, first.Column == column && !first.Descending));
}

void TJexGridSQL::MakeSortMenu()
{
    FSortPopupMenu = new TJexPopupMenu(this);
    FAscending = FSortPopupMenu->Add("Sort Ascending", [this] { SortBy(SortText(FMenuColumn, false)); });
    FDescending = FSortPopupMenu->Add("Sort Descending", [this] { SortBy(SortText(FMenuColumn, true)); });
    FAdvanced = FSortPopupMenu->Add("Advanced Sort...", [this] { Fire(GridHooks::AdvancedSort, *this); });
    FSortPopupMenu->addSeparator();
    FPrintMenuItem = FSortPopupMenu->Add("Print Grid...", [this] { PrintGridClick(); });
    FSortPopupMenu->addSeparator();
    FRestore = FSortPopupMenu->Add("Restore Default Settings", [this] { RestoreDefaults(); });
    FAutoFitMenuItem = FSortPopupMenu->Add("AutoFit Columns", [this] {
        FMetrics.FAutoSize = FAutoFitMenuItem->isChecked();
        if (FMetrics.FAutoSize)
            ReadAgain();
        WriteIni();
    });
    FAutoFitMenuItem->setCheckable(true);
}

void TJexGridSQL::ShowMenu(int column, int row, const QPoint &place)
{
    if (row != 0) {
        Fire(OnJustBeforePopupMenu, column, row);
        if (PopupMenu && GetRowCount() > 0)
            PopupMenu->Popup(place);
        return;
    }
    FMenuColumn = column;
    const TGridColumn *clicked = FMetrics.GetColumn(column);
    const bool sortable = MaySort() && clicked && clicked->FSortable && GetRowCount() > 0;
    const QString caption = clicked ? clicked->FCaption : QString();
    FAscending->setText("Sort Ascending:    " + caption);
    FDescending->setText("Sort Descending:  " + caption);
    FAscending->setEnabled(sortable);
    FDescending->setEnabled(sortable);
    FAdvanced->setEnabled(MaySort() && GetRowCount() > 0 && GridHooks::AdvancedSort);
    FRestore->setEnabled(MaySort());
    FAutoFitMenuItem->setEnabled(MaySort());
    FSortPopupMenu->Popup(place);
}

static QAction *ItemWithKey(const QMenu &menu, const QKeySequence &key)
{
    for (QAction *item : menu.actions()) {
        if (item->shortcut() == key)
            return item;
        if (QAction *inner = item->menu() ? ItemWithKey(*item->menu(), key) : nullptr)
            return inner;
    }
    return nullptr;
}

// Function keys work wherever the cursor is; others belong to the field that is being edited.
bool TJexGridSQL::TakeFormKey(int key, Qt::KeyboardModifiers shift)
{
    const bool isFunction = key >= Qt::Key_F1 && key <= Qt::Key_F12;
    const QKeySequence pressed(QKeyCombination(shift & ~Qt::KeypadModifier, Qt::Key(key)));
    if (!PopupMenu || GetRowCount() == 0 || !isVisible() || !(isFunction || GridVisible->hasFocus()) ||
        !ItemWithKey(*PopupMenu, pressed))
        return false;
    Guarded([&] {
        Fire(OnJustBeforePopupMenu, GridVisible->Col(), GetRow()); // which may choose another menu
        Fire(PopupMenu->OnPopup);
        if (QAction *item = ItemWithKey(*PopupMenu, pressed); item && item->isVisible())
            item->trigger();
    });
    return true;
}

// ---- Look

QSize TJexGridSQL::sizeHint() const
{
    int wide = GridVisible->verticalScrollBar()->sizeHint().width() + 2 * GridVisible->frameWidth();
    for (int column = 0; column < GridVisible->ColCount(); ++column)
        wide += GridVisible->ColWidth(column);
    return {wide, QWidget::sizeHint().height()};
}

void TJexGridSQL::AutoFitColumns()
{
    if (!FMetrics.GridAutoSize())
        return;
    updateGeometry();
    WriteIni();
}

void TJexGridSQL::HideNullColumns()
{
    if (GetRowCount() < 2)
        return;
    GridVisible->BeginUpdate();
    for (int column = 1; column < GridVisible->ColCount(); ++column) {
        bool anyText = false;
        for (int row = 1; row <= GetRowCount() && !anyText; ++row)
            anyText = !GridVisible->Cell(column, row).isEmpty();
        if (!anyText)
            GridVisible->SetColHidden(column, true);
    }
    GridVisible->EndUpdate();
}

void TJexGridSQL::SetRowColours(const QColor &even, const QColor &odd)
{
    GridVisible->SetRowColors(odd, even);
}

void TJexGridSQL::SetAgenda()
{
    GridVisible->OnCellLook = [this](int, int row, TCellLook &look) {
        const auto when = row > 0 ? ReadDateTime(GridVisible->Cell(3, row)) : std::nullopt;
        const bool wholeDay = when && when->Time() == QTime(0, 0);
        if (when && when->AddDays(wholeDay) < DateTime::Now())
            look.Fore = Qt::red;
    };
}

// ---- Rights

void TJexGridSQL::AllowPrinting(bool allowed)
{
    FPrintMenuItem->setEnabled(allowed);
}

bool TJexGridSQL::PrintingAllowed() const
{
    return FPrintMenuItem->isEnabled();
}

void TJexGridSQL::PrintGridClick()
{
    LogCmd("Grid Print: " + Name(this));
    Fire(GridHooks::PrintPreview, *this);
}
