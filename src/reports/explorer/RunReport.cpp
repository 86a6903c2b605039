#include "reports/explorer/RunReport.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "reports/engine/DbaseFile.h"
#include "reports/explorer/Prompts.h"
#include "reports/reports.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

namespace
{
using Parameters = std::vector<TReportParameterData>;

// Templates of one database, as this workstation has them.
QString FolderOf(TJexDatabase &database)
{
    const auto part = [](const QString &name, const char *otherwise) {
        const QString plain = name.trimmed().toUpper().replace('/', '_').replace('\\', '_');
        return plain.isEmpty() ? QString(otherwise) : plain;
    };
    const QString folder = GetReadWritePathUser() + part(database.GetServerName(), "SQLSERVER") + '/' +
                           part(database.GetDatabaseName(), "DATABASE") + '/';
    QDir().mkpath(folder);
    return folder;
}

// The template's file, brought from the database unless this is the same.
QString TemplateFile(TJexDatabase &database, const TReportData &report)
{
    const QString name = FolderOf(database) + QString::number(report.ReportID) + ".rpt";
    const QFileInfo known(name);
    if (known.exists() && known.size() == report.FileCheckSum && known.lastModified().secsTo(report.FileDateTime) == 0)
        return name;
    QFile::remove(name);
    const QByteArray bytes =
        database.GetBlobColumn(Sql("SELECT FILE_DATA FROM CFG_Reports WHERE REPORT_ID = ?", report.ReportID));
    QFile file(name);
    if (!bytes.isEmpty() && file.open(QFile::WriteOnly)) {
        file.write(bytes);
        file.flush();
        file.setFileTime(report.FileDateTime, QFileDevice::FileModificationTime);
    }
    return name;
}

QStringList Values(const Parameters &parameters, bool selectionToo)
{
    QStringList values;
    for (const TReportParameterData &parameter : parameters)
        if (selectionToo || !parameter.IsSelectionCriteria)
            values << Sql("?", OrNull(parameter.Value));
    return values;
}

// The database looks at what was entered, and may have something to say. False: the report doesn't run.
bool PreCheck(TJexDatabase &database, const TReportData &report, const Parameters &parameters)
{
    const QString answer =
        database
            .ExecuteCommandBool(
                (QStringList(Sql("EXECUTE RP_PRECHECK ?", report.ReportNumber)) + Values(parameters, true)).join(", "))
            .value_or(QString())
            .trimmed();
    const QChar kind = answer.isEmpty() ? QChar() : answer[0];
    for (const auto &[letter, type] :
         {std::pair('F', TMsgType::Error), std::pair('I', TMsgType::Information), std::pair('W', TMsgType::Warning)})
        if (kind == letter)
            ShowMessageBox({.Text = answer.mid(1), .Type = type});
    return kind != 'F';
}

QString Both(const QString &a, const QString &b)
{
    return a.isEmpty() ? b : b.isEmpty() ? a : '(' + a + ") and (" + b + ')';
}

QString Selection(const QString &own, const TReportData &report, const Parameters &parameters)
{
    QString selection = own.trimmed();
    for (const TReportParameterData &parameter : parameters) {
        if (!parameter.IsSelectionCriteria || parameter.Value.isEmpty() || parameter.Value == "(ALL)")
            continue;
        const QString field = '{' + report.ReportNumber + '.' + parameter.ParamSQLName + '}';
        selection = Both(selection, parameter.Value == "* Unspecified Items"
                                        ? "IsNull(" + field + ')'
                                        : field + " = '" + QString(parameter.Value).replace("'", "''") + '\'');
    }
    return selection;
}

// Data that lies in a file for the run. It holds addresses of people and goes with it.
struct DataFile {
    explicit DataFile(const QString &name) : Name(name) {}
    ~DataFile() { QFile::remove(Name); }
    const QString Name;
};
} // namespace

void RunReport(TJexDatabase &database, const TReportData &report, const TReportPrompts &prompts, const QString &printer,
               bool preview)
{
    const Parameters parameters = prompts.ReadParamValuesFromControls();
    if (!PreCheck(database, report, parameters))
        return;
    const WaitCursor hourglass;
    const bool summary = report.ReportNumber == "EXPACCSUM"; // of a department: only to be looked at
    TJexReport run(TemplateFile(database, report), summary ? "Accounting Summary for Department" : report.ReportName);
    std::optional<DataFile> data;
    if (report.IsDBFReport) {
        run.FFilePath = FolderOf(database);
        data.emplace(run.FFilePath + report.ReportNumber + ".dbf");
        WriteDbf(database,
                 Sql("EXECUTE ? ", SqlName("RP_" + report.ReportNumber)) + Values(parameters, false).join(", "),
                 data->Name);
    }
    run.FCurrentPrinter = printer;
    run.Open();
    if (const QString own = run.GetSelectionFormula(), selection = Selection(own, report, parameters); selection != own)
        run.SetSelectionFormula(selection);
    QStringList values;
    for (const TReportParameterData &parameter : parameters)
        values << parameter.Value;
    if (summary)
        values << "0";
    run.SetParams(values);
    if (prompts.SuppressDetails())
        run.SetFormula("SuppressDetails", "Shared numberVar SuppressDetailRows := 1; ");
    preview || summary ? run.PrintToWindow() : run.PrintToPrinter(true);
}
