#include "controls/grids/JexGridSQL.h"
#include "foundation/values/Money.h"
#include "platform/Exception.h"
#include "platform/forms/Clipboard.h"
#include "platform/forms/Handler.h"
#include "platform/forms/StringGrid.h"

#include <QScopedValueRollback>
#include <QSet>
#include <numeric>

// The rows and cells of a loaded grid.

int TJexGridSQL::GetRowCount() const
{
    return std::max(0, FMetrics.FSQLRowCount);
}

void TJexGridSQL::SetRowCount(int count)
{
    BeforeEdit();
    FOwnRows = true;
    while (FRecords.size() > count)
        FRecords.removeLast();
    while (FRecords.size() < count)
        FRecords << "own " + QString::number(FRecords.size());
    FMetrics.FSQLRowCount = count;
    GridVisible->SetRowCount(count + 1);
}

int TJexGridSQL::GetRow() const
{
    return GetRowCount() == 0 ? 0 : std::max(0, GridVisible->Row());
}

void TJexGridSQL::SetRow(int row)
{
    SetRowWithNoEvent(row);
    Fire(OnClick);
}

void TJexGridSQL::SetRowWithNoEvent(int row)
{
    if (GetRowCount() == 0)
        return;
    const bool quiet = std::exchange(FQuiet, true);
    GridVisible->SetRow(std::clamp(row, 1, GetRowCount()));
    FQuiet = quiet;
}

bool TJexGridSQL::IncRow()
{
    if (GetRow() >= GetRowCount())
        return false;
    SetRow(GetRow() + 1);
    return true;
}

bool TJexGridSQL::DecRow()
{
    if (GetRow() <= 1)
        return false;
    SetRow(GetRow() - 1);
    return true;
}

int TJexGridSQL::AddBlankRow()
{
    if (!FMetrics.Answered())
        RefreshSQL(); // a list that begins empty has its columns from the procedure too
    if (GetRowCount() == 0 || !RowAsString(GetRowCount()).trimmed().isEmpty())
        SetRowCount(GetRowCount() + 1);
    SetRow(GetRowCount());
    return GetRowCount();
}

void TJexGridSQL::DeleteRow(int row)
{
    if (row < 1 || row > GetRowCount())
        return;
    const int current = GetRow();
    BeforeEdit();
    FOwnRows |= !FFilling; // what the screen takes out after each load stays out
    FRecords.removeAt(row - 1);
    GridVisible->DeleteRow(row);
    --FMetrics.FSQLRowCount;
    SetRow(std::max(1, std::min(current - (row < current), GetRowCount())));
}

void TJexGridSQL::Clear()
{
    const QScopedValueRollback filling(FFilling, true); // another record's rows come, or none: that is no edit
    SetRowCount(0);
    SetUnedited();
}

void TJexGridSQL::StepToRow(int by, const std::function<bool(int row)> &is)
{
    for (int row = GetRow() + by; row >= 1 && row <= GetRowCount(); row += by)
        if (is(row))
            return SetRow(row);
}

bool TJexGridSQL::SelectRow(const QStringList &columns, const QStringList &values, bool select)
{
    if (columns.isEmpty() || columns.size() != values.size())
        throw Exception(QStringLiteral("Programming error - ColumnNames has %1 items but CellValues has %2")
                            .arg(columns.size())
                            .arg(values.size()));
    std::vector<int> indexes;
    for (const QString &column : columns)
        indexes.push_back(ColumnIndex(column));
    for (int row = 1; row <= GetRowCount(); ++row) {
        bool same = true;
        for (std::size_t i = 0; i < indexes.size() && same; ++i)
            same = GridVisible->Cell(indexes[i], row).compare(values[qsizetype(i)], Qt::CaseInsensitive) == 0;
        if (!same)
            continue;
        if (select)
            SetRow(row);
        return true;
    }
    return false;
}

// ---- The row that is current again after a load

void TJexGridSQL::SaveCurrentRow(const QStringList &columns)
{
    FKeyColumns = columns;
    RememberRow();
}

void TJexGridSQL::RememberRow()
{
    if (const int row = GetRow(); row > 0)
        FCurrent = {row, KeyText(row), RowAsString(row)};
}

QString TJexGridSQL::KeyText(int row) const
{
    QStringList texts;
    for (const QString &column : FKeyColumns.isEmpty() ? FMetrics.KeyColumns() : FKeyColumns)
        if (const int index = FMetrics.IndexByName(column); index > 0)
            texts << GridVisible->Cell(index, row);
    return texts.isEmpty() ? RowAsString(row) : texts.join(u' ');
}

// The same record, not the row that reads the same. Where the keys are those of several rows, the one that is unchanged
// or still at its place; where the record has gone, its place.
void TJexGridSQL::SelectSavedRow()
{
    int found = 0;
    for (int row = 1; row <= GetRowCount() && FCurrent.Row > 0; ++row) {
        if (KeyText(row) != FCurrent.Keys)
            continue;
        if (found == 0 || row == FCurrent.Row)
            found = row;
        if (RowAsString(row) == FCurrent.Text) {
            found = row;
            break;
        }
    }
    SetRow(found > 0 ? found : std::max(1, FCurrent.Row));
}

// ---- What was entered, by record

QString TJexGridSQL::RecordText(int row) const
{
    QStringList texts;
    for (int column = 1; column < GridVisible->ColCount(); ++column)
        if (const TGridColumn *known = FMetrics.GetColumn(column); !known || !known->FIsCheckbox)
            texts << GridVisible->Cell(column, row);
    return texts.join(u'\n');
}

// The keys; where these are those of several rows, or there are none, the texts too.
const QStringList &TJexGridSQL::Records()
{
    const int count = GetRowCount();
    if (FRecords.size() == count)
        return FRecords;
    const bool hasKeys = !FKeyColumns.isEmpty() || !FMetrics.KeyColumns().isEmpty();
    FRecords.clear();
    QHash<QString, int> rows;
    for (int row = 1; row <= count; ++row) {
        FRecords << (hasKeys ? KeyText(row) : QString());
        ++rows[FRecords.last()];
    }
    QHash<QString, int> twins;
    for (int row = 1; row <= count; ++row)
        if (QString &record = FRecords[row - 1]; rows.value(record) > 1) {
            record += u'\n' + RecordText(row);
            if (const int before = twins[record]++; before > 0)
                record += u'\n' + QString::number(before);
        }
    return FRecords;
}

std::vector<int> TJexGridSQL::RowsOf(const QStringList &records)
{
    const QSet<QString> wanted(records.begin(), records.end());
    std::vector<int> rows;
    for (int row = 1; row <= GetRowCount(); ++row)
        if (wanted.contains(Records()[row - 1]))
            rows.push_back(row);
    return rows;
}

void TJexGridSQL::BeforeEdit()
{
    Records();
    if (!FUntouched && !FFilling)
        FUntouched = Fingerprint();
}

void TJexGridSQL::Enter(int column, int row, const QString &text)
{
    if (!FFilling && row > 0 && row <= GetRowCount())
        FEntered[Records()[row - 1]][column] = text;
}

// What belongs to records that have left the list is forgotten.
void TJexGridSQL::PutBackEntered()
{
    if (FEntered.isEmpty())
        return;
    const auto entered = std::exchange(FEntered, {});
    for (int row = 1; row <= GetRowCount(); ++row)
        if (const auto known = entered.constFind(Records()[row - 1]); known != entered.cend()) {
            FEntered.insert(known.key(), *known);
            for (const auto &[column, text] : known->asKeyValueRange())
                if (const TGridColumn *box = FMetrics.GetColumn(column);
                    !box || !box->FIsCheckbox || GridVisible->HasBox(column, row))
                    GridVisible->SetCell(column, row, text);
        }
}

void TJexGridSQL::ForgetEntered()
{
    FEntered.clear();
    FMarked.clear();
    SetUnedited();
}

// In any order: a sort is no edit.
std::size_t TJexGridSQL::Fingerprint() const
{
    std::size_t sum = std::size_t(GetRowCount());
    for (int row = 1; row <= GetRowCount(); ++row)
        sum += qHash(RecordText(row));
    return sum;
}

bool TJexGridSQL::Edited() const
{
    return FWasEdited || (FUntouched && *FUntouched != Fingerprint());
}

void TJexGridSQL::SetUnedited()
{
    FWasEdited = false;
    FUntouched.reset();
}

void TJexGridSQL::Mark()
{
    FMarked = GetRow() > 0 ? Records()[GetRow() - 1] : QString();
}

int TJexGridSQL::MarkedRow()
{
    return FMarked.isEmpty() ? 0 : int(Records().indexOf(FMarked)) + 1;
}

QString TJexGridSQL::RowAsString(int row) const
{
    QStringList texts;
    for (int column = 1; column < GridVisible->ColCount(); ++column)
        texts << GridVisible->Cell(column, row);
    return texts.join(u' ');
}

QString TJexGridSQL::GridAsString() const
{
    QString text;
    for (int row = 1; row <= GetRowCount(); ++row)
        text += RowAsString(row);
    return text;
}

void TJexGridSQL::CopyCurrentRowToClipboard() const
{
    if (GetRow() > 0)
        CopyText(RowAsString(GetRow()));
}

// ---- Cells

int TJexGridSQL::ColumnIndex(const QString &column) const
{
    const int index = FMetrics.IndexByName(column);
    if (index < 0)
        throw Exception(QStringLiteral("Unknown column name \"%1\"").arg(column));
    return index;
}

QString TJexGridSQL::CellText(const QString &column, int row) const
{
    return GetRowCount() == 0 ? QString() : GridVisible->Cell(ColumnIndex(column), RowOr(row)).trimmed();
}

void TJexGridSQL::SetCellText(const QString &column, const QString &text, int row)
{
    if (GetRowCount() == 0)
        return;
    if (row > GetRowCount())
        throw Exception(QStringLiteral("Row %1 is out of range - rowcount = %2").arg(row).arg(GetRowCount()));
    const int index = ColumnIndex(column);
    BeforeEdit();
    GridVisible->SetCell(index, RowOr(row), text.trimmed());
    Enter(index, RowOr(row), text.trimmed());
}

void TJexGridSQL::ShowStored(const QString &column, const QString &text)
{
    if (GetRow() == 0)
        return;
    Records(); // as they were read
    GridVisible->SetCell(ColumnIndex(column), GetRow(), text.trimmed());
}

Currency TJexGridSQL::CellCurrency(const QString &column, int row) const
{
    return JexStrToCurr(CellText(column, row));
}

Currency TJexGridSQL::ColumnSum(const QString &column) const
{
    const int index = ColumnIndex(column);
    Currency sum;
    for (int row = 1; row <= GetRowCount(); ++row)
        sum += JexStrToCurr(GridVisible->Cell(index, row));
    return sum;
}

void TJexGridSQL::SetCheckbox(bool tick, const QString &column)
{
    const int index = column.isEmpty() ? FMetrics.FirstCheckboxColumn() : FMetrics.IndexByName(column);
    if (index < 0)
        return;
    const bool onlyFilled = FMetrics.GetColumn(index)->FDrawType == gcdQCheckBox;
    GridVisible->BeginUpdate();
    for (int row = 1; row <= GetRowCount(); ++row)
        if (const QString text = GridVisible->Cell(index, row); text != u"NOCHECK" && !(onlyFilled && text.isEmpty())) {
            GridVisible->SetCell(index, row, tick ? "1" : "0");
            Enter(index, row, tick ? "1" : "0");
        }
    GridVisible->EndUpdate();
    Fire(AfterCheckboxEvent, tick, index, GetRow());
}

void TJexGridSQL::Tick(const QString &column, bool tick, int row)
{
    if (const QString box = CellText(column, row); !box.isEmpty() && box != u"NOCHECK")
        SetCellText(column, tick ? "1" : "0", row);
}

std::vector<int> TJexGridSQL::TickedRows(const QString &column) const
{
    std::vector<int> rows;
    const int index = GetRowCount() > 0 ? ColumnIndex(column) : 0; // an empty list may have no columns yet
    for (int row = 1; row <= GetRowCount(); ++row)
        if (GridVisible->Cell(index, row) == u"1")
            rows.push_back(row);
    return rows;
}

int TJexGridSQL::ColumnCheckCount(const QString &column) const
{
    return FMetrics.IndexByName(column) > 0 ? int(TickedRows(column).size()) : 0;
}
