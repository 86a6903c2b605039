#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "reports/dossier/Dossier.h"
#include "reports/dossier/Sections.h"
#include "screens/register/ScreenRegister.h"

namespace
{
// Both kinds of evaluation: the customer's of an employee, and the employee's of an assignment.
struct Evaluation {
    const char *Screen, *Table, *Key, *Keys, *Summary, *Report, *Count, *Columns;
};
constexpr Evaluation Merit{
    "frmTamsinAssignmentMerit",    "Tamsin_AssignmentMerit",  "Merit_ID", "TamsinMerit", "Tamsin Merit Summary",
    "Tamsin Merit Dossier Report", " Tamsin Merits on file.", R"(
ID 8: Merit_ID
Appraisal Date 14: Appraisal_Date
%1 28: Name
Appraisal Contact Name 23: Appraisal_Contact_Name
Average Score 20: Score ' - ' Description
Match 7: Qualified_Match?
)"},
    Satisfaction{"frmTamsinEmployeeSatisfaction",
                 "Tamsin_EmployeeSatisfaction",
                 "Satisfaction_ID",
                 "TamsinSatisfaction",
                 "Tamsin Satisfaction Summary",
                 "Tamsin Satisfaction Dossier Report",
                 " Tamsin Satisfactions on file.",
                 R"(
ID 8: Satisfaction_ID
Appraisal Date 14: Appraisal_Date
%1 48: Name
Average Score 20: Score ' - ' Description
Recommend 12: Recommend?
)"};

// A score's rating is the highest that isn't above it.
constexpr char FromEvaluations[] = "FROM ? Tamsin JOIN EmployeeMaster EM ON Tamsin.Employee_ID = EM.Employee_ID "
                                   "JOIN CustomerMaster CM ON Tamsin.Customer_ID = CM.Customer_ID "
                                   "JOIN IO_TamsinRating IO "
                                   "ON IO.Code = (SELECT MAX(Code) FROM IO_TamsinRating "
                                   "WHERE CONVERT(int, Code) <= Tamsin.Score) WHERE ? = ? ";

void PrintEvaluations(TDossier &dossier, const Evaluation &evaluation, const QString &kind, const QString &key,
                      const QString &pass, void (*detail)(TDossier &, const QString &))
{
    if (pass != "LISTING") {
        dossier.BeginReport(evaluation.Report);
        for (const QString &one : dossier.TakeKeys(evaluation.Keys))
            detail(dossier, one);
        return;
    }
    const bool employee = kind == "frmEmployeeMaster";
    const char *column = employee                       ? "Tamsin.Employee_ID"
                         : kind == "frmCustomerMaster"  ? "Tamsin.Customer_ID"
                         : kind == "frmDivisionMaster"  ? "Tamsin.Division_ID"
                         : kind == "frmOrderAssignment" ? "Tamsin.Assignment_ID"
                                                        : "Tamsin.Order_ID";
    QString columns = QString(evaluation.Columns).arg(employee ? "Customer Name" : "Employee Name");
    if (employee)
        columns.replace("\nMatch 7", "\nQualified Match 15");
    const QByteArray lines = columns.toUtf8();
    dossier.Listing(evaluation.Summary,
                    QString("SELECT Tamsin.*, IO.Description, %1 AS Name ")
                            .arg(employee ? "Customer_Name" : "RTRIM(First_Name) + ' ' + RTRIM(Last_Name)") +
                        Sql(FromEvaluations, SqlName(evaluation.Table), SqlName(column), key) +
                        (employee ? "ORDER BY Customer_Name" : "ORDER BY Last_Name"),
                    {.Columns = lines, .Count = evaluation.Count, .Key = evaluation.Key, .KeysName = evaluation.Keys});
}

void PrintEvaluation(TDossier &dossier, const Evaluation &evaluation, const QString &heading, const QString &key,
                     const char *lines)
{
    const QString all = QString(R"(
Employee Name: First_Name ' ' Last_Name | Customer Name: Customer_Name
Address: Address1 ' ' Address2 | Assignment ID: Assignment_ID
Phone: phone(Phone) | Order ID: Order_ID
City/State: City ' / ' state(StateCode) ' ' PostalCode ' ' PostalCodePlus [60]
)") + QString(lines).mid(1);
    dossier.Card(heading,
                 "SELECT Tamsin.*, First_Name, Last_Name, Address1, Address2, Phone, PostalCode, PostalCodePlus, "
                 "City, StateCode, IO.Description, Customer_Name " +
                     Sql(FromEvaluations, SqlName(evaluation.Table), SqlName(evaluation.Key), key),
                 {15, 40}, all.toUtf8(), TDossier::HeadingAlways);
    if (dossier.PrintHistory && !dossier.Details.contains("Assignment")) // else the assignment prints it
        Print_History(dossier, evaluation.Screen,
                      dossier.Ask(Sql("SELECT Assignment_ID FROM ? WHERE ? = ?", SqlName(evaluation.Table),
                                      SqlName(evaluation.Key), key)));
}
} // namespace

void Print_TamsinMerit(TDossier &dossier, const QString &kind, const QString &key, const QString &pass)
{
    if (!MayOpen(TLoader::LoadAssignmentMeritForm))
        return;
    PrintEvaluations(dossier, Merit, kind, key, pass, Print_TamsinMeritDetail);
}

void Print_TamsinSatisfaction(TDossier &dossier, const QString &kind, const QString &key, const QString &pass)
{
    if (!MayOpen(TLoader::LoadEmployeeSatisfactionForm))
        return;
    PrintEvaluations(dossier, Satisfaction, kind, key, pass, Print_TamsinSatisfactionDetail);
}

void Print_TamsinMeritDetail(TDossier &dossier, const QString &merit)
{
    if (!MayOpen(TLoader::LoadAssignmentMeritForm))
        return;
    PrintEvaluation(dossier, Merit, "Tamsin Merit Detail", merit, R"(

Merit ID: Merit_ID
Date Sent: Date_Sent
Appraisal Date: Appraisal_Date
Appraisal Name: Appraisal_Contact_Name

Quality: Quality>>IO_TamsinRating | Productivity: Productivity>>IO_TamsinRating
Dependability: Dependability>>IO_TamsinRating | Initiative: Initiative>>IO_TamsinRating
Attendance: Attendance>>IO_TamsinRating | Personality: Personality>>IO_TamsinRating
Cooperation: Cooperation>>IO_TamsinRating

Average Score: Score ' - ' Description | Qualified Match: Qualified_Match?

* Strengths: Strength

* Weaknesses: Weakness
-12
)");
}

void Print_TamsinSatisfactionDetail(TDossier &dossier, const QString &satisfaction)
{
    if (!MayOpen(TLoader::LoadEmployeeSatisfactionForm))
        return;
    PrintEvaluation(dossier, Satisfaction, "Tamsin Satisfaction Detail", satisfaction, R"(

Satisfaction ID: Satisfaction_ID
Date Sent: Date_Sent
Appraisal Date: Appraisal_Date

Staff Courtesy: Staff_Courtesy>>IO_TamsinRating | Followup: Performance_FollowUp>>IO_TamsinRating
Assignment Desc: Assignment_Description>>IO_TamsinRating | Skill Usage: Skill_Usage>>IO_TamsinRating
Work Conditions: Working_Conditions>>IO_TamsinRating | Satisfaction: Overall_Satisfaction>>IO_TamsinRating
Paycheck: PayCheck>>IO_TamsinRating

Average Score: Score ' - ' Description | Recommend: Recommend?

Service
* Improvements: Improve_Service

Customer
* Improvements: Improve_Customer
-12
)");
}

// ---- The forms that are filled in by hand

namespace
{
constexpr double Inch = 191; // of the page's units

// A sheet on which each text says where it stands.
class FormSheet
{
public:
    explicit FormSheet(TDossier &dossier) : D(dossier) { D.NewPage(); }

    void Text(double x, const QString &text, double size, bool bold = false, double width = 0)
    {
        D.TextAt(x * Inch, FY, text, TDossier::Look(FFont, size, bold), width * Inch);
    }
    void Centered(const QString &text, double size, bool bold = false, bool italic = false)
    {
        D.TextAt(0, FY, text, TDossier::Look(FFont, size, bold, italic), 9.75 * Inch, TTextSide::Center);
        Down(size);
    }
    void Line(double from, double length) { D.LineAt(from * Inch, FY, (from + length) * Inch, FY); }
    void Down(double size, double lines = 1) { FY += lines * Pages::LineHeight(TDossier::Look(FFont, size)) * 10.3; }
    void Space(double inches) { FY += inches * Inch; }

    // A criterion and its four answers, each with its lines.
    void Rating(const QList<QStringList> &columns)
    {
        constexpr double edges[] = {0, 3, 5, 6.5, 8, 9.5};
        const double top = FY;
        double lowest = top;
        for (qsizetype column = 0; column < columns.size() && column < 5; ++column) {
            FY = top + 0.1 * Inch;
            for (qsizetype line = 0; line < columns[column].size(); ++line) {
                const TTextLook look = TDossier::Look(FFont, line ? 8 : 10, !line, line > 0);
                const double width = (edges[column + 1] - edges[column]) * Inch;
                D.TextAt(edges[column] * Inch + (column ? 0 : 0.1 * Inch), FY, columns[column][line], look,
                         column ? width : width - 0.1 * Inch, column ? TTextSide::Center : TTextSide::Left);
                Down(line ? 8 : 10);
            }
            lowest = std::max(lowest, FY);
        }
        FY = lowest + 0.08 * Inch;
        for (int column = 0; column < 5; ++column)
            D.BoxAt(edges[column] * Inch, top, (edges[column + 1] - edges[column]) * Inch, FY - top);
    }
    void Foot(const QString &text)
    {
        FY = 13.7 * Inch;
        Centered(text, 10, true);
    }
    bool Full() const { return FY > 11 * Inch; }
    void Begin()
    {
        D.NewPage();
        FY = 47;
    }
    double Y() const { return FY; }

private:
    TDossier &D;
    const char *FFont = "Liberation Serif";
    double FY = 47;
};
} // namespace

bool Print_TamsinForm(TDossier &dossier, const QString &assignment, bool merit)
{
    TJexDatabase &database = dossier.Database();
    const QStringList data = database.GetArrayString(
        Sql("EP_GET_TAMSIN_PRINT ?, ?", merit ? "Merit Evaluation" : "Employee Satisfaction", assignment));
    if (data.size() < (merit ? 13 : 11) || data.join("").isEmpty())
        return false;
    FormSheet form(dossier);
    form.Centered(data[0], 30, true);
    form.Centered(data[1], 10);
    form.Line(0, 9.75);
    form.Space(0.1);
    form.Text(0, FormatDateTime("mmmm dd, yyyy", QDate::currentDate()), 10);
    form.Text(7.9, merit ? "OA" + assignment + "/EM" + data[7] : assignment, 8);
    form.Down(10, 3);
    for (const int line : {2, 3, 4, 5, 6})
        if (line < (merit ? 7 : 6) && !data[line].trimmed().isEmpty()) {
            form.Text(0, data[line], 10);
            form.Down(10);
        }
    form.Down(10, 2);
    const QStringList introduction =
        merit
            ? QStringList{"Our evaluation program (Tamsin) is the Assignment Merit Evaluation. This evaluation is used to monitor the performance of our employee on",
                          "assignment for you. In addition, this evaluation is used to consider employees for pay increases, promotions, training, and targeting areas",
                          "for improvement. Please take a moment to fill out this evaluation. Your candor and honesty will provide us with the continuing guidance",
                          "that we need to increase the level and quality of service that our company offers. Many thanks for your time and help."}
            : QStringList{
                  "Our evaluation program (Tamsin) is the Job Satisfaction Evaluation. This evaluation is used to monitor the performance of our coordinators",
                  "who place our employees on assignment. In addition, this evaluation is used to target areas for improvement. Please take a moment to fill",
                  "out this evaluation. Your candor and honesty will provide us with the continuing guidance that we need to increase the level and quality",
                  "of service that our company offers. Many thanks for your time and help."};
    for (const QString &line : introduction) {
        form.Text(0, line, 9);
        form.Down(9);
    }
    form.Down(9);
    form.Centered(merit ? "Assignment Merit Evaluation" : "Employee Satisfaction Evaluation", 12, true);
    form.Line(0, 9.75);
    form.Space(0.05);
    form.Centered(QString("Please rate %1 in each of the categories below. Circle your response.")
                      .arg(merit ? "the employee" : "your assignment"),
                  10, false, true);
    form.Down(10);
    const auto pair = [&](const char *left, const QString &first, const char *right, const QString &second) {
        form.Text(0, left, 10);
        form.Text(1.25, first, 10, true, 3.65);
        form.Text(5, right, 10);
        form.Text(6.25, second, 10, true);
        form.Down(10, 1.2);
    };
    pair(merit ? "Employee Name" : "Customer Name", data[merit ? 8 : 6], "Start Date", data[merit ? 10 : 8]);
    pair("Job Title", data[merit ? 9 : 7], "Last Evaluation", data[merit ? 11 : 9]);
    form.Down(10);

    const QString foot = data[merit ? 12 : 10];
    const QList<QStringList> cells = database.GetRows(Sql("SELECT ComponentID, ColumnData FROM JexTamsinDefinitions "
                                                          "WHERE TamsinType = ? ORDER BY ComponentID, SequenceID",
                                                          merit ? 0 : 1));
    for (qsizetype i = 0; i < cells.size();) {
        QList<QStringList> columns = {{}};
        for (const QString component = cells[i][0]; i < cells.size() && cells[i][0] == component; ++i)
            if (cells[i][1] == "//EOC//")
                columns << QStringList();
            else
                columns.last() << cells[i][1];
        if (form.Full()) {
            form.Foot(foot);
            form.Begin();
        }
        form.Rating(columns);
    }
    form.Space(0.25);
    form.Text(0,
              merit ? "Do the employee's qualifications match your job requirements?"
                    : "Would you recommend our service to your friends?",
              10, true);
    for (const double x : {7.0, 8.0})
        dossier.BoxAt(x * Inch, form.Y() - 0.05 * Inch, Inch, 0.3 * Inch);
    form.Text(7.35, "Yes", 10);
    form.Text(8.35, "No", 10);
    form.Space(0.5);
    const QStringList remarks =
        merit ? QStringList{"Please feel free to comment on", "any employee strengths and/or", "weaknesses"}
              : QStringList{"Please feel free to comment on", "any suggestions you feel would",
                            "improve this job assignment."};
    for (const QString &line : remarks) {
        form.Text(0, line, 10, true);
        form.Down(10, 1.3);
        form.Line(2.7, 6.8);
    }
    form.Space(0.25);
    form.Text(0, merit ? "Appraiser name and date" : "Signature and date", 10, true);
    form.Down(10);
    form.Line(2.7, 4.8);
    form.Line(8, 1.5);
    form.Foot(foot);
    return true;
}
