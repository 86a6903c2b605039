#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexHoverLabel.h"
#include "controls/layout/JexPopupMenu.h"
#include "platform/forms/PageControl.h"
#include "reports/explorer/Catalogue.h"
#include "reports/explorer/Prompts.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QPointer>
#include <QTreeWidget>

class QScrollArea;

// The report explorer: all reports in their folders, the user's favourites, and what the chosen one asks.
class TKorvelReporterMain : public TBaseOKCancelForm
{
public:
    TKorvelReporterMain();

    const TReportCatalogue &Catalogue() const { return FCatalogue; }
    const TReportData *SelectedReport() const; // none while a folder is chosen
    void JumpToReport(const TReportData &report);
    bool IsAFavorite(const TReportData &report) const;
    void AddToFavorites(const TReportData &report); // asks for the folder

    void Design() override;
    void FormCreate() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TPageControl *pcReports = Own<TPageControl>("pcReports");
    TTabSheet *tsFavorites = Own<TTabSheet>("tsFavorites", pcReports, "Favorites"),
              *tsAllReports = Own<TTabSheet>("tsAllReports", pcReports, "All Reports");
    QTreeWidget *MyFavoritesTree = Own<QTreeWidget>("MyFavoritesTree"),
                *ReportTreeView = Own<QTreeWidget>("ReportTreeView");
    TJexCombo *pdcbPrinter = Own<TJexCombo>("pdcbPrinter");
    QLabel *ReportTitleLabel = Own<QLabel>("ReportTitleLabel"), *ReportDescLabel = Own<QLabel>("ReportDescLabel");
    TJexHoverLabel *lblDetails = Own<TJexHoverLabel>("lblDetails");
    QLabel *lblOptions = Own<QLabel>("lblOptions");
    QWidget *InfoPanel = Own<QWidget>("InfoPanel");
    QScrollArea *ControlScroller = Own<QScrollArea>("ControlScroller");
    TJexPopupMenu *popReport = Own<TJexPopupMenu>("popReport"), *popFolder = Own<TJexPopupMenu>("popFolder");

private:
    QTreeWidget *CurrentTree() const
    {
        return pcReports->ActivePage() == tsFavorites ? MyFavoritesTree : ReportTreeView;
    }
    TGroupData *SelectedFavoriteFolder();
    void ShowTrees();
    void ShowSelection();
    void Run(bool preview);
    void FindReport();
    void CheckReports(bool tellSuccess);
    void ShowReportList();
    void RemoveFromFavorites();
    void RenameFolder();
    void DeleteFolder();
    void FavoritesChanged();
    bool HasNewFavorites();

    TReportCatalogue FCatalogue;
    TMenuItem *FPreview, *FPrint;
    QAction *FAdd, *FRemove;
    QPointer<TReportPrompts> FPrompts;
};
