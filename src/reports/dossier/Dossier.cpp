#include "reports/dossier/Dossier.h"

#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/system/IniFile.h"
#include "reports/dossier/VBFormat.h"

#include <QRegularExpression>

namespace
{
// Places are tenths of a millimetre on a sheet that is printed a little smaller, away from the edges that printers
// can't reach.
constexpr double Shrink = 0.97 / 10, ToRight = 12, Down = 5;
constexpr double Left = 60, TitleTop = 33, BodyTop = 113, BodyHeight = 2600, RuleLength = 1862;
constexpr int LineLength = 102; // characters

double X(double x)
{
    return (Left + x) * Shrink + ToRight;
}
double Y(double y)
{
    return y * Shrink + Down;
}
} // namespace

DossierRows::DossierRows(TJexDatabase &database, const QString &statement)
{
    TRow row(database);
    row.InitializeSQL(statement);
    for (int column = row.ColumnCount(); column > 0; --column) // the first of a name holds
        FNames[row.GetColumnName(column).trimmed().toLower()] = column - 1;
    while (row.MoveNext()) {
        QStringList values;
        for (int column = 1; column <= row.ColumnCount(); ++column) {
            QString value = row.GetColumnData(column).trimmed();
            if (row.IsMoney(column) && !value.isEmpty())
                value = VBFormatStr(value, "Fixed");
            values << value;
        }
        FRows.push_back(std::move(values));
    }
    row.Finish();
}

QString DossierRows::Value(int row, const QString &column) const
{
    const auto found = FNames.find(column.toLower());
    return found == FNames.end() ? QString() : FRows[size_t(row)].value(found.value());
}

TDossier::TDossier(TJexDatabase &database) : FDatabase(database), FLook(Look("Liberation Mono", 8))
{
    BusinessType = Ask("SELECT Business_Type FROM CFG_Domain WHERE Domain_ID = 'DOMAIN'").trimmed();
}

TTextLook TDossier::Look(const char *font, double size, bool bold, bool italic)
{
    return {.Font = font, .Size = size * 0.9 * Shrink * 10, .Bold = bold, .Italic = italic};
}

double TDossier::LineHeight() const
{
    return Pages::LineHeight(FLook) / Shrink;
}

QString TDossier::AlignLeft(const QString &text, int width)
{
    return text.trimmed().leftJustified(width, u' ', true);
}

// ---- The page

void TDossier::TextAt(double x, double y, const QString &text, const TTextLook &look, double width, TTextSide side)
{
    Document.Text(X(x), Y(y), text, look, width * Shrink, side, width > 0 ? TTextFit::Cut : TTextFit::Free);
}

void TDossier::LineAt(double x1, double y1, double x2, double y2)
{
    Document.Line(X(x1), Y(y1), X(x2), Y(y2), 0.25);
}

void TDossier::BoxAt(double x, double y, double width, double height)
{
    Document.Box({X(x), Y(y), width * Shrink, height * Shrink}, 0.25);
}

void TDossier::NewPage()
{
    Document.NewPage();
}

void TDossier::PrintTitle()
{
    if (FAborted)
        return;
    if (!Document.Count())
        NewPage();
    TextAt(0, TitleTop, Title, Look("Liberation Sans", 16, true));
    FY = 0;
}

void TDossier::PositionAtTopOfPrintableArea()
{
    FY = 0;
    FLook = Look("Liberation Mono", 8);
}

void TDossier::BeginReport(const QString &title)
{
    if (FAborted)
        return;
    PrintFooter();
    NewPage();
    Title = title;
    FSubTitle.clear();
    FListTitles.clear();
    PrintTitle();
    PositionAtTopOfPrintableArea();
}

void TDossier::PrintReportData(const QString &line)
{
    FAborted = FAborted || Canceled();
    if (FAborted)
        return;
    const double height = LineHeight();
    if (!Document.Count()) {
        PrintTitle();
        PositionAtTopOfPrintableArea();
    }
    if (FY + height > BodyHeight)
        BreakPage();
    QString text = line;
    while (text.endsWith(u' '))
        text.chop(1);
    TextAt(0, BodyTop + FY, text.replace(u'\t', u' '), FLook);
    FY += height;
}

// The next page repeats what the lines on it belong to.
void TDossier::BreakPage()
{
    const TTextLook look = FLook;
    PrintFooter();
    NewPage();
    PrintTitle();
    PositionAtTopOfPrintableArea();
    if (!FHeading && !FSubTitle.isEmpty()) {
        if (!FSubTitle.contains(u'('))
            FSubTitle += "       (Continued)";
        PrintSubHeading(QString(FSubTitle));
    }
    if (!FListTitles.isEmpty()) {
        TTextLook underlined = FLook;
        underlined.Underline = true;
        TextAt(0, BodyTop + FY, FListTitles, underlined);
        FY += 2 * LineHeight();
    }
    FLook = look;
}

void TDossier::PrintBlankLines(int count)
{
    for (int i = 0; i < count; ++i)
        PrintReportData({});
}

void TDossier::PrintSubHeading(const QString &heading)
{
    if (FAborted)
        return;
    FSubTitle = heading;
    FHeading = true;
    constexpr int company = 6; // lines that a heading has below itself on its page
    if (FY > 0 && FY + (company + 2) * LineHeight() > BodyHeight)
        BreakPage();
    else if (FY > 0)
        PrintBlankLines(2);
    FLook = Look("Liberation Sans", 8, true);
    const double height = LineHeight();
    PrintReportData(heading.toUpper());
    LineAt(0, BodyTop + FY - height * 0.08, RuleLength, BodyTop + FY - height * 0.08);
    FHeading = false;
    FLook = Look("Liberation Mono", 8);
    PrintBlankLines(1);
}

void TDossier::PrintHeadline(const QString &text)
{
    FLook = Look("Liberation Sans", 16, true);
    PrintReportData(text);
    FLook = Look("Liberation Mono", 8);
    PrintBlankLines(1);
}

void TDossier::SetBodySize(double points)
{
    FLook = Look("Liberation Mono", points);
}

void TDossier::PrintFooter()
{
    if (FAborted || !Document.Count())
        return;
    const TTextLook look = Look("Liberation Sans", 8);
    const double y = BodyTop + BodyHeight;
    LineAt(0, y, RuleLength, y);
    TextAt(0, y + 5, QString("Page %1").arg(Document.Count()), look);
    TextAt(0, y + 5, "(Confidential Information)", look, RuleLength, TTextSide::Center);
    TextAt(0, y + 5, DateText(QDate::currentDate()), look, RuleLength, TTextSide::Right);
}

void TDossier::WordWrap(const QString &label, const QString &text)
{
    constexpr int reach = 30; // how far back a line may end
    const qsizetype room = LineLength - label.size();
    QString prefix = label;
    for (QString part : QString(text).remove(u'\r').split(u'\n')) {
        while (room > 0 && part.size() >= room) {
            qsizetype cut = room - 1;
            while (cut > std::max<qsizetype>(0, room - reach) && !QString(".,;: ").contains(part[cut]))
                --cut;
            if (cut == 0) // a narrow column, and a word as wide
                cut = room - 1;
            PrintReportData(prefix + part.left(cut + 1).trimmed());
            part = part.mid(cut + 1);
            prefix = QString(label.size(), u' ');
        }
        PrintReportData(prefix + part);
        prefix = QString(label.size(), u' ');
    }
}

// ---- Cards

namespace
{
struct Side { // "Label[20]: value[30]"
    QString Label, Value;
    int LabelWidth, ValueWidth;
    bool Caption;
};

int TakeWidth(QString &text, int usual)
{
    static const QRegularExpression width(R"(\s*\[(\d+)\]\s*$)");
    const auto match = width.match(text);
    if (!match.hasMatch())
        return usual;
    text.truncate(match.capturedStart());
    return match.captured(1).toInt();
}

Side ReadSide(const QString &written, int labelWidth, int valueWidth)
{
    const qsizetype colon = written.indexOf(u':');
    Side side{written.left(colon < 0 ? written.size() : colon).trimmed(),
              colon < 0 ? QString() : written.mid(colon + 1).trimmed(), labelWidth, valueWidth, colon < 0};
    side.LabelWidth = TakeWidth(side.Label, labelWidth);
    side.ValueWidth = TakeWidth(side.Value, valueWidth);
    return side;
}
} // namespace

void TDossier::Lines(const DossierRows &rows, int row, Widths widths, const char *lines)
{
    const auto label = [&](const QString &written) {
        if (written.startsWith(u'='))
            return GetCustomLabel(written.mid(1));
        if (written.startsWith(u'@')) { // "@Column", or "@=Name,Column": the agency's name for it comes first
            const QString own =
                written.startsWith("@=") ? GetCustomLabel(written.mid(2).section(u',', 0, 0)) : QString();
            return own.isEmpty() ? rows.Value(row, written.mid(1).section(u',', -1)) : own;
        }
        return written;
    };
    const auto print = [&](const Side &side) {
        if (side.Caption)
            return AlignLeft(side.Label, side.LabelWidth + side.ValueWidth + 2);
        const QString value = Text(rows, row, side.Value);
        QString name = label(side.Label);
        if (name.isEmpty() && !side.Label.isEmpty() && !value.isEmpty()) // the agency uses it, and hasn't named it
            name = "user-defined";
        const bool unused = name.isEmpty(); // also what goes on with the line above
        return AlignLeft(name, side.LabelWidth) + QLatin1String(unused ? "  " : ": ") +
               AlignLeft(value, side.ValueWidth);
    };
    const QStringList all = QString::fromUtf8(lines).split(u'\n');
    for (qsizetype i = all.first().isEmpty() ? 1 : 0; i < all.size() && !FAborted; ++i) {
        const QString line = all[i].trimmed();
        if (i == all.size() - 1 && line.isEmpty())
            break; // behind the last line end
        if (line.startsWith(u'-') && line.mid(1).toInt() > 0) {
            PrintReportData(QString(line.mid(1).toInt(), u'-'));
        } else if (line.startsWith(u'*')) {
            const Side side = ReadSide(line.mid(1), widths.Label, 0);
            WordWrap(AlignLeft(label(side.Label), side.LabelWidth) + ": ", Text(rows, row, side.Value));
        } else if (line.contains(u'|')) {
            PrintReportData(print(ReadSide(line.section(u'|', 0, 0), widths.Label, widths.Value)) + u' ' +
                            print(ReadSide(line.section(u'|', 1), widths.RightLabel ? widths.RightLabel : widths.Label,
                                           widths.RightValue ? widths.RightValue : widths.Value)));
        } else if (!line.isEmpty()) {
            PrintReportData(print(ReadSide(line, widths.Label, widths.Value)));
        } else {
            PrintBlankLines(1);
        }
    }
}

int TDossier::Card(const QString &heading, const QString &statement, Widths widths, const char *lines, Which which)
{
    if (FAborted)
        return 0;
    const DossierRows rows(FDatabase, statement);
    if (!heading.isEmpty() && (rows.Count() || which == HeadingAlways))
        PrintSubHeading(heading);
    const int first = which == EveryRow || which == FirstRow ? 0 : std::max(0, rows.Count() - 1);
    const int last = which == FirstRow ? std::min(1, rows.Count()) : rows.Count();
    for (int row = first; row < last && !FAborted; ++row)
        Lines(rows, row, widths, lines);
    return rows.Count();
}

// ---- Listings

void TDossier::ListingLine(const QStringList &cells, const std::vector<int> &widths, const QStringList &titles,
                           bool first)
{
    const auto join = [&](const QStringList &texts) {
        QString line;
        for (size_t i = 0; i < widths.size(); ++i)
            line += AlignLeft(texts.value(qsizetype(i)), std::abs(widths[i])) + u' ';
        return line;
    };
    if (first) {
        FListTitles.clear(); // a page may end here
        const QString line = join(titles);
        FLook.Underline = true;
        PrintReportData(line);
        FLook.Underline = false;
        PrintBlankLines(1);
        FListTitles = line.trimmed();
    }
    if (widths.back() > 0) {
        PrintReportData(join(cells));
        return;
    }
    QString before;
    for (size_t i = 0; i + 1 < widths.size(); ++i)
        before += AlignLeft(cells.value(qsizetype(i)), widths[i]) + u' ';
    WordWrap(before, cells.last());
}

void TDossier::EndListing(int count, const QString &text, bool signedCount)
{
    FListTitles.clear();
    PrintBlankLines(1);
    const QString number = count ? VBStrStr(count) : QString();
    if (!text.isEmpty())
        PrintReportData((signedCount ? number : number.trimmed()) + text);
}

void TDossier::KeepKeys(const QString &name, const QString &statement, const QString &column)
{
    const DossierRows rows(FDatabase, statement);
    for (int row = 0; row < rows.Count(); ++row)
        FKeys[name] << rows.Value(row, column);
}

QStringList TDossier::TakeKeys(const QString &name)
{
    QStringList keys = FKeys.take(name);
    keys.removeDuplicates();
    return keys;
}

int TDossier::Listing(const QString &heading, const QString &statement, const List &list)
{
    if (FAborted)
        return 0;
    const DossierRows rows(FDatabase, statement);
    const bool sayEmpty = *list.Empty;
    if (!rows.Count() && !sayEmpty)
        return 0;
    if (!heading.isEmpty())
        PrintSubHeading(heading);
    static const QRegularExpression shape(R"(^\s*(.*?)\s+(\d+)(\*?)\s*:\s*(.*?)\s*$)");
    std::vector<int> widths;
    QStringList titles, values;
    for (const QString &line : QString::fromUtf8(list.Columns).split(u'\n', Qt::SkipEmptyParts))
        if (const auto match = shape.match(line); match.hasMatch()) {
            titles << match.captured(1);
            widths.push_back(match.captured(2).toInt() * (match.captured(3).isEmpty() ? 1 : -1));
            values << match.captured(4);
        }
    for (int row = 0; row < rows.Count() && !FAborted; ++row) {
        if (*list.Key)
            FKeys[list.KeysName] << Text(rows, row, list.Key);
        QStringList cells;
        for (const QString &value : values)
            cells << Text(rows, row, value);
        ListingLine(cells, widths, titles, row == 0);
    }
    EndListing(rows.Count(), rows.Count() ? list.Count : list.Empty, list.SignedCount);
    return rows.Count();
}

// ---- Values

QString TDossier::Text(const DossierRows &rows, int row, const QString &value)
{
    static const QRegularExpression piece(R"('([^']*)'|(\w+)\(([^()]*)\)|\{(\w+)\}|(\w+)(\?|>>?\w+)?)");
    QString text;
    qsizetype fixed = 0; // what only stands between values says nothing without them
    bool hasValues = false;
    for (auto each = piece.globalMatch(value); each.hasNext();) {
        const auto match = each.next();
        hasValues = hasValues || !match.hasCaptured(1);
        if (match.hasCaptured(1)) {
            text += match.captured(1);
            fixed += match.captured(1).size();
        } else if (match.hasCaptured(2)) {
            QStringList arguments;
            static const QRegularExpression argument(R"(\s*(?:'([^']*)'|(\w+))\s*,?)");
            for (auto part = argument.globalMatch(match.captured(3)); part.hasNext();) {
                const auto found = part.next();
                arguments << (found.hasCaptured(1) ? found.captured(1) : rows.Value(row, found.captured(2)));
            }
            text += Call(match.captured(2), arguments);
        } else if (match.hasCaptured(4)) {
            text += FDefined.value(match.captured(4));
        } else {
            const QString raw = rows.Value(row, match.captured(5)), how = match.captured(6);
            if (how == u"?")
                text += VBFormatStr(raw, "Yes/No");
            else if (how.startsWith(">>"))
                text += TranslateCodePrefix(how.mid(2), raw);
            else
                text += how.isEmpty() ? raw : TranslateCode(how.mid(1), raw);
        }
    }
    return hasValues && text.size() == fixed ? QString() : text;
}

// How a value is written.
static const QHash<QString, std::function<QString(const QString &)>> Formats = {
    {"phone", // one from abroad is printed as it is
     [](const QString &v) { return v.size() == 10 ? QString("(%1) %2-%3").arg(v.left(3), v.mid(3, 3), v.mid(6)) : v; }},
    {"number", [](const QString &v) { return v.isEmpty() ? v : VBFormatStr(v, "General Number"); }},
    {"date", [](const QString &v) { return v.section(u' ', 0, 0); }}, // without its time
    {"month",                                                         // or a year alone
     [](const QString &v) { return v.size() == 6   ? v.left(2) + u'/' + v.mid(2)
                                   : v.size() == 4 ? v
                                                   : QString(); }},
    {"day", [](const QString &v) { return v.size() == 4 ? v.left(2) + u'/' + v.mid(2) : QString(); }},
    {"masked", [](const QString &v) { return v.isEmpty() ? QString() : QString("********"); }}};

// What a key stands for.
static const QHash<QString, const char *> Names = {
    {"county", "SELECT Description FROM CodeFIPS WHERE Code = ?"},
    {"bank", "SELECT Bank_Name FROM BankMaster WHERE Bank_RTN = ?"},
    {"billing", "SELECT Billing_Description FROM JobBillCode WHERE Billing_Code = ?"},
    {"wc", "SELECT Description50 FROM WCCode WHERE WCCode = ?"},
    {"contact", "SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) FROM ContactMaster WHERE Contact_ID = ?"},
    {"employee", "SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) FROM EmployeeMaster WHERE Employee_ID = ?"},
    {"customer", "SELECT Customer_Name FROM CustomerMaster WHERE Customer_ID = ?"},
    {"vendor", "SELECT Vendor_Name FROM VendorAffiliated WHERE Vendor_ID = ?"},
    {"event", "SELECT Description FROM ContactEventMaster WHERE Event_ID = ?"},
    {"supplement", "SELECT Description FROM WorksiteSupplement WHERE Supplement_ID = ?"},
    {"profile", "SELECT ProfileDescription FROM CustomerBillingProfile WHERE BillingProfileKey = ?"}};

QString TDossier::Call(const QString &function, const QStringList &values)
{
    const QString value = values.value(0).trimmed();
    const auto codes = [&](const char *statement, const char *table) {
        const QStringList all = FDatabase.GetOneColumn(Sql(statement, value), 1);
        return all.size() == 1 ? TranslateCode(table, all[0]) : all.join(u'/');
    };
    if (const auto format = Formats.find(function); format != Formats.end())
        return format.value()(value);
    if (const auto name = Names.find(function); name != Names.end())
        return value.isEmpty() ? QString() : Ask(Sql(name.value(), value));
    if (function == "with") // a text and a value, or nothing
        return values.value(1).isEmpty() ? QString() : values[0] + values[1];
    if (function == "behind") // a text behind a value, when there is one
        return values.value(1).isEmpty() ? QString() : values[0];
    if (function == "or") // the first that isn't empty
        return value.isEmpty() ? values.value(1) : value;
    if (function == "approved")
        return value.isEmpty() && values.value(1).isEmpty() ? "Yes" : "No";
    if (function == "state")
        return TranslateCode("CodeGeoState", value);
    if (function == "ssn")
        return User.VisibleSSN(Ask(Sql("SELECT dbo.FMTSSN(?)", QString(value).remove(u'-'))));
    if (function == "contactphone") { // name, telephone and extension
        const QStringList c = FDatabase.GetArrayString(
            Sql("SELECT First_Name, Last_Name, Phone, Phone_Extension FROM ContactMaster WHERE Contact_ID = ?", value));
        return value.isEmpty() || c.value(0).isEmpty()
                   ? QString()
                   : QString(c[0] + u' ' + c[1] + u' ' + Call("phone", {c[2]}) + Call("with", {" Ext: ", c[3]}))
                         .trimmed();
    }
    if (function == "contactline") { // its telephone and extension
        const TNamedRow c =
            FDatabase.Row(Sql("SELECT Phone, Phone_Extension FROM ContactMaster WHERE Contact_ID = ?", value));
        return value.isEmpty()
                   ? QString()
                   : Call("phone", {c.Text("Phone")}) + Call("with", {"  Ext  ", c.Text("Phone_Extension")});
    }
    if (function == "profilekey") // "key - description"
        return value.isEmpty() ? QString() : value + " - " + Call("profile", {value});
    if (function == "vendorkey")
        return value.isEmpty() ? QString() : value + " - " + Call("vendor", {value});
    if (function == "contactor") { // a contact's name, or what was noted instead
        const QString name = Call("contact", {value});
        return name.isEmpty() ? values.value(1) : name;
    }
    if (function == "areas")
        return codes("SELECT Service_Area FROM EmployeeServiceArea WHERE Employee_ID = ?", "IO_ServiceArea");
    if (function == "specialties")
        return codes("SELECT SpecialtyCode FROM EmployeeSpecialty WHERE EmployeeKey = ?", "CodeEmployeeSpecialty");
    if (function == "orderspecialties")
        return codes("SELECT SpecialtyCode FROM OrderSpecialty WHERE OrderKey = ?", "CodeEmployeeSpecialty");
    throw Exception("A dossier uses the field \"" + function + "\", which does not exist.");
}

QString TDossier::AllOf(const QString &table)
{
    QStringList columns =
        FDatabase.GetOneColumn(Sql("SELECT name FROM syscolumns WHERE id = OBJECT_ID(?) ORDER BY colid", table), 1);
    for (QString &column : columns)
        column = User.Readable(table, column);
    return "SELECT " + columns.join(", ") + " FROM dbo." + table;
}

QString TDossier::Ask(const QString &statement)
{
    const auto known = FKnown.find(statement);
    if (known != FKnown.end())
        return known.value();
    return FKnown[statement] = FDatabase.ExecuteCommand(statement);
}

QString TDossier::TranslateCode(const QString &table, const QString &code)
{
    if (code.trimmed().isEmpty())
        return {};
    const char *statement = "SELECT Description FROM ? WHERE Code = ?";
    if (table == "CFG_BranchProfile")
        statement = "SELECT Branch_Name FROM ? WHERE Branch_ID = ?";
    else if (table == "CFG_UserProfile")
        statement = "SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) FROM ? WHERE User_ID = ?";
    else if (table == "CodeGeoState")
        statement = "SELECT Description FROM ? WHERE StateCode = ?";
    else if (table == "CodeVacation" || table == "CodeSick")
        statement = "SELECT Description50 FROM ? WHERE Code = ?";
    return Ask(Sql(statement, SqlName(table), code.trimmed()));
}

QString TDossier::TranslateCodePrefix(const QString &table, const QString &code)
{
    return code.trimmed().isEmpty() ? QString() : code.trimmed() + " - " + TranslateCode(table, code);
}

QString TDossier::GetCustomLabel(const QString &name)
{
    return GetIniFileValue(CustomLabelINIFileName(), "CustomLabel", name);
}
