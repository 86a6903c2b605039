#include "employees/resumes/ResumeGenerator.h"

#include "controls/grids/JexGridSQL.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/DomainFormat.h"

#include <QTextCursor>
#include <QTextDocument>

namespace
{
QString Joined(const QStringList &parts, const QString &between)
{
    QStringList present = parts;
    present.removeAll(QString());
    return present.join(between);
}

// Of each ticked row what the function makes of it.
template <class F> QStringList TickedRows(const TJexGridSQL &grid, F line)
{
    QStringList lines;
    for (int row = 1; row <= grid.GetRowCount(); ++row)
        if (grid.CellText("Select", row) == u"1")
            lines << line([&, row](const char *column) { return grid.CellText(column, row); });
    return lines;
}

QString Period(const QString &started, const QString &ended)
{
    if (started.isEmpty())
        return ended.isEmpty() ? QString() : "- " + YearMonthtoMonthYear(ended);
    return QString("- %1 to %2")
        .arg(YearMonthtoMonthYear(started), ended.isEmpty() ? QString("Present") : YearMonthtoMonthYear(ended));
}
} // namespace

QStringList ResumeTags()
{
    return {"$$$FirstNameLastName$$$",
            "$$$FirstNameLastInitial$$$",
            "$$$Address$$$",
            "$$$Phone$$$",
            "$$$CellPhone$$$",
            "$$$Email$$$",
            "$$$ID$$$",
            "$$$Biography$$$",
            "$$$Skills$$$",
            "$$$PastEmployers$$$",
            "$$$Education$$$",
            "$$$Credentials$$$"};
}

// ---- The ticked rows

QString SkillLines(const TJexGridSQL &grid)
{
    return TickedRows(grid,
                      [](auto cell) {
                          const int years = cell("Years").toInt();
                          QString skill = cell("Skill Description"), comment = cell("Comment");
                          if (years > 0)
                              skill += QString(":  %1 %2").arg(years).arg(years == 1 ? "year" : "years");
                          if (!comment.isEmpty())
                              comment = '(' + comment + ')';
                          return Joined({skill, comment}, " ");
                      })
        .join('\n');
}

// An empty line stands between two employers.
QString EmployerLines(const TJexGridSQL &grid)
{
    return TickedRows(grid,
                      [](auto cell) {
                          const QString job = Joined({cell("Job Title"), cell("Company Name")}, ", ") + ' ' +
                                              Period(cell("Started"), cell("Ended"));
                          return Joined({job, cell("Job Description")}, "\n");
                      })
        .join("\n\n");
}

QString EducationLines(const TJexGridSQL &grid)
{
    return TickedRows(grid,
                      [](auto cell) {
                          static const QStringList withoutDates{"H", "GED", "CHS"}; // high schools
                          const QString studies = Joined({cell("Degree"), cell("Major Study")}, ", ");
                          const QString school = Joined({studies, cell("Institution")}, " - ");
                          return withoutDates.contains(cell("Degree Code").toUpper())
                                     ? school
                                     : school + ' ' + Period(cell("Started"), cell("Ended"));
                      })
        .join('\n');
}

QString CredentialLines(const TJexGridSQL &grid)
{
    return TickedRows(grid,
                      [](auto cell) {
                          const QString issued = cell("Issue Date"), expires = cell("Expiration Date");
                          return Joined({cell("Credential").section('-', 1).trimmed(),
                                         issued.isEmpty() ? "- No Issue Date" : "- Issued on " + issued,
                                         expires.isEmpty() ? "- No Expiration Date" : "- Expires on " + expires},
                                        " ");
                      })
        .join('\n');
}

// ---- The employee

TagValues PersonValues(const QString &employeeId)
{
    const TNamedRow person = db1->Row(
        Sql("SELECT First_Name, Last_Name, Address1, Address2, City, StateCode, PostalCode, Phone, MobilePhone, "
            "InternetSMTPEmail FROM EmployeeMaster WHERE EMPLOYEE_ID = ?",
            employeeId));
    const auto value = [&](const char *column) { return person.Text(column); };
    const auto phone = [&](const char *column) {
        return value(column).isEmpty() ? QString() : DomainFormatPhone(value(column));
    };
    const QString first = value("First_Name"), last = value("Last_Name"),
                  street = Joined({value("Address1"), value("Address2")}, ", "),
                  place = Joined({value("City"), Joined({value("StateCode"), value("PostalCode")}, "  ")}, ", ");
    return {{"$$$FirstNameLastName$$$", first + ' ' + last},
            {"$$$FirstNameLastInitial$$$", first + ' ' + last.left(1) + '.'},
            {"$$$Address$$$", Joined({street, place}, "\n")},
            {"$$$Phone$$$", phone("Phone")},
            {"$$$CellPhone$$$", phone("MobilePhone")},
            {"$$$Email$$$", value("InternetSMTPEmail")},
            {"$$$ID$$$", employeeId}};
}

TagValues ExtraValues(const QString &employeeId)
{
    TagValues values;
    for (const QStringList &row : db1->GetRows(Sql("EXEC Jex_GetResumeGeneratorFields ?", employeeId)))
        values.emplace_back(row.value(0), row.value(1));
    return values;
}

// ---- The text

void ReplaceTags(QTextDocument &text, const TagValues &values)
{
    for (const auto &[tag, value] : values)
        for (QTextCursor found = text.find(tag); !found.isNull(); found = text.find(tag, found))
            found.insertText(value.isEmpty() ? QString(" ") : value);
}
