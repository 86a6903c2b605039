// What a customer thinks of somebody's work, and what somebody thinks of an assignment: one sheet each, filled in from
// the form that came back.
#include "controls/captions/CustomLabels.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/layout/JexGroupBox.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "customers/customers.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "orders/orders.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Style.h"
#include "screens/bases/RecordForm.h"
#include "screens/lookups/List.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/Dossier.h"
#include "screens/shared/RecordNames.h"

#include <cmath>

namespace
{
struct TEvaluationKind {
    TLoader Loader;
    const char *ScreenID, *Name, *Title, *Table, *Key, *Dossier;
    std::array<std::pair<const char *, const char *>, 7> Ratings; // captions and columns
    std::pair<const char *, const char *> Tick;
    std::array<std::array<const char *, 3>, 2> Texts; // group, caption and column
    const char *Appraiser;                            // the column with who judged; empty: the employee
};

constexpr TEvaluationKind Merit{TLoader::LoadAssignmentMeritForm,
                                "PM01",
                                "frmAssignmentMerit",
                                "Assignment Merit",
                                "Tamsin_AssignmentMerit",
                                "Merit_ID",
                                "frmTamsinAssignmentMerit",
                                {{{"Quality", "Quality"},
                                  {"Dependability", "Dependability"},
                                  {"Attendance", "Attendance"},
                                  {"Cooperation", "Cooperation"},
                                  {"Productivity", "Productivity"},
                                  {"Initiative", "Initiative"},
                                  {"Personality", "Personality"}}},
                                {"Qualified Match", "Qualified_Match"},
                                {{{"", "Strengths", "Strength"}, {"", "Weaknesses", "Weakness"}}},
                                "Appraisal_Contact_Name"};
constexpr TEvaluationKind Satisfaction{
    TLoader::LoadEmployeeSatisfactionForm,
    "PS01",
    "frmEmpSatisfaction",
    "Employee Satisfaction",
    "Tamsin_EmployeeSatisfaction",
    "Satisfaction_ID",
    "frmTamsinEmployeeSatisfaction",
    {{{"Staff Courtesy", "Staff_Courtesy"},
      {"Assignment Description", "Assignment_Description"},
      {"Work Conditions", "Working_Conditions"},
      {"Paycheck", "PayCheck"},
      {"Performance Followup", "Performance_FollowUp"},
      {"Skill Usage", "Skill_Usage"},
      {"Overall Satisfaction", "Overall_Satisfaction"}}},
    {"Recommend", "Recommend"},
    {{{" Service ", "Improvements", "Improve_Service"}, {" Customer ", "Improvements", "Improve_Customer"}}},
    ""};

constexpr char Unnamed[] = "(user-defined)"; // until the agency gives one of its own ratings a caption

class TfrmEvaluationSheet : public TRecordForm
{
public:
    explicit TfrmEvaluationSheet(const TEvaluationKind &kind);

    void Design() override;
    void FormShow() override;
    void FormActivate() override;
    void bPrintClick() override
    {
        if (MayPrint())
            PrintDossier(FKind.Dossier, ID());
    }
    bool Shows(const TEvaluationKind &kind, const QString &id) const { return &FKind == &kind && IsOpenFor(id); }

    QString ForAssignment; // of a new one

protected:
    TTableRecord Key() const override { return {{FKind.Key, FID}}; }
    QString OwnerKey() const override { return pdeAssignment->GetEditText(); }
    QString HistoryContext() const override { return "OA"; }
    void PrepareNewRecord() override;
    void ShowRelated() override;
    bool MayBeSaved() override;
    bool SaveRelated(bool isNew) override;

private:
    void DesignRatings(Page &page);
    void AssignmentExit();
    void LookUpAssignment();
    void LookUpAppraiser();
    bool TakeAssignment(); // its order, employee and division
    void ShowNames();
    void Rated();
    void ShowScore();
    void ArrangeOwnRatings();

    const TEvaluationKind &FKind;
    QString FAssignment; // the last one that exists
    TJexxEdit *pdeAssignment = Own<TJexxEdit>("pdeAssignmentID"), *pdeOrder = Own<TJexxEdit>("pdeOrderID"),
              *pdeEmployee = Own<TJexxEdit>("pdeEmployeeID"), *pdeDivision = Own<TJexxEdit>("pdeDivisionID"),
              *pdeScore = Own<TJexxEdit>("pdeScore"), *pdeAppraiser = nullptr; // of customers
    QLabel *lblOrder = Own<QLabel>("lblOrder"), *lblEmployee = Own<QLabel>("lblEmployee"),
           *lblDivision = Own<QLabel>("lblDivision"), *lblPercent = Own<QLabel>("lblPercent");
    std::vector<TJexCombo *> FRatings;
    std::array<TJexCombo *, 23> FOwnRatings{};
    TJexGroupBox *gbxOwnRatings = Own<TJexGroupBox>("gbxOwnRatings");
};

TfrmEvaluationSheet::TfrmEvaluationSheet(const TEvaluationKind &kind)
    : TRecordForm(kind.ScreenID, kind.Table), FKind(kind)
{
    FFormName = kind.Name;
    resize(Scaled(980, this), Scaled(700, this));
}

// ---- Design

void TfrmEvaluationSheet::Design()
{
    Page page(Content(), FKind.Table);
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdeAssignment, "Assignment ID", "Assignment_ID")
        .Length(8)
        .Required()
        .Lookup([this] { LookUpAssignment(); })
        .Jump([this] {
            if (!FAssignment.isEmpty())
                LoadAssignmentForm(FAssignment);
        })
        .OnExit([this] { AssignmentExit(); });
    left.Add(pdeOrder, "Order ID", "Order_ID").Length(8).ReadOnly().Jump([this] {
        LoadOrderMasterForm(pdeOrder->GetEditText());
    });
    left.Add(lblOrder);
    Page &employee = left.Group(" Employee ID / Name / Address / Phone ");
    employee.Add(pdeEmployee, "Employee", "Employee_ID").Length(8).ReadOnly().Jump([this] {
        LoadEmployeeMasterForm(pdeEmployee->GetEditText());
    });
    employee.Add(lblEmployee);
    Page &division = left.Group(" Division ID / Name / Address / Phone ");
    division.Add(pdeDivision, "Division", "Division_ID").Length(8).ReadOnly().Jump([this] {
        if (!pdeDivision->GetEditText().isEmpty())
            LoadDivisionMasterForm(pdeDivision->GetEditText());
    });
    division.Add(lblDivision);
    DesignRatings(right);
    for (const auto &[group, caption, column] : FKind.Texts)
        (*group ? page.Group(group) : page)
            .New<TJexxMemo>(QString("pdm") + column, caption, column)
            .Length(3500)
            .Lines(4)
            .Wide()
            .Null()
            .Hint("Enter up to 3500 characters")
            ->SetJexDef(pdeAssignment->JexDef()); // in line with the boxes above
    SetActiveControl(pdeAssignment);
}

void TfrmEvaluationSheet::DesignRatings(Page &page)
{
    page.New<TJexxDate>("pdmeDateSent", "Date Sent", "Date_Sent").Required();
    page.New<TJexxDate>("pdmeAppraisalDate", "Appraisal Date", "Appraisal_Date").Required();
    if (*FKind.Appraiser)
        pdeAppraiser =
            page.New<TJexxEdit>("pdeAppraiser", "Appraiser Name", FKind.Appraiser).Length(50).Null().Lookup([this] {
                LookUpAppraiser();
            });
    const auto rate = [this](Field<TJexCombo> field) {
        field.Codes("IO_TamsinRating").Null().OnChange([this] { Rated(); });
        FRatings.push_back(field);
        return field;
    };
    for (const auto &[caption, column] : FKind.Ratings)
        rate(page.New<TJexCombo>(QString("pdcb") + column, caption, column));
    Page &own = page.Group(gbxOwnRatings, " More Ratings ");
    for (std::size_t i = 0; i < FOwnRatings.size(); ++i) {
        const QString number = QString::number(i + 1);
        FOwnRatings[i] = rate(own.New<TJexCombo>("pdcbCustom" + number, Unnamed, "Custom_Code_" + number));
    }
    page.Add(pdeScore, "Overall Score", "Score").Length(3).ReadOnly().Null();
    page.Beside(lblPercent, "%");
    page.New<TJexCheckbox>(QString("pdck") + FKind.Tick.second, FKind.Tick.first, FKind.Tick.second);
}

// ---- Opening

void TfrmEvaluationSheet::PrepareNewRecord()
{
    pdeAssignment->SetEditText(ForAssignment);
    TakeAssignment();
}

void TfrmEvaluationSheet::ShowRelated()
{
    FAssignment = pdeAssignment->GetEditText();
    ShowNames();
    ShowScore();
    ArrangeOwnRatings();
}

void TfrmEvaluationSheet::FormShow()
{
    TRecordForm::FormShow();
    ShowNames();
}

void TfrmEvaluationSheet::FormActivate()
{
    TRecordForm::FormActivate();
    ArrangeOwnRatings(); // captions may be customised meanwhile
}

void TfrmEvaluationSheet::ShowNames()
{
    const QString employee = pdeEmployee->GetEditText(), division = pdeDivision->GetEditText();
    GetOrderAssignSummary(pdeOrder->GetEditText(), *lblOrder);
    GetEmployeeNAP(employee, *lblEmployee);
    GetDivisionNAP(division, *lblDivision);
    const QString name = employee.isEmpty() ? QString() : GetEmployeeFullName(employee).trimmed(),
                  customer = db1->ExecuteCommand(Sql("SELECT C.Customer_Name FROM DivisionMaster D "
                                                     "JOIN CustomerMaster C ON C.Customer_ID = D.Customer_ID "
                                                     "WHERE D.Division_ID = ?",
                                                     division));
    SetCaption(FKind.Title + (name.isEmpty() ? QString() : " - " + name) +
               (customer.isEmpty() ? QString() : " at " + customer));
}

// ---- The assignment

bool TfrmEvaluationSheet::TakeAssignment()
{
    const QString typed = pdeAssignment->GetEditText();
    const TNamedRow row = db1->Row(
        Sql("SELECT Assignment_ID, Order_ID, Employee_ID, Division_ID FROM OrderAssignment WHERE Assignment_ID = ?",
            typed));
    if (!row.Found())
        return false;
    FAssignment = row.Text("Assignment_ID");
    pdeOrder->SetEditText(row.Text("Order_ID"));
    pdeEmployee->SetEditText(row.Text("Employee_ID"));
    pdeDivision->SetEditText(row.Text("Division_ID"));
    return true;
}

void TfrmEvaluationSheet::AssignmentExit()
{
    const QString typed = pdeAssignment->GetEditText();
    if (typed.isEmpty() || typed == FAssignment)
        return;
    if (TakeAssignment()) {
        ShowNames();
        return;
    }
    pdeAssignment->SetEditText({});
    Refuse("Assignment ID " + typed + " was not found.", pdeAssignment);
}

void TfrmEvaluationSheet::LookUpAssignment()
{
    const auto chosen = LookUpOrder(TOrderLookup::AnyAssignment);
    if (!chosen || chosen->AssignmentID.isEmpty())
        return;
    pdeAssignment->SetEditText(chosen->AssignmentID);
    AssignmentExit();
}

void TfrmEvaluationSheet::LookUpAppraiser()
{
    const QString division = pdeDivision->GetEditText();
    if (division.isEmpty()) {
        Refuse("Division ID is required for Contact lookup option.", pdeAssignment);
        return;
    }
    const QString customer =
        db1->ExecuteCommand(Sql("SELECT Customer_ID FROM DivisionMaster WHERE Division_ID = ?", division));
    if (TContactChoice chosen; LookUpContact(customer, {}, chosen))
        pdeAppraiser->SetEditText(chosen.Name);
}

// ---- Ratings

// The average of all that was rated, those of the agency included.
void TfrmEvaluationSheet::Rated()
{
    int sum = 0, count = 0;
    for (const TJexCombo *rating : FRatings)
        if (const int points = rating->GetCDCode().toInt(); points > 0) {
            sum += points;
            ++count;
        }
    pdeScore->SetEditText(count > 0 ? QString::number(std::nearbyint(double(sum) / count)) : QString());
    ShowScore();
}

void TfrmEvaluationSheet::ShowScore()
{
    const bool any = !pdeScore->GetEditText().isEmpty();
    SetVisible(pdeScore, any);
    SetVisible(lblPercent, any);
}

// Ratings that the agency has named, or used before it named them. While captions are customised all can be named.
void TfrmEvaluationSheet::ArrangeOwnRatings()
{
    QStringList counts;
    for (std::size_t i = 1; i <= FOwnRatings.size(); ++i)
        counts << QString("COUNT(Custom_Code_%1)").arg(i);
    const bool anyUnnamed = std::ranges::any_of(FOwnRatings, [](auto *box) { return box->GetLabel() == Unnamed; });
    const QStringList used =
        anyUnnamed ? db1->GetArrayString("SELECT " + counts.join(", ") + " FROM " + FKind.Table) : QStringList();
    bool any = false;
    for (std::size_t i = 0; i < FOwnRatings.size(); ++i) {
        TJexCombo *box = FOwnRatings[i];
        bool shown = true;
        if (box->GetLabel() == Unnamed) {
            const int scores = used.value(int(i)).toInt();
            shown = scores > 0 || LabelList.Assigning();
            if (scores > 0) {
                const QString column = QString("Custom_Code_%1").arg(i + 1);
                box->SetLabel(column);
                if (LabelList.Assigning())
                    ShowMessageBox(
                        {.Text = QString("Showing the dropdown for %1 because there %2\r%3 %4 for it in the %5 table.")
                                     .arg(column, scores == 1 ? "is" : "are")
                                     .arg(scores)
                                     .arg(scores == 1 ? "score" : "scores", FKind.Table)});
            }
        }
        SetVisible(box, shown);
        any = any || shown;
    }
    SetVisible(gbxOwnRatings, any);
}

// ---- Saving

bool TfrmEvaluationSheet::MayBeSaved()
{
    return FAssignment == pdeAssignment->GetEditText() || TakeAssignment() ||
           Refuse("Assignment ID " + pdeAssignment->GetEditText() + " was not found.", pdeAssignment);
}

bool TfrmEvaluationSheet::SaveRelated(bool)
{
    db1->ExecuteCommand(Sql("UPDATE T SET Customer_ID = A.Customer_ID FROM ? T "
                            "JOIN OrderAssignment A ON A.Assignment_ID = T.Assignment_ID WHERE T.? = ?",
                            SqlName(FKind.Table), SqlName(FKind.Key), FID));
    return true;
}

// ---- Opening

// A list of what belongs to an assignment hands it over for a new one, which is for those who may write.
void Open(const TEvaluationKind &kind, const TOpenRequest &request)
{
    if (request.Key.isEmpty() && !MayChange(kind.ScreenID))
        return;
    OpenInQueue<TfrmEvaluationSheet>([&](auto &open) { return open.Shows(kind, request.Key); },
                                     [&](auto &screen) {
                                         if (request.Key.isEmpty())
                                             screen.ForAssignment = request.Context;
                                         return screen.Open(request.Key);
                                     },
                                     kind);
}

TScreenEntry Entry(const TEvaluationKind &kind)
{
    return {.Loader = kind.Loader,
            .ScreenID = kind.ScreenID,
            .Open = [&kind](const TOpenRequest &request) { Open(kind, request); },
            .Sample = {.Key = "00000001"},
            .Of = [&kind](const TOpenRequest &request) -> TRecordOfBranch {
                return {"OA", request.Key.isEmpty()
                                  ? request.Context
                                  : db1->ExecuteCommand(Sql("SELECT Assignment_ID FROM ? WHERE ? = ?",
                                                            SqlName(kind.Table), SqlName(kind.Key), request.Key))};
            }};
}
const ScreenEntered Entered[] = {{Entry(Merit)}, {Entry(Satisfaction)}};
} // namespace
