#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexHoverLabel.h"
#include "reports/explorer/Catalogue.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/dialogs/SortedListView.h"

class TKorvelReporterMain;

constexpr int ReportRole = Qt::UserRole, FolderRole = Qt::UserRole + 1; // of the trees' items: what they stand for

QIcon FolderIcon(bool open);
QIcon ReportIcon(bool favorite);
void AddFolders(QTreeWidgetItem *parent, std::vector<TGroupData> &folders,
                const std::function<void(QTreeWidgetItem &, TGroupData &)> &filled);

// "Add Report To Favorites": the folder that a report goes to.
class TAddToFavsDlg : public TBaseOKCancelForm
{
public:
    TAddToFavsDlg(const TReportData &report, TReportCatalogue &catalogue);
    void Design() override;
    TGroupData *Folder() const;

protected:
    bool MayBeSaved() override { return Folder(); }

private:
    void ShowFolders(const QString &selected);
    void NewFolder();
    const TReportData &FReport;
    TReportCatalogue &FCatalogue;
    QTreeWidget *tvFolders = Own<QTreeWidget>("tvFolders");
};

// "Find Report": by number, title and description.
class TFindReportDlg : public TBaseOKCancelForm
{
public:
    explicit TFindReportDlg(TKorvelReporterMain &explorer);
    void Design() override;

protected:
    bool MayBeSaved() override { return Selected(); }
    void Saved() override;

private:
    const TReportData *Selected() const;
    void Search();
    void ShowSelected();
    TKorvelReporterMain &FExplorer;
    TJexxEdit *edtFind = Own<TJexxEdit>("edtFind");
    TJexButton *btnFind = Own<TJexButton>("btnFind");
    QTreeWidget *lvReports = Own<QTreeWidget>("lvReports");
    QLabel *lblDescription = Own<QLabel>("lblDescription");
    TJexHoverLabel *lblDetails = Own<TJexHoverLabel>("lblDetails");
    TMenuItem *FAdd;
};

// The reports by their numbers: the system's, the agency's and the users'.
class TReportListForm : public TBaseOKCancelForm
{
public:
    TReportListForm();
    void Design() override;

private:
    void Fill();
    TJexCheckbox *cbSystem = Own<TJexCheckbox>("cbSystem"), *cbCustom = Own<TJexCheckbox>("cbCustom"),
                 *cbUser = Own<TJexCheckbox>("cbUser");
    TJexSortedListView *lvReports = Own<TJexSortedListView>("lvReports");
};

// A note that goes away with the next key or click: what a report is about, what it reads, and how it is sorted.
void ShowReportDetails(const TReportData &report, const QWidget &below);
