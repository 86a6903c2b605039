#pragma once

#include "controls/grids/GridMetrics.h"
#include "controls/layout/Visual.h"
#include "foundation/user/HereIAm.h"
#include "foundation/values/Currency.h"

#include <QElapsedTimer>
#include <QHash>
#include <QPointer>
#include <QStringList>
#include <QWidget>
#include <functional>
#include <optional>
#include <vector>

class ComponentOwner;
class QAction;
class TJexDatabase;
class TJexPopupMenu;
class TStringGrid;

enum TEnumSortDirection { sdDescending, sdAny, sdAscending };

// The list of almost every screen: rows that a stored procedure answers. The call carries the order that the user chose
// and the screen's parameters, as SQL text:
//
//     viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_EMPLOYEE");
//     viewGridSQL->SetJexSQLParameters(Sql("?, ?", branch, OrNull(name)));
//     viewGridSQL->RefreshSQL();
//     const QString key = viewGridSQL->CellText("Employee Key");
//
// Columns have the names that the procedure gives them, whatever their headings say. Data rows count from 1. A click on
// a heading sorts, a right click on it offers more; widths and order are the user's own and are kept.
//
// What is entered in the rows belongs to their records: ticks, texts, the beginning of a range and the selection stay
// where they are when the rows are sorted or read again.
class TJexGridSQL : public QWidget, public HasRights, public HasRowColours, public TakesFormKeys
{
public:
    explicit TJexGridSQL(QWidget *parent = nullptr);
    ~TJexGridSQL() override;

    // --- What it shows ---
    void SetJexSQLProcedure(const QString &procedure);
    const QString &JexSQLProcedure() const { return FJexSQLProcedure; }
    void SetJexSQLParameters(const QString &parameters) { FSQLParameters = parameters; }
    const QString &JexSQLParameters() const { return FSQLParameters; }
    // The same question at a later time: the current row keeps its place, also when its record is gone.
    void BringParametersUpToDate(const QString &parameters) { FReadParameters = FSQLParameters = parameters; }
    void SetDatabase(TJexDatabase *database) { FDatabase = database; }
    void RefreshSQL(); // returns when every row is in; the current record stays current, what was entered goes
    void ReadAgain();  // the same, and what was entered stays
    bool Refreshing() const { return FRefreshing; }
    bool CancelGrid(); // stops a load that is under way; false when there is none
    void ReadIni(bool restoreDefaults = false);
    void RestoreDefaults(); // gives up the user's own widths and order
    void WriteIni();
    void SetColumns(const QStringList &names); // of a list that the screen fills itself
    void SetCustomColumnNames(const QStringList &columns, const QStringList &headings);
    void HideColumn(const QString &column);
    TJexGridMetrics &Metrics() { return FMetrics; }
    TStringGrid &Grid() { return *GridVisible; }

    // --- Order: "2,5 DESC" ---
    void SetJexSortOrder(const QString &order);
    void SortBy(const QString &order); // as a user does it: reads the rows again
    const QString &JexSortOrder() const { return FJexSortOrder; }
    void SetSortAllowed(bool allowed); // without a procedure, or with rows added or deleted here, it never is
    void SetSaveCurrentSortOrder(bool save) { FSaveCurrentSortOrder = save; }
    bool IsSortedByColumn(const QString &column, TEnumSortDirection direction, bool first) const;

    // --- Rows ---
    int GetRowCount() const; // data rows
    void SetRowCount(int count);
    int GetRow() const;   // 0 when there is none
    void SetRow(int row); // the click event tells of it
    void SetRowWithNoEvent(int row);
    bool IncRow();                                                  // false at the end
    void StepToRow(int by, const std::function<bool(int row)> &is); // the next one of a kind, or (-1) the one before
    bool DecRow();
    int AddBlankRow(); // its number; the last row when that is blank
    void DeleteRow(int row);
    void Clear();
    // The first row with these values; selected when asked.
    bool SelectRow(const QStringList &columns, const QStringList &values, bool select = true);
    // After a load the same record is current again. Its keys are all columns that hold one, unless they are named
    // here.
    void SaveCurrentRow(const QStringList &columns = {});
    void SelectSavedRow();
    void BeginAtTop() { FBeginAtTop = true; } // the next load answers another search
    void Mark();                              // the current row is the beginning of a range
    void Unmark() { FMarked.clear(); }
    int MarkedRow();                    // 0 when there is none, or it has left the list
    QString RowAsString(int row) const; // all columns
    QString GridAsString() const;       // to compare it before and after an edit
    void CopyCurrentRowToClipboard() const;

    // --- Cells: of the current row, or of a given one ---
    QString CellText(const QString &column, int row = 0) const;
    void SetCellText(const QString &column, const QString &text, int row = 0);
    void ShowStored(const QString &column, const QString &text); // in the current row: the database has it already
    Currency CellCurrency(const QString &column, int row = 0) const;
    Currency ColumnSum(const QString &column) const;
    void SetCheckbox(bool tick, const QString &column = {});  // in every row; the first check-box column by default
    void Tick(const QString &column, bool tick, int row = 0); // one without a box stays as it is
    std::vector<int> TickedRows(const QString &column) const;
    int ColumnCheckCount(const QString &column) const;
    bool Edited() const;  // rows or texts, since they were read; ticks don't count
    void SetUnedited();   // what stands there now is what an edit begins with
    void ForgetEntered(); // it is stored, or given up

    // --- Acting on what it shows ---
    std::vector<int> ChosenRows() const; // ticked, or with something entered
    // Reads its procedure again and raises ENotAsShown when one of these rows isn't there any more as it was read.
    // In the transaction that acts on them: see Act and TBaseOKCancelForm, which call it.
    void ExpectAsShown(const std::vector<int> &rows) const;
    void ForgetShown(); // they were changed from here, and aren't read again
    // Columns that may change meanwhile, like the time of day: no decision rests on them.
    void DecidesNothing(const QStringList &columns) { FMayChange = columns; }

    // --- Look ---
    QSize sizeHint() const override; // with all columns in sight
    void AutoFitColumns();
    void HideNullColumns(); // those without any text
    void SetRowColours(const QColor &even, const QColor &odd) override;
    void SetAgenda(); // rows whose time in column 3 is over are red

    // --- Rights ---
    void AllowPrinting(bool allowed) override;
    bool PrintingAllowed() const;
    void PrintGridClick();

    // --- Events ---
    std::function<void()> OnClick; // another row is current
    std::function<void()> OnDblClick;
    std::function<void()> OnSQLDone;          // after a load
    std::function<void()> OnAfterReadGridINI; // the place to give columns other headings
    std::function<void(bool ticked, int column, int row)> AfterCheckboxEvent;
    TJexPopupMenu *PopupMenu = nullptr; // of the rows; the keys that it shows work without it
    std::function<void(int column, int row)> OnJustBeforePopupMenu;

    bool TakeFormKey(int key, Qt::KeyboardModifiers shift) override;

private:
    int ColumnIndex(const QString &column) const; // raises for an unknown one
    int RowOr(int row) const { return row > 0 ? row : GetRow(); }
    bool MaySort() const;
    void BeforeEdit();
    void Enter(int column, int row, const QString &text);
    void PutBackEntered();
    const QStringList &Records();
    std::vector<int> RowsOf(const QStringList &records);
    QString RecordText(int row) const;
    int ReadNow(class TextTable &now) const; // what the procedure answers at this moment; how many rows it has
    std::vector<int> Differing(int row, const TextTable &now, int place) const;
    struct TSameRow {
        int Place = 0; // 0: it is gone
        std::vector<int> Differing;
    };
    TSameRow SameRow(int row, const TextTable &now, const QList<int> &places, bool hasKeys) const;
    std::size_t Fingerprint() const;
    void MakeSortMenu();
    void HeadingClicked(int column);
    void ShowMenu(int column, int row, const QPoint &place);
    QString Command() const;
    void Load();
    void FitColumns();
    void ShowFirstRows();
    void RememberRow();
    QString KeyText(int row) const;

    TStringGrid *GridVisible;
    TJexGridMetrics FMetrics;
    QPointer<TJexPopupMenu> FSortPopupMenu;
    QAction *FAscending, *FDescending, *FAdvanced, *FPrintMenuItem, *FRestore, *FAutoFitMenuItem;
    TJexDatabase *FDatabase;
    QString FJexSQLProcedure, FSQLParameters, FJexSortOrder;
    QStringList FKeyColumns, FMayChange;
    QElapsedTimer FSinceRead;
    struct {
        int Row = 0;
        QString Keys, Text;
    } FCurrent;           // the row that is to be current again
    QStringList FRecords; // of each row, as it was read: what tells it apart; made when it is needed
    QHash<QString, QHash<int, QString>> FEntered; // by record and column
    QString FMarked;                              // the record that begins a range
    QString FReadParameters, FReadCommand;        // of the last load
    std::optional<std::size_t> FUntouched;        // of the rows before the first edit
    int FMenuColumn = 0;
    bool FRefreshing = false, FSortAllowed = true, FSaveCurrentSortOrder = true, FQuiet = false;
    bool FBeginAtTop = false, FFilling = false, FOwnRows = false, FWasEdited = false;
};

void SetJexGridSQLDatabase(ComponentOwner *screen, TJexDatabase *database);

// What the grid opens of the layers above: the "Advanced Sort" dialog and the print preview.
namespace GridHooks
{
extern std::function<void(TJexGridSQL &)> AdvancedSort;
extern std::function<void(TJexGridSQL &)> PrintPreview;
} // namespace GridHooks
