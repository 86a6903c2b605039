#pragma once

#include "backoffice/imports/CSVImport.h"
#include "backoffice/imports/IIFImport.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QFileInfo>

// The import of a timecard file: its lines with what is wrong with them, a double click to mend one, and the way into
// timecard batches.
class TTimecardFileForm : public TBaseOKCancelForm
{
public:
    TTimecardFileForm(HoursFile &file, const char *screenId, const char *caption, const char *section);
    void ReadFile(const QString &name);

    void Design() override;
    void FormCreate() override;

    TJexxEdit *pdeFile = Own<TJexxEdit>("pdeFile"), *pdeBatchName = Own<TJexxEdit>("pdeBatchName");
    QLabel *lblTotal = Own<QLabel>("lblTotal"), *lblLine = Own<QLabel>("lblLine");
    TStringGrid *FileView = Own<TStringGrid>("FileView");

protected:
    bool ChangesMade() override { return FMadeChanges; }
    bool Finish() override { return SaveList(); }

    struct TColumn {
        const char *Caption;
        int Width, Place; // of a line's values
    };
    virtual std::vector<TColumn> Columns() const = 0;
    virtual bool EditLine(ImportLine &line) = 0;
    virtual void MoreFields(class Page &) {}
    static constexpr char AllFiles[] = "All Files (*)"; // are shown at first
    virtual QStringList OpenFilters() const = 0;
    virtual QString SaveFilter() const = 0;
    virtual QString SaveName() const { return {}; } // what the file is to be called
    void ShowLines();
    void ReadAgain();

private:
    void ChooseFile();
    void RefreshClick();
    bool SaveList();
    void ImportClick();
    void EditClick();
    void ShowError();

    HoursFile &FFile;
    const char *FSection; // of the user's settings: the last file
    TMenuItem *FImport;
    bool FMadeChanges = false;
};

// "Timecard - Import File": the interchange format, and customers' own layouts.
class TTimecardBatchImportForm : public TTimecardFileForm
{
public:
    TTimecardBatchImportForm();

protected:
    std::vector<TColumn> Columns() const override;
    bool EditLine(ImportLine &line) override;
    QStringList OpenFilters() const override;
    QString SaveFilter() const override { return "IIF Files (*.IIF)"; }

private:
    IIFImport FImport;
};

// "Timecard - Import CSV File": the standard file, with customers' pay codes translated by a profile.
class TTimecardBatchImportCSVForm : public TTimecardFileForm
{
public:
    TTimecardBatchImportCSVForm();
    void FormShow() override;
    TJexCombo *pdcbProfile = Own<TJexCombo>("pdcbProfile");

protected:
    std::vector<TColumn> Columns() const override;
    bool EditLine(ImportLine &line) override;
    void MoreFields(Page &page) override;
    QStringList OpenFilters() const override { return {AllFiles, "CSV / Comma Delimited (*.csv)"}; }
    QString SaveFilter() const override { return "CSV / Comma Delimited (*.csv)"; }
    QString SaveName() const override { return QFileInfo(pdeFile->GetEditText()).fileName(); }

private:
    void FillProfiles(const QString &chosen);
    void ManageProfiles();
    CSVImport FImport;
};

// The editors of a line. True when something was changed.
bool EditInterchangeLine(ImportLine &line, const IIFImport &import);
bool EditCsvLine(ImportLine &line, const CSVImport &import);

// "Pay Code Mapping": the profiles that translate customers' pay codes.
void ManageMappingProfiles(const QString &profile);
