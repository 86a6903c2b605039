#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "ledger/ledger.h"
#include "ledger/summary/Summary.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/PutFields.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
constexpr int FirstOwnLine = 4, OwnLines = 6;
} // namespace

TReserveLines ReserveLinesFor(int corporation, int department)
{
    TReserveLines lines;
    const auto take = [&](const QString &statement) {
        for (const TNamedRow &row : db1->Rows(statement)) {
            const int line = int(row.Number("Line"));
            lines[std::size_t(line - 1)] = {line, int(row.Number("Code")), int(row.Number("account")),
                                            row.Text("Description"), row.Text("AccountText")};
        }
    };
    take("SELECT Code AS Line, Code, account, Description, dbo.fmt_account(account, 1) AS AccountText "
         "FROM CodeAccountingSummaryClientReserve WHERE Code BETWEEN 1 AND 11");
    take(Sql("SELECT L.Line, R.Code, R.account, R.Description, dbo.fmt_account(R.account, 1) AS AccountText "
             "FROM AccountingSummaryClientReserve C "
             "CROSS APPLY (VALUES (4, C.Line4), (5, C.Line5), (6, C.Line6), (7, C.Line7), (8, C.Line8), "
             "(9, C.Line9)) L (Line, Code) JOIN CodeAccountingSummaryClientReserve R ON R.Code = L.Code "
             "WHERE L.Code > 0 AND C.Corporation = ? AND C.Department = ?",
             corporation, department));
    return lines;
}

void FillReserveLines(TJexCombo &field, const TReserveLines &lines)
{
    const QString chosen = field.GetCDCode();
    QStringList items;
    for (const TReserveLine &line : lines)
        if (line.ReserveID > 0)
            items << QString("%1 - %2").arg(QString::number(line.Line), line.Description);
    field.SetItems(items);
    field.SelectCode(chosen);
}

const TReserveLine *ReserveLineOf(const TJexCombo &field, const TReserveLines &lines)
{
    const int line = field.GetCDCode().toInt();
    return line > 0 ? &lines[std::size_t(line - 1)] : nullptr;
}

void SelectReserveLine(TJexCombo &field, const TReserveLines &lines, int reserveID)
{
    const auto found = std::ranges::find(lines, reserveID, &TReserveLine::ReserveID);
    if (reserveID > 0 && found != lines.end())
        field.SelectCode(QString::number(found->Line));
    else
        field.ClearItemIndex();
}

namespace
{
// Which lines a client has in the places 4 to 9. A line with pending amounts stays.
class TfrmAccountingSummaryClientReserveLines : public TBaseOKCancelForm
{
public:
    TfrmAccountingSummaryClientReserveLines(const QString &corporation, const QString &department)
        : FCorporation(corporation), FDepartment(department)
    {
        SetScreenID("PEO07");
    }
    void Design() override
    {
        SetCaption("Client Reserve Line Setup");
        Page page(Content());
        page.Add(pdcbCorporation, "Corporation")
            .Codes("GL_CORPORATION")
            .NoClear()
            .Required()
            .NotSaved()
            .Width(300)
            .OnClick([this] {
                pdcbDepartment->DepartmentsForCorporation(pdcbCorporation->GetCDCode());
                if (pdcbDepartment->GetEditText().isEmpty())
                    pdcbDepartment->SetItemIndex(0);
                LoadClient();
            });
        page.Add(pdcbDepartment, "Department")
            .Codes("GL_DEPARTMENT")
            .NoClear()
            .Required()
            .NotSaved()
            .Width(300)
            .OnClick([this] { LoadClient(); });
        page.Table("AccountingSummaryClientReserve");
        mnuMain->Insert(2, "Apply", 0, [this] { Apply(); });
        mnuMain->Insert(3, "Refresh", 0, [this] { LoadClient(); });
        for (int line = 0; line < OwnLines; ++line) {
            const QString name = QString::number(FirstOwnLine + line);
            FLines[line] =
                page.New<TJexCombo>("pdcbLine" + name, "Line " + name, "Line" + name).Tag(1).Codes({}).Width(300);
            FCurrent[line] = page.NewBeside<QLabel>("lblLine" + name, QString(40, u' '));
            FCurrent[line]->setWordWrap(true); // a long name makes no window wider
        }
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        const QStringList choices =
            db1->GetOneColumn("SELECT CAST(Code AS VARCHAR) + ' - ' + Description "
                              "FROM CodeAccountingSummaryClientReserve WHERE IsReserve = 1 AND Code >= 20 "
                              "ORDER BY Code",
                              1);
        for (TJexCombo *field : FLines)
            field->SetItems(choices);
        FCorporation.isEmpty() ? pdcbCorporation->SetItemIndex(0) : pdcbCorporation->SelectCode(FCorporation);
        pdcbDepartment->DepartmentsForCorporation(pdcbCorporation->GetCDCode());
        FDepartment.isEmpty() ? pdcbDepartment->SetItemIndex(0) : pdcbDepartment->SelectCode(FDepartment);
        SetEnabled(pdcbCorporation, FCorporation.isEmpty());
        SetEnabled(pdcbDepartment, FDepartment.isEmpty());
        LoadClient();
    }

protected:
    bool MayBeSaved() override
    {
        if (pdcbCorporation->GetEditText().isEmpty() || pdcbDepartment->GetEditText().isEmpty())
            return Refuse("Please choose a corporation and a department", pdcbCorporation);
        for (int one = 0; one < OwnLines; ++one)
            for (int other = one + 1; other < OwnLines; ++other)
                if (!FLines[one]->GetEditText().isEmpty() && FLines[one]->GetEditText() == FLines[other]->GetEditText())
                    return Refuse("The same reserve line cannot be used more than once",
                                  FLines[one]->isEnabled() ? FLines[one] : FLines[other]);
        for (int place = 0; place < OwnLines; ++place) // a colleague may have begun to use it
            if (FLines[place]->GetDataValueChanged())
                if (const QString use = UseOf(place); !use.isEmpty())
                    return Refuse(use, FLines[place]);
        return true;
    }
    bool Save() override { return PutFields(FWasNew, Key(), *this); }

private:
    void Apply() // stays open for the next client
    {
        if (!HereIAm1->MaySave() || !InitializeSaveVariables() || !MayBeSaved())
            return;
        if (StoreAsShown([this](Transaction &) { return Save(); }))
            LoadClient();
    }
    TTableRecord Key() const
    {
        return {{"Corporation", QString::number(Corporation()), true},
                {"Department", QString::number(Department()), true}};
    }
    void LoadClient()
    {
        FCurrentLines = ReserveLinesFor(Corporation(), Department());
        FWasNew =
            GetFields(JexPanelFieldNames(this, "AccountingSummaryClientReserve", WhereKey(Key()), true), "-1", this);
        for (int place = 0; place < OwnLines; ++place) {
            const QString use = UseOf(place);
            SetEnabled(FLines[place], use.isEmpty());
            FCurrent[place]->setText(use.isEmpty() ? Current(place).Description : use);
        }
    }
    int Corporation() const { return JexStrToInt(pdcbCorporation->GetCDCode()); }
    int Department() const { return JexStrToInt(pdcbDepartment->GetCDCode()); }
    const TReserveLine &Current(int place) const { return FCurrentLines[std::size_t(FirstOwnLine - 1 + place)]; }
    QString UseOf(int place) const // why its line has to stay
    {
        return IsUsed(Corporation(), Department(), Current(place))
                   ? QString("Code %1 is being used in a pending adjustment").arg(Current(place).ReserveID)
                   : QString();
    }
    static bool IsUsed(int corporation, int department, const TReserveLine &line)
    {
        return db1->DoesTableRowExist("GL_PENDING_TARNEL", Sql("reserve_id = ? AND Corporation = ? AND department = ?",
                                                               line.ReserveID, corporation, department)) ||
               db1->DoesTableRowExist(
                   "GL_PENDING_TARNEL_TRANSFER",
                   Sql("LineIDFrom = ? AND CorporationFrom = ? AND DepartmentFrom = ? OR LineIDTo = ? "
                       "AND CorporationTo = ? AND DepartmentTo = ?",
                       line.ReserveID, corporation, department, line.ReserveID, corporation, department)) ||
               db1->DoesTableRowExist("IMPORT_LOCKBOX", Sql("Corporation = ? AND Department = ? AND reserve_line = ?",
                                                            corporation, department, line.Line)) ||
               db1->DoesTableRowExist(
                   "AP_PENDING_DOCUMENT_DETAIL",
                   Sql("reserve_id = ? AND document_id IN (SELECT A.document_id FROM AP_PENDING_DOCUMENT A JOIN PR_TAX_GROUP G ON G.PRTaxGroupKey = A.TAX_GROUP JOIN CFG_BRANCHPROFILE B ON B.branch_id = A.branch_id WHERE G.Corporation = ? AND B.Department = ?)",
                       line.ReserveID, corporation, department));
    }
    TJexCombo *pdcbCorporation = Own<TJexCombo>("pdcbCorporation"), *pdcbDepartment = Own<TJexCombo>("pdcbDepartment");
    TJexCombo *FLines[OwnLines];
    QLabel *FCurrent[OwnLines];
    TReserveLines FCurrentLines;
    QString FCorporation, FDepartment;
};

const ScreenEntered Entered{{.Loader = TLoader::LoadClientReserveLines,
                             .ScreenID = "PEO07",
                             .Open = [](const TOpenRequest &) { SetUpClientReserveLines(); },
                             .Sample = {.Modal = true},
                             .Needs = SeesBooks}};
} // namespace

void SetUpClientReserveLines(const QString &corporation, const QString &department)
{
    OpenModalInQueue<TfrmAccountingSummaryClientReserveLines>([](auto &) {}, corporation, department);
}
