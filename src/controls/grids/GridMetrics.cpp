#include "controls/grids/GridMetrics.h"

#include "foundation/Messages.h"
#include "foundation/services/Onboarding.h"
#include "foundation/services/Paths.h"
#include "foundation/values/TextLib.h"
#include "platform/Exception.h"
#include "platform/forms/StringGrid.h"
#include "platform/system/IniFile.h"

#include <QFile>
#include <QFileInfo>
#include <QSaveFile>
#include <algorithm>

namespace
{
constexpr int widest = 9999, narrowest = 2, extraWidth = 5;
constexpr char drawTypes[] = "TBCQ", alignments[] = "LRC"; // in the order of their numbers

// "GRID03.INI" as this build's copy: "GRID03-28.INI".
QString OfBuild(const QString &file, const QString &build)
{
    return build.isEmpty() ? file : QFileInfo(file).completeBaseName() + '-' + build + '.' + QFileInfo(file).suffix();
}

// A column line: "0170 L T PHONE               Phone".
TGridColumn ReadColumn(const QString &line, int index)
{
    TGridColumn column;
    column.FFormatString = line;
    column.FWidth = JexStrToInt(line.left(4));
    column.FAlignment = std::max(0, int(QString(alignments).indexOf(line.mid(5, 1).toUpper())));
    column.FDrawType = TGridColumnDrawType(std::max(0, int(QString(drawTypes).indexOf(line.mid(7, 1).toUpper()))));
    column.FIsCheckbox = column.FDrawType == gcdCheckbox || column.FDrawType == gcdQCheckBox;
    column.FDomain = line.mid(9, 20).trimmed().toUpper();
    column.FCaption = line.mid(29).trimmed();
    column.FSQLIndex = index;
    return column;
}

void Classify(TGridColumn &column)
{
    column.FHidden = column.FDomain == u"HIDDEN" || (column.FDomain.startsWith(u"TB") && !EnableZozuDudidMenu());
    column.FSortable =
        column.FSQLIndex > 0 && !column.FCaption.isEmpty() && column.FDomain != u"NOSORT" && !column.FIsCheckbox;
}

QString ColumnLine(const TGridColumn &column, int width)
{
    return QStringLiteral("%1 %2 %3 %4%5")
        .arg(width, 4, 10, QChar(u'0'))
        .arg(alignments[column.FAlignment])
        .arg(drawTypes[column.FDrawType])
        .arg(column.FDomain.left(20), -20)
        .arg(column.FCaption);
}

std::vector<TGridColumn> ReadColumns(const TIniFile &file, const QString &section)
{
    const int count = file.ReadInteger(section, "ColumnCount");
    std::vector<TGridColumn> columns;
    if (count <= 0)
        return columns;
    columns.push_back(ReadColumn("0000 L B", 0));
    for (int i = 1; i <= count; ++i) {
        const QString line = file.ReadString(section, QString::number(i));
        if (line.isEmpty())
            break;
        columns.push_back(ReadColumn(line, i));
    }
    return columns;
}

// The user's widths outlive a change of the program that leaves the columns as they are.
bool SameColumns(const std::vector<TGridColumn> &a, const std::vector<TGridColumn> &b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](const TGridColumn &x, const TGridColumn &y) {
        return x.FDrawType == y.FDrawType && x.FDomain == y.FDomain &&
               x.FCaption.compare(y.FCaption, Qt::CaseInsensitive) == 0;
    });
}

void CopySection(const TIniFile &from, TIniFile &to, const QString &section)
{
    to.EraseSection(section);
    for (const QString &name : from.ReadSection(section))
        to.WriteString(section, name, from.ReadString(section, name));
}
} // namespace

void TJexGridMetrics::ReadIni(const QString &procedure, bool restoreDefaults)
{
    FIniSectionName = procedure.trimmed();
    FColumns.clear();
    FAutoSize = false;
    FSortOrder = "1";
    FCaption.clear();
    FUserIniFileName.clear();
    const QString shipped = GetReadOnlyPathApplication();
    const QString file = GetIniFileValue(shipped + "GRID.INI", "GRIDS", FIniSectionName);
    if (file.isEmpty())
        return;

    const TIniFile master(shipped + file);
    const std::vector<TGridColumn> masterColumns = ReadColumns(master, FIniSectionName);
    if (const int said = master.ReadInteger(FIniSectionName, "ColumnCount"); said + 1 != int(masterColumns.size()))
        throw Exception(
            QStringLiteral("Error:  Section %1 in the file\n\n%2\n\nsays there are %3 columns but %4 were found")
                .arg(FIniSectionName, master.FileName())
                .arg(said)
                .arg(masterColumns.size() - 1));

    FUserIniFileName = GetReadWritePathUser() + OfBuild(file, MajorBuildNumberFromIni());
    TIniFile user(FUserIniFileName);
    FColumns = ReadColumns(user, FIniSectionName);
    if (restoreDefaults || !SameColumns(FColumns, masterColumns)) {
        FColumns = masterColumns;
        CopySection(master, user, FIniSectionName);
    }
    FSortOrder = user.ReadString(FIniSectionName, "SortOrder", "1");
    FCaption = user.ReadString(FIniSectionName, "Caption");
    FAutoSize = user.ReadString(FIniSectionName, "AutoSize").compare("True", Qt::CaseInsensitive) == 0;
    for (TGridColumn &column : FColumns) {
        Classify(column);
        if (column.FHidden)
            column.FWidth = column.FWidthMax = 0;
        else if (column.FSQLIndex > 0 && column.FWidth == 0)
            FAutoSize = true; // it was never given a width
    }
}

void TJexGridMetrics::WriteIni(const QString &sortOrder)
{
    if (FUserIniFileName.isEmpty())
        return;
    TIniFile user(FUserIniFileName);
    for (const TGridColumn &column : FColumns) {
        if (column.FSQLIndex == 0 || column.FHidden || column.FCaption.isEmpty())
            continue;
        const QString key = QString::number(column.FSQLIndex);
        const int width = std::clamp(FVisibleGrid.ColWidth(column.FSQLIndex), narrowest, widest);
        if (JexStrToInt(user.ReadString(FIniSectionName, key).left(4)) != width)
            user.WriteString(FIniSectionName, key, ColumnLine(column, width));
    }
    if (FAutoSize)
        user.WriteString(FIniSectionName, "AutoSize", "True");
    else
        user.DeleteKey(FIniSectionName, "AutoSize");
    if (!sortOrder.isEmpty() && user.ReadString(FIniSectionName, "SortOrder") != sortOrder)
        user.WriteString(FIniSectionName, "SortOrder", sortOrder);
}

void TJexGridMetrics::ResetGrid()
{
    static constexpr Qt::Alignment alignment[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter};
    FVisibleGrid.BeginUpdate();
    FVisibleGrid.SetRowCount(1);
    FVisibleGrid.SetColCount(std::max(1, GetColumnCount()));
    for (const TGridColumn &column : FColumns) {
        const int index = column.FSQLIndex;
        FVisibleGrid.SetCell(index, 0, column.FCaption);
        FVisibleGrid.SetColHidden(index, column.FHidden || index == 0);
        if (!column.FHidden && index > 0)
            FVisibleGrid.SetColWidth(index, std::max(column.FWidth, narrowest));
        FVisibleGrid.SetColAlignment(index, alignment[column.FAlignment]);
        FVisibleGrid.SetColCheck(index, column.FIsCheckbox, column.FDrawType == gcdQCheckBox);
    }
    FVisibleGrid.EndUpdate();
}

bool TJexGridMetrics::GridAutoSize()
{
    bool changed = false;
    for (const TGridColumn &column : FColumns) {
        if (column.FHidden || column.FSQLIndex == 0)
            continue;
        const int width = std::max(column.FWidthMax + extraWidth, narrowest);
        changed |= FVisibleGrid.ColWidth(column.FSQLIndex) != width;
        FVisibleGrid.SetColWidth(column.FSQLIndex, width);
    }
    return changed;
}

TGridColumn *TJexGridMetrics::GetColumn(int index)
{
    return index >= 0 && index < GetColumnCount() ? &FColumns[std::size_t(index)] : nullptr;
}

int TJexGridMetrics::IndexByName(const QString &caption) const
{
    for (const TGridColumn &column : FColumns)
        if (column.FSQLIndex > 0 && column.FCaption.compare(caption.trimmed(), Qt::CaseInsensitive) == 0)
            return column.FSQLIndex;
    return -1;
}

void TJexGridMetrics::SetColumnCaption(int index, const QString &caption)
{
    if (TGridColumn *column = GetColumn(index)) {
        column->FCaption = caption.trimmed();
        FVisibleGrid.SetCell(index, 0, column->FCaption);
    }
}

void TJexGridMetrics::SetColumnDomain(int index, const QString &domain)
{
    if (TGridColumn *column = GetColumn(index)) {
        column->FDomain = domain.trimmed().toUpper();
        Classify(*column);
        FVisibleGrid.SetColHidden(index, column->FHidden);
    }
}

int TJexGridMetrics::FirstCheckboxColumn() const
{
    for (const TGridColumn &column : FColumns)
        if (column.FIsCheckbox && !column.FHidden)
            return column.FSQLIndex;
    return -1;
}

// Up to build 26 the layouts lay in other files. What users changed there goes on.
static void TransferGridIniFileSections(const QString &folder, const QString &formerBuild, const QString &build)
{
    for (const char *older : {"GRID01.INI", "GRID02.INI"}) {
        const TIniFile from(folder + OfBuild(older, formerBuild));
        for (const char *newer : {"GridBrevanePlus.INI", "GRID03.INI"}) {
            TIniFile to(folder + OfBuild(newer, build));
            for (const QString &section : from.ReadSections())
                if (to.SectionExists(section))
                    CopySection(from, to, section);
        }
    }
}

void CopyGridIniFiles(bool overwrite)
{
    const QString shipped = GetReadOnlyPathApplication(), own = GetReadWritePathUser();
    const QString build = MajorBuildNumberFromIni();
    const QString formerBuild = QString::number(build.toInt() - 2);
    const bool first =
        (build == u"27" || build == u"28") && !QFile::exists(own + OfBuild("GridBrevanePlus.INI", build));
    for (const QString file : {"GRID.INI", "GridBrevanePlus.INI", "GRID03.INI"}) {
        const QString copy = own + OfBuild(file, build), former = own + OfBuild(file, formerBuild);
        const bool isIndex = file == u"GRID.INI";
        if (QFile::exists(copy) && !overwrite && !isIndex)
            continue;
        QFile source(!overwrite && !isIndex && QFile::exists(former) ? former : shipped + file);
        QSaveFile target(copy); // in one step: another program of the same user may be starting too
        if (!source.open(QFile::ReadOnly) || !target.open(QFile::WriteOnly) || target.write(source.readAll()) < 0 ||
            !target.commit()) {
            ShowText(QStringLiteral("Error copying file\n%1\nto\n%2\n\nError message: %3")
                         .arg(source.fileName(), copy, source.errorString()),
                     mtError);
            continue;
        }
        QFile::setPermissions(copy, QFile::ReadOwner | QFile::WriteOwner);
    }
    if (first)
        TransferGridIniFileSections(own, formerBuild, build);
}
