#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/lookups/CodeTree.h"
#include "screens/register/WindowQueue.h"

#include <QRegularExpression>
#include <cmath>

// The dialogs that edit the skills and occupations in a grid of the calling screen.

namespace
{
const char *CodeColumn(bool isDOT)
{
    return isDOT ? "DOT Code" : "Skill ID";
}

const char *DescriptionColumn(bool isDOT)
{
    return isDOT ? "DOT Description" : "Skill Description";
}

QString NextDOTKey()
{
    return db1->ExecuteCommand("EXEC FetchNextSequence EmployeeDOT");
}

QString YearsText(int years)
{
    return years > 0 ? QString::number(years) : QString();
}
} // namespace

bool EditSkill(TJexGridSQL &grid, bool ofOrder)
{
    return OpenModalInQueue<TfrmCodeRow>([&](auto &form) { form.Initialize(grid, false, ofOrder); }) == mrOk;
}

bool EditDOT(TJexGridSQL &grid)
{
    return OpenModalInQueue<TfrmCodeRow>([&](auto &form) { form.Initialize(grid, true, false); }) == mrOk;
}

bool AddManyCodes(TJexGridSQL &grid, TDialogLookupType type, bool ofOrder)
{
    return OpenModalInQueue<TfrmManyCodeSelection>([&](auto &form) { form.Initialize(grid, type, ofOrder); }) == mrOk;
}

// ---- One row

TfrmCodeRow::TfrmCodeRow(QWidget *parent) : TBaseOKCancelForm(parent)
{
    CheckForChanges();
    setMinimumSize(Scaled(600, this), Scaled(300, this));
}

void TfrmCodeRow::Initialize(TJexGridSQL &grid, bool isDOT, bool ofOrder)
{
    FGrid = &grid;
    FIsDOT = isDOT;
    FInsert = grid.CellText(CodeColumn(isDOT)).isEmpty();
    SetScreenID(isDOT ? (FInsert ? "EM17" : "EM16") : !ofOrder ? "EM06" : FInsert ? "OM06" : "OM04");
    pdeCode->SetLabel(isDOT ? "DOT Code" : "Skill Code");
    SetVisible(pdeIndustry, isDOT);
    SetVisible(lblIndustry, isDOT);
    SetVisible(pdcbAJE, !isDOT);
}

void TfrmCodeRow::Design()
{
    Page all(Content());
    Page &page = all.Group(" Experience ");
    page.Add(pdeCode, "Skill Code")
        .Length(9)
        .Required()
        .Lookup([this] {
            if (LookupCodeTree(FIsDOT ? ltDOTCode : ltSkillCode, *pdeCode, lblCode))
                (FIsDOT ? static_cast<TJexPanel *>(pdeIndustry) : pdeYears)->SetFocus();
        })
        .OnExit([this] { ShowDescription(); });
    page.Beside(lblCode);
    page.Add(pdeIndustry, "Industry Code")
        .Length(4)
        .Lookup([this] {
            if (LoadIndustryLookUp(*pdeIndustry, lblIndustry))
                pdeYears->SetFocus();
        })
        .OnExit([this] { IndustryExit(); });
    page.Beside(lblIndustry);
    page.Add(pdeYears, "Years Experience").Kind(ntInteger).Length(3);
    page.Add(pdcbAJE, "Job Related").Hint("AJE = Actual Job Experience");
    page.Add(pdcbConfidence, "Confidence").Codes("io_Skillconfidence");
    page.Add(pdmComment, "Comments").Length(254).Lines(3);
}

void TfrmCodeRow::FormShow()
{
    TBaseOKCancelForm::FormShow();
    Load();
}

void TfrmCodeRow::Load()
{
    SetCaption(QString(FInsert ? "Insert %1" : "Update %1").arg(FIsDOT ? "DOT Code" : FInsert ? "New Skill" : "Skill"));
    pdeCode->setLEditText(FGrid->CellText(CodeColumn(FIsDOT)));
    pdeCode->SetIsReadOnly(!FInsert);
    pdeYears->SetLValue(JexStrToInt(FGrid->CellText("Years")));
    pdcbConfidence->LoadCode(GetFirstToken(FGrid->CellText("Confidence"), " "));
    pdmComment->SetLMemoText(FGrid->CellText("Comment"));
    if (FIsDOT) {
        pdeIndustry->setLEditText(FGrid->CellText("Industry Code"));
        lblIndustry->setText(FGrid->CellText("Industry Description"));
    } else {
        pdcbAJE->SetLChecked(FGrid->CellText("AJE").compare("Yes", Qt::CaseInsensitive) == 0);
    }
    ShowDescription();
    ClearChanges(this);
    (FInsert  ? static_cast<TJexPanel *>(pdeCode)
     : FIsDOT ? pdeIndustry
              : static_cast<TJexPanel *>(pdeYears))
        ->SetFocus();
}

bool TfrmCodeRow::ShowDescription()
{
    const QString code = pdeCode->GetEditText();
    lblCode->setText(code.isEmpty() ? QString() : GetCodeDescription(code, FIsDOT ? "IO_DOTCode" : "IO_Skill"));
    return code.isEmpty() || !lblCode->text().isEmpty();
}

// An occupation that the grid has already is edited, not entered again.
void TfrmCodeRow::IndustryExit()
{
    lblIndustry->setText(GetCodeInfo(pdeIndustry->GetEditText(), "Industry"));
    const QString code = pdeCode->GetEditText(), industry = pdeIndustry->GetEditText();
    if (code.isEmpty() || !AnotherRowHasIt())
        return;
    FGrid->DeleteRow(FGrid->GetRow()); // the blank one
    FGrid->SelectRow({CodeColumn(FIsDOT), "Industry Code"}, {code, industry});
    Initialize(*FGrid, FIsDOT, false);
    Load();
}

bool TfrmCodeRow::AnotherRowHasIt() const
{
    if (!FInsert)
        return false;
    QStringList columns{CodeColumn(FIsDOT)}, values{pdeCode->GetEditText()};
    if (FIsDOT) {
        columns << "Industry Code";
        values << pdeIndustry->GetEditText();
    }
    return FGrid->SelectRow(columns, values, false);
}

bool TfrmCodeRow::MayBeSaved()
{
    if (!ShowDescription())
        return Refuse(QString("This %1 code is not valid. Please enter a valid %1 code.").arg(FIsDOT ? "DOT" : "skill"),
                      pdeCode);
    if (FIsDOT && pdeIndustry->CheckChange() && !pdeIndustry->GetEditText().isEmpty() &&
        GetCodeInfo(pdeIndustry->GetEditText(), "Industry").isEmpty())
        return Refuse("This industry code is not valid. Please enter a valid industry code.", pdeIndustry);
    return !AnotherRowHasIt() ||
           Refuse(
               QString("This %1 already exists. Please edit the existing %1.").arg(FIsDOT ? "DOT Code" : "skill code"),
               pdeCode);
}

bool TfrmCodeRow::Save()
{
    FGrid->SetCellText(CodeColumn(FIsDOT), pdeCode->GetEditText());
    FGrid->SetCellText(DescriptionColumn(FIsDOT), lblCode->text());
    FGrid->SetCellText("Years", YearsText(int(pdeYears->GetValue().ToDouble())));
    FGrid->SetCellText("Confidence", pdcbConfidence->GetEditText());
    FGrid->SetCellText("Comment", pdmComment->GetMemoText());
    if (FIsDOT) {
        FGrid->SetCellText("Industry Code", pdeIndustry->GetEditText());
        FGrid->SetCellText("Industry Description", lblIndustry->text());
        if (FGrid->CellText("Employee DOT ID").isEmpty())
            FGrid->SetCellText("Employee DOT ID", NextDOTKey());
    } else {
        FGrid->SetCellText("AJE", pdcbAJE->GetChecked() ? "Yes" : QString());
    }
    return true;
}

// A row that was added for a new code goes again when there is none.
void TfrmCodeRow::FormClose(TCloseAction &action)
{
    TBaseOKCancelForm::FormClose(action);
    if (action != TCloseAction::None && FGrid->GetRow() > 0 && FGrid->RowAsString(FGrid->GetRow()).trimmed().isEmpty())
        FGrid->DeleteRow(FGrid->GetRow());
}

// ---- Many rows at once

TfrmManyCodeSelection::TfrmManyCodeSelection(QWidget *parent) : TBaseOKCancelForm(parent)
{
    SetTitle("Insert Many DOT or Skill Codes");
    setMinimumSize(Scaled(420, this), Scaled(300, this));
    mnuMain->Insert(2, "Lookup", 0, [this] {
        const auto tree = MakeDialog<TDialogLookupOccupationalTitle>();
        if (tree->Initialize(FType, {}) && tree->ShowModal() == mrOk)
            memoCodes->SetMemoText((memoCodes->GetMemoText() + '\n' + tree->Code() + '\\').trimmed());
    });
}

void TfrmManyCodeSelection::Initialize(TJexGridSQL &grid, TDialogLookupType type, bool ofOrder)
{
    FGrid = &grid;
    FType = type;
    SetScreenID(type == ltDOTCode ? "EM21" : ofOrder ? "OM05" : "EM07");
}

void TfrmManyCodeSelection::Design()
{
    Page page(Content());
    page.Add(memoCodes, "Codes")
        .Lines(12)
        .Wide()
        .NotSaved()
        .Hint("You can add years of experience after an equals sign, such as 0501=3 or 0502=18M");
}

bool TfrmManyCodeSelection::Save()
{
    const bool isDOT = FType == ltDOTCode;
    int invalid = 0;
    for (const TTypedCode &typed : ParseTypedCodes(memoCodes->GetMemoText())) {
        const QString description = GetCodeDescription(typed.Code, isDOT ? "IO_DOTCode" : "IO_Skill");
        if (description.isEmpty()) {
            ++invalid;
            continue;
        }
        if (!FGrid->SelectRow({CodeColumn(isDOT)}, {typed.Code}))
            FGrid->AddBlankRow();
        FGrid->SetCellText(CodeColumn(isDOT), typed.Code);
        FGrid->SetCellText(DescriptionColumn(isDOT), description);
        if (typed.Years)
            FGrid->SetCellText("Years", QString::number(*typed.Years));
        if (isDOT && FGrid->CellText("Employee DOT ID").isEmpty())
            FGrid->SetCellText("Employee DOT ID", NextDOTKey());
    }
    if (invalid > 0) {
        const QString name = isDOT ? "DOT" : "skill";
        ShowMessageBox(
            {.Text = QString("%1 invalid %2 codes were encountered.\nThe invalid %2 codes have been ignored.")
                         .arg(invalid)
                         .arg(name)});
    }
    return true;
}

QList<TTypedCode> ParseTypedCodes(const QString &text)
{
    static const QRegularExpression ends("[\\s;,./\\\\*:<>\\-+\\[\\]]+");
    QList<TTypedCode> codes;
    for (const QString &token : text.toUpper().split(ends, Qt::SkipEmptyParts)) {
        TTypedCode typed{token.section(u'=', 0, 0), {}};
        if (const QString years = token.section(u'=', 1); !years.isEmpty()) {
            const int number = JexStrToInt(DigitsOnly(years));
            typed.Years = years.endsWith(u'M') ? int(std::nearbyint(number / 12.0)) : number; // halves to even
        }
        if (!typed.Code.isEmpty())
            codes << typed;
    }
    return codes;
}
