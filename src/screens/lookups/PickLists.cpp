#include "screens/lookups/PickLists.h"

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/WindowQueue.h"

#include <QLineEdit>

// ---- Service areas and specialties

static bool PickCodes(TJexxEdit &field, bool specialties, TStringGrid *chosen, const QString &employeeId)
{
    if (g_wq.NewWindow() < 0)
        return false;
    const auto list = MakeDialog<TSvcArea>();
    list->Initialize(field, specialties, chosen, employeeId);
    const bool saved = list->ShowModal() == mrOk;
    if (saved)
        field.SetEditText(list->Codes());
    field.Box()->setCursorPosition(0);
    return saved;
}

void LookUpServiceArea(TJexxEdit &field)
{
    PickCodes(field, false, nullptr, {});
}

bool LookUpSpecialty(TJexxEdit &field, TStringGrid *chosen, const QString &employeeId)
{
    return PickCodes(field, true, chosen, employeeId);
}

QStringList CodesIn(const QString &text)
{
    QStringList codes;
    for (const QString &code : text.split(u'/'))
        if (!codes.contains(code.trimmed(), Qt::CaseInsensitive))
            codes << code.trimmed();
    return codes;
}

std::optional<QString> UnknownCode(TJexxEdit &field, const QStringList &codes, const char *table)
{
    QStringList known;
    for (const QString &code : codes) {
        known << db1->ExecuteCommand(Sql("SELECT Code FROM ? WHERE Code = ?", SqlName(table), code)).trimmed();
        if (known.last().isEmpty())
            return code;
    }
    if (const QString text = known.join(u'/'); text != field.GetEditText())
        field.SetEditText(text);
    return {};
}

TSvcArea::TSvcArea(QWidget *parent) : TBaseOKCancelForm(parent)
{
    SetScreenID("IO03");
    mnuMain->SaveMenu()->SetCaption("Select");
    setMinimumSize(Scaled(420, this), Scaled(300, this));
    resize(Scaled(560, this), Scaled(520, this));
    mnuMain->Insert(2, "Refresh", 0, [this] { viewGridSQL->ReadAgain(); }); // the ticks stay
    mnuMain->Insert(3, "Clear", 0, [this] {
        viewGridSQL->SetCheckbox(false);
        viewGridSQL->setFocus();
    });
}

void TSvcArea::Initialize(const TJexxEdit &field, bool specialties, TStringGrid *chosen, const QString &employeeId)
{
    FCodes = field.GetEditText();
    FLength = field.Box()->maxLength();
    FSpecialties = specialties;
    FChosen = chosen;
    FEmployeeID = employeeId;
    viewGridSQL->SetJexSQLProcedure(specialties ? "GRID_LOOKUP_SPECIALTY" : "GRID_LOOKUP_SERVICEAREA");
    viewGridSQL->SetJexSQLParameters(specialties ? Sql("?", employeeId) : Sql("?", "T"));
}

void TSvcArea::Design()
{
    Page page(Content());
    page.Add(viewGridSQL);
    viewGridSQL->OnDblClick = [this] {
        if (!FSpecialties)
            bSaveClick();
        else if (viewGridSQL->CellText("Select") == u"1")
            AskYears(viewGridSQL->GetRow());
    };
    viewGridSQL->AfterCheckboxEvent = [this](bool ticked, int, int row) {
        if (FSpecialties && ticked)
            AskYears(row);
    };
}

void TSvcArea::FormShow()
{
    TBaseOKCancelForm::FormShow();
    Load();
}

void TSvcArea::Load()
{
    const WaitCursor wait;
    viewGridSQL->RefreshSQL();
    const QStringList codes = FCodes.split(u'/', Qt::SkipEmptyParts);
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row) {
        const QString code = viewGridSQL->CellText("Code", row);
        const bool ticked = std::any_of(codes.begin(), codes.end(), [&](const QString &item) {
            return item.trimmed().compare(code, Qt::CaseInsensitive) == 0;
        });
        viewGridSQL->SetCellText("Select", ticked ? "1" : "0", row);
        if (const QString years = YearsOf(code); FSpecialties && (ticked || FChosen))
            viewGridSQL->SetCellText("Years", years.isEmpty() ? ".00" : years, row);
    }
    viewGridSQL->SetUnedited();
    SetCaption(QString::number(viewGridSQL->GetRowCount()) +
               (FSpecialties ? " Specialty codes" : " Service Area codes"));
    viewGridSQL->setFocus();
}

QString TSvcArea::YearsOf(const QString &code) const
{
    const int row = FChosen ? FChosen->FindRow(2, code) : -1;
    return row > 0 ? FChosen->Cell(3, row) : QString();
}

void TSvcArea::AskYears(int row)
{
    const auto years = AskText("Specialty Experience",
                               "Please enter the years of " + viewGridSQL->CellText("Description", row) + " experience",
                               viewGridSQL->CellText("Years", row));
    if (years)
        viewGridSQL->SetCellText("Years", QString::number(std::max(0.0, JexStrToFloat(*years)), 'f', 2), row);
}

QStringList TSvcArea::Ticked() const
{
    QStringList codes;
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
        if (viewGridSQL->CellText("Select", row) == u"1")
            codes << viewGridSQL->CellText("Code", row);
    return codes;
}

bool TSvcArea::Fits()
{
    const auto length = Ticked().join(u'/').size();
    return length <= FLength ||
           Refuse(QString("You have selected too many codes: they need %1 characters, and there is room for %2.\n\n"
                          "Please clear some of them.")
                      .arg(length)
                      .arg(FLength));
}

void TSvcArea::bSaveClick()
{
    if (!Fits())
        return;
    const QStringList codes = Ticked();
    FCodes = codes.join(u'/');
    if (FChosen) {
        FChosen->SetRowCount(1);
        for (int row = 1; FSpecialties && row <= viewGridSQL->GetRowCount(); ++row)
            if (const QString code = viewGridSQL->CellText("Code", row); codes.contains(code))
                FChosen->AddRow({{}, {}, code, viewGridSQL->CellText("Years", row)});
        FChosen->AddRow();
    }
    CloseWithoutAsking();
}

// ---- Web portals

void SelectWrenlowSite(TJexCombo &sites)
{
    SetEnabled(&sites, sites.Count() > 1);
    if (sites.Count() > 0)
        sites.SetItemIndex(std::max(0, sites.IndexOfCode(db1->ConfigSysReadString(Setting::WrenlowSiteID))));
}

// ---- Salutations

bool LookupSalutation(TJexxEdit &field)
{
    if (g_wq.NewWindow() < 0)
        return false;
    const auto list = MakeDialog<TEmpSalutation>();
    const int result = list->ShowModal();
    if (result == mrOk || result == mrNo)
        field.SetEditText(result == mrOk ? list->Salutation() : QString());
    field.Box()->setCursorPosition(0);
    return result == mrOk;
}

TEmpSalutation::TEmpSalutation(QWidget *parent) : TBaseOKCancelForm(parent)
{
    SetCaption("Lookup Salutation");
    setMinimumSize(Scaled(320, this), Scaled(260, this));
    mnuMain->SaveMenu()->SetCaption("Select");
    mnuMain->Insert(2, "Refresh", 0, [this] { Load(); });
    mnuMain->Insert(3, "Clear", 0, [this] { SetModalResult(mrNo); });
}

void TEmpSalutation::Design()
{
    Page page(Content());
    page.Add(empgrid);
    empgrid->OnDblClick = [this] { bSaveClick(); };
}

void TEmpSalutation::FormShow()
{
    TBaseOKCancelForm::FormShow();
    Load();
}

void TEmpSalutation::Load()
{
    const QStringList texts = db1->GetOneColumn("SELECT Literal FROM io_salutation ORDER BY Literal", 1);
    empgrid->BeginUpdate();
    empgrid->SetColCount(1);
    empgrid->SetRowCount(1);
    empgrid->SetCell(0, 0, "Description");
    for (const QString &text : texts)
        empgrid->AddRow({text});
    empgrid->EndUpdate();
    empgrid->SetRow(1);
    empgrid->setFocus();
}

QString TEmpSalutation::Salutation() const
{
    return empgrid->Row() > 0 ? empgrid->Cell(0, empgrid->Row()).trimmed() : QString();
}

bool TEmpSalutation::Save()
{
    return !Salutation().isEmpty();
}
