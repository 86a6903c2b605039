#include "backoffice/imports/FileImportForm.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexxMemo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/register/WindowQueue.h"

// ---- A new profile

class TfrmTimecardBatchImportAddMappingProfile : public TBaseOKCancelForm
{
public:
    TfrmTimecardBatchImportAddMappingProfile()
    {
        SetScreenID("UT01");
        SetTitle("Add Mapping Profile");
    }
    void Design() override
    {
        Page page(Content());
        page.Add(pdeName, "Profile Name").Length(50).Required();
        page.Add(pdmeDescription, "Description").Length(254).Lines(4).Width(320);
    }
    QString Name() const { return pdeName->GetEditText(); }

    TJexxEdit *pdeName = Own<TJexxEdit>("pdeName");
    TJexxMemo *pdmeDescription = Own<TJexxMemo>("pdmeDescription");

protected:
    bool Save() override
    {
        db1->ExecuteCommand(Sql("INSERT INTO IMPORT_TC_PAYCODE_FORMAT (Format_Name, Format_Description) SELECT ?, ?",
                                Name(), pdmeDescription->GetMemoText()));
        return true;
    }
};

// ---- A customer's code and ours

class TfrmTimecardBatchImportAddEditMapping : public TBaseOKCancelForm
{
public:
    // Without a code of ours it is a new pair.
    TfrmTimecardBatchImportAddEditMapping(const QString &profile, const QString &theirs, const QString &ours)
        : FProfile(profile), FTheirs(theirs), FOurs(ours)
    {
        SetScreenID("UT01");
        SetTitle(IsNew() ? "Add Pay Code Mapping" : "Edit Pay Code Mapping");
    }
    void Design() override
    {
        Page page(Content());
        page.Add(pdeTheirs, "PayCode to Map").Length(50).Required();
        page.Add(pdcbOurs, "Korvel Pay Code").Codes("CodePayBill").Required();
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdeTheirs->setLEditText(FTheirs);
        pdeTheirs->SetIsReadOnly(!IsNew());
        pdcbOurs->LoadCode(FOurs);
        IsNew() ? pdeTheirs->SetFocus() : pdcbOurs->SetFocus();
    }

    TJexxEdit *pdeTheirs = Own<TJexxEdit>("pdeTheirs");
    TJexCombo *pdcbOurs = Own<TJexCombo>("pdcbOurs");

protected:
    bool MayBeSaved() override
    {
        return !IsNew() ||
               !db1->DoesTableRowExist("IMPORT_TC_PAYCODE_MAPPING", Sql("Format_ID = ? AND PayCode_ToMap = ?",
                                                                        FProfile.toInt(), pdeTheirs->GetEditText())) ||
               Refuse("This profile already has a mapping for \"" + pdeTheirs->GetEditText() + "\".", pdeTheirs);
    }
    bool Save() override
    {
        if (IsNew())
            db1->ExecuteCommand(
                Sql("INSERT INTO IMPORT_TC_PAYCODE_MAPPING (Format_ID, PayCode_ToMap, Korvel_PayCode) SELECT ?, ?, ?",
                    FProfile.toInt(), pdeTheirs->GetEditText(), pdcbOurs->GetCDCode()));
        else
            db1->ExecuteCommand(
                Sql("UPDATE IMPORT_TC_PAYCODE_MAPPING SET Korvel_PayCode = ? WHERE Format_ID = ? AND PayCode_ToMap = ?",
                    pdcbOurs->GetCDCode(), FProfile.toInt(), FTheirs));
        return true;
    }

private:
    bool IsNew() const { return FOurs.isEmpty(); }
    const QString FProfile, FTheirs, FOurs;
};

// ---- All of them

class TfrmPayCodeMapping : public TBaseOKCancelForm
{
public:
    explicit TfrmPayCodeMapping(const QString &profile) : FMappingProfile(profile)
    {
        SetScreenID("UT01");
        SetTitle("Pay Code Mapping");
        mnuMain->Delete(mnuMain->SaveMenu());
        resize(Scaled(900, this), Scaled(520, this));
    }
    void Design() override;
    void FormShow() override;

    TJexGridSQL *gridProfiles = Own<TJexGridSQL>("gridProfiles"), *gridMappings = Own<TJexGridSQL>("gridMappings");
    TJexButton *btnAddProfile = Own<TJexButton>("btnAddProfile"),
               *btnDeleteProfile = Own<TJexButton>("btnDeleteProfile"),
               *btnAddMapping = Own<TJexButton>("btnAddMapping"),
               *btnDeleteMapping = Own<TJexButton>("btnDeleteMapping"),
               *btnEditMapping = Own<TJexButton>("btnEditMapping");

private:
    void RefreshProfiles(const QString &column, const QString &value);
    void RefreshMappings();
    void AddProfile();
    void EditMapping(bool isNew);
    void Delete(const QString &theirs);
    void Enable();
    void Count(const TJexGridSQL &list, const char *what);
    QString FMappingProfile;
};

void TfrmPayCodeMapping::Design()
{
    Page page(Content());
    Page &profiles = page.Column().Group(" Profiles "), &mappings = page.Column().Group(" Data Mapping ");
    profiles.Add(gridProfiles);
    Page &first = profiles.Row();
    first.Add(btnAddProfile, "Add").OnClick([this] { AddProfile(); });
    first.Add(btnDeleteProfile, "Delete").OnClick([this] { Delete("(ALL)"); });
    mappings.Add(gridMappings);
    Page &second = mappings.Row();
    second.Add(btnAddMapping, "Add").OnClick([this] { EditMapping(true); });
    second.Add(btnDeleteMapping, "Delete").OnClick([this] { Delete(gridMappings->CellText("Imported Code")); });
    second.Add(btnEditMapping, "Edit").OnClick([this] { EditMapping(false); });
    gridProfiles->SetJexSQLProcedure("GRID_TIMECARD_IMPORT_FORMATS");
    gridProfiles->OnClick = [this] { RefreshMappings(); };
    gridMappings->SetJexSQLProcedure("GRID_TIMECARD_IMPORT_PAYCODE_MAPPINGS");
    gridMappings->OnDblClick = [this] { EditMapping(false); };
}

void TfrmPayCodeMapping::FormShow()
{
    TBaseOKCancelForm::FormShow();
    RefreshProfiles("ID", FMappingProfile);
    gridProfiles->setFocus();
}

void TfrmPayCodeMapping::Count(const TJexGridSQL &list, const char *what)
{
    StatusBar1->SetText(
        QString("%1 %2%3 currently available").arg(list.GetRowCount()).arg(what, list.GetRowCount() == 1 ? "" : "s"));
}

void TfrmPayCodeMapping::RefreshProfiles(const QString &column, const QString &value)
{
    gridProfiles->RefreshSQL();
    Count(*gridProfiles, "format");
    gridProfiles->SelectRow({column}, {value});
    RefreshMappings();
}

void TfrmPayCodeMapping::RefreshMappings()
{
    FMappingProfile = gridProfiles->GetRow() > 0 ? gridProfiles->CellText("ID") : QString("-1");
    gridMappings->SetJexSQLParameters(Sql("?", FMappingProfile.toInt()));
    gridMappings->RefreshSQL();
    Count(*gridMappings, "data mapping");
    Enable();
}

void TfrmPayCodeMapping::Enable()
{
    const bool hasProfile = gridProfiles->GetRow() > 0, hasMapping = hasProfile && gridMappings->GetRowCount() > 0;
    for (TJexButton *button : {btnDeleteProfile, btnAddMapping})
        button->setEnabled(hasProfile);
    for (TJexButton *button : {btnDeleteMapping, btnEditMapping})
        button->setEnabled(hasMapping);
}

void TfrmPayCodeMapping::AddProfile()
{
    if (g_wq.NewWindow() < 0)
        return;
    const auto dialog = MakeDialog<TfrmTimecardBatchImportAddMappingProfile>();
    if (dialog->ShowModal() == mrOk)
        RefreshProfiles("Format", dialog->Name());
}

void TfrmPayCodeMapping::EditMapping(bool isNew)
{
    if ((!isNew && gridMappings->GetRow() <= 0) || g_wq.NewWindow() < 0)
        return;
    const QString theirs = isNew ? QString() : gridMappings->CellText("Imported Code"),
                  ours = isNew ? QString() : gridMappings->CellText("Pay Code");
    if (MakeDialog<TfrmTimecardBatchImportAddEditMapping>(FMappingProfile, theirs, ours)->ShowModal() == mrOk)
        RefreshMappings();
}

void TfrmPayCodeMapping::Delete(const QString &theirs)
{
    if (!MayDelete("TC01") || !MessageDelete())
        return;
    db1->ExecuteCommand(Sql("EXECUTE DELETE_MAPPING_PROFILE ?, ?", FMappingProfile.toInt(), theirs));
    ShowMessageBox({.Text = "Delete successful", .Type = TMsgType::Information});
    RefreshProfiles("ID", FMappingProfile);
}

void ManageMappingProfiles(const QString &profile)
{
    if (MayChange("TC01", "You don't have permission to change the pay code mapping.") && g_wq.NewWindow() >= 0)
        MakeDialog<TfrmPayCodeMapping>(profile)->ShowModal();
}
