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
Average Score 20: Score behind(' - ', Score) Description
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
Average Score 20: Score behind(' - ', Score) Description
Recommend 12: Recommend?
)"};

// A score's rating is the highest that isn't above it; "NA" is of no score. Who has only written remarks has given
// none.
constexpr char FromEvaluations[] = "FROM ? Tamsin JOIN EmployeeMaster EM ON Tamsin.Employee_ID = EM.Employee_ID "
                                   "JOIN CustomerMaster CM ON Tamsin.Customer_ID = CM.Customer_ID "
                                   "LEFT JOIN IO_TamsinRating IO "
                                   "ON IO.Code = (SELECT TOP 1 Code FROM IO_TamsinRating "
                                   "WHERE TRY_CONVERT(int, Code) <= ISNULL(Tamsin.Score, 0) "
                                   "ORDER BY TRY_CONVERT(int, Code) DESC) WHERE ? = ? ";

void PrintEvaluations(TDossier &dossier, const Evaluation &evaluation, const QString &kind, const QString &key)
{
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

void Print_TamsinMerit(TDossier &dossier, const QString &kind, const QString &key)
{
    if (!MayOpen(TLoader::LoadAssignmentMeritForm))
        return;
    PrintEvaluations(dossier, Merit, kind, key);
}

void Print_TamsinSatisfaction(TDossier &dossier, const QString &kind, const QString &key)
{
    if (!MayOpen(TLoader::LoadEmployeeSatisfactionForm))
        return;
    PrintEvaluations(dossier, Satisfaction, kind, key);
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

Average Score: Score behind(' - ', Score) Description | Qualified Match: Qualified_Match?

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

Average Score: Score behind(' - ', Score) Description | Recommend: Recommend?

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
    void Box(double from, double width, double height) // around a line of text
    {
        D.BoxAt(from * Inch, FY - 0.05 * Inch, width * Inch, height * Inch);
    }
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

private:
    TDossier &D;
    const char *FFont = "Liberation Serif";
    double FY = 47;
};

// What the customer's form and the employee's don't share. Columns are those of EP_GET_TAMSIN_PRINT.
struct EvaluationForm {
    const char *Name;
    int Ratings; // its criteria in JexTamsinDefinitions
    std::vector<const char *> Address;
    QStringList Introduction;
    const char *Title, *Rated, *Subject, *SubjectColumn, *Question;
    QStringList Remarks;
    const char *Signature;
};

const EvaluationForm OfCustomers = {
    .Name = "Merit Evaluation",
    .Ratings = 0,
    .Address = {"Customer_ID", "Supervisor_Name", "Address_1", "Address_2", "CityStateZIP"},
    .Introduction =
        {"Our evaluation program (Tamsin) is the Assignment Merit Evaluation. This evaluation is used to monitor the performance of our employee on",
         "assignment for you. In addition, this evaluation is used to consider employees for pay increases, promotions, training, and targeting areas",
         "for improvement. Please take a moment to fill out this evaluation. Your candor and honesty will provide us with the continuing guidance",
         "that we need to increase the level and quality of service that our company offers. Many thanks for your time and help."},
    .Title = "Assignment Merit Evaluation",
    .Rated = "the employee",
    .Subject = "Employee Name",
    .SubjectColumn = "Employee_Name",
    .Question = "Do the employee's qualifications match your job requirements?",
    .Remarks = {"Please feel free to comment on", "any employee strengths and/or", "weaknesses"},
    .Signature = "Appraiser name and date"};

const EvaluationForm OfEmployees = {
    .Name = "Employee Satisfaction",
    .Ratings = 1,
    .Address = {"Employee_Name", "Address_1", "Address_2", "CityStateZIP"},
    .Introduction =
        {"Our evaluation program (Tamsin) is the Job Satisfaction Evaluation. This evaluation is used to monitor the performance of our coordinators",
         "who place our employees on assignment. In addition, this evaluation is used to target areas for improvement. Please take a moment to fill",
         "out this evaluation. Your candor and honesty will provide us with the continuing guidance that we need to increase the level and quality",
         "of service that our company offers. Many thanks for your time and help."},
    .Title = "Employee Satisfaction Evaluation",
    .Rated = "your assignment",
    .Subject = "Customer Name",
    .SubjectColumn = "Customer_ID",
    .Question = "Would you recommend our service to your friends?",
    .Remarks = {"Please feel free to comment on", "any suggestions you feel would", "improve this job assignment."},
    .Signature = "Signature and date"};

void PrintLetterhead(FormSheet &sheet, const EvaluationForm &form, const DossierRows &rows, const QString &number)
{
    sheet.Centered(rows.Value(0, "Tamsin_Line_1"), 30, true);
    sheet.Centered(rows.Value(0, "Tamsin_Line_2"), 10);
    sheet.Line(0, 9.75);
    sheet.Space(0.1);
    sheet.Text(0, FormatDateTime("mmmm dd, yyyy", QDate::currentDate()), 10);
    sheet.Text(7.9, number, 8);
    sheet.Down(10, 3);
    for (const char *column : form.Address)
        if (const QString line = rows.Value(0, column); !line.trimmed().isEmpty()) {
            sheet.Text(0, line, 10);
            sheet.Down(10);
        }
    sheet.Down(10, 2);
    for (const QString &line : form.Introduction) {
        sheet.Text(0, line, 9);
        sheet.Down(9);
    }
    sheet.Down(9);
}

void PrintSubject(FormSheet &sheet, const EvaluationForm &form, const DossierRows &rows)
{
    sheet.Centered(form.Title, 12, true);
    sheet.Line(0, 9.75);
    sheet.Space(0.05);
    sheet.Centered(QString("Please rate %1 in each of the categories below. Circle your response.").arg(form.Rated), 10,
                   false, true);
    sheet.Down(10);
    const auto pair = [&](const char *left, const char *leftColumn, const char *right, const char *rightColumn) {
        sheet.Text(0, left, 10);
        sheet.Text(1.25, rows.Value(0, leftColumn), 10, true, 3.65);
        sheet.Text(5, right, 10);
        sheet.Text(6.25, rows.Value(0, rightColumn), 10, true);
        sheet.Down(10, 1.2);
    };
    pair(form.Subject, form.SubjectColumn, "Start Date", "OAStart_DateTime");
    pair("Job Title", "Job_Title", "Last Evaluation", "Last_Eval");
    sheet.Down(10);
}

void PrintRatings(FormSheet &sheet, const QList<QStringList> &cells, const QString &foot)
{
    for (qsizetype i = 0; i < cells.size();) {
        QList<QStringList> columns = {{}};
        for (const QString component = cells[i][0]; i < cells.size() && cells[i][0] == component; ++i)
            if (cells[i][1] == "//EOC//")
                columns << QStringList();
            else
                columns.last() << cells[i][1];
        if (sheet.Full()) {
            sheet.Foot(foot);
            sheet.Begin();
        }
        sheet.Rating(columns);
    }
    sheet.Space(0.25);
}

void PrintRemarks(FormSheet &sheet, const EvaluationForm &form)
{
    sheet.Text(0, form.Question, 10, true);
    for (const double x : {7.0, 8.0})
        sheet.Box(x, 1, 0.3);
    sheet.Text(7.35, "Yes", 10);
    sheet.Text(8.35, "No", 10);
    sheet.Space(0.5);
    for (const QString &line : form.Remarks) {
        sheet.Text(0, line, 10, true);
        sheet.Down(10, 1.3);
        sheet.Line(2.7, 6.8);
    }
    sheet.Space(0.25);
    sheet.Text(0, form.Signature, 10, true);
    sheet.Down(10);
    sheet.Line(2.7, 4.8);
    sheet.Line(8, 1.5);
}
} // namespace

bool Print_TamsinForm(TDossier &dossier, const QString &assignment, bool merit)
{
    const EvaluationForm &form = merit ? OfCustomers : OfEmployees;
    const DossierRows rows(dossier.Database(), Sql("EP_GET_TAMSIN_PRINT ?, ?", form.Name, assignment));
    if (!rows.Count())
        return false;
    const QString foot = rows.Value(0, "Tamsin_Line_3");
    FormSheet sheet(dossier);
    PrintLetterhead(sheet, form, rows, merit ? "OA" + assignment + "/EM" + rows.Value(0, "Employee_ID") : assignment);
    PrintSubject(sheet, form, rows);
    PrintRatings(sheet,
                 dossier.Database().GetRows(Sql("SELECT ComponentID, ColumnData FROM JexTamsinDefinitions "
                                                "WHERE TamsinType = ? ORDER BY ComponentID, SequenceID",
                                                form.Ratings)),
                 foot);
    PrintRemarks(sheet, form);
    sheet.Foot(foot);
    return true;
}
