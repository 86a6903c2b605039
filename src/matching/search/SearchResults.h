#pragma once

#include "controls/fields/JexButton.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "matching/Documents.h"
#include "matching/search/Searches.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/RichEdit.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/shared/HistoryAttachment.h"

#include <QPlainTextEdit>

// What a full-text search has found, and beside it the document with its words highlighted. When only resumes and
// biographies were searched all hits are employees; a search in the history finds customers, contacts and orders as
// well.
class TfrmFennickResults : public TBaseOKCancelForm
{
public:
    TfrmFennickResults();
    void OfSearch(const QString &searchKey) { FSearchKey = searchKey; }
    const QString &SearchKey() const { return FSearchKey; }
    void GetQualifiedCandidates(); // reads the hits anew
    void ReadLibraryKey();
    QStringList Marked(bool all) const; // employees: those marked, else the current one

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TPageControl *pcResults = Own<TPageControl>("pcResults");
    TTabSheet *tsSummary = Own<TTabSheet>("tsSummary", pcResults, "Resume / BIO"),
              *tsDetails = Own<TTabSheet>("tsDetails", pcResults, "Details");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    TRichEdit *pdeResumeBIORTF = Own<TRichEdit>("pdeResumeBIORTF");
    QPlainTextEdit *memoHistory = Own<QPlainTextEdit>("memoHistory");
    TJexButton *pbViewAttachment = Own<TJexButton>("pbViewAttachment");
    TJexPopupMenu *popCandidate = Own<TJexPopupMenu>("popCandidate");

private:
    void MakeMenu();
    void MakeCandidateMenu();
    void AddSearchCommands(TJexPopupMenu &menu); // all menus have them
    void AddOrderCommands(TJexPopupMenu &menu);
    TJexPopupMenu &MenuOfHit();
    void BeforeMenu();
    void PutGridBesideDocument();
    void ShowGridOn(TTabSheet *page);
    void ShowCount();

    // ---- The current hit
    QString Cell(const char *column, int row = 0) const { return viewGridSQL->CellText(column, row); }
    TCandidateDocument Document() const;
    bool IsEmployee() const { return Cell("Owner Key") == u"EM"; }
    bool IsCareerOrder() const { return Cell("Order ID").startsWith('C'); }
    void RowChanged();
    void LoadInformation();
    void HighlightKeywords();
    void OpenMaster();
    void EditDocument();
    void ViewAttachment();

    // ---- Marks and rows
    void MarkForMessages(const char *address, bool mark);
    void Send(bool asText, bool all);
    void EnableDisable();
    void RemoveRows(int first, int last, bool unmarkedOnly = false);
    void Step(int by);

    void SaveInLibrary(bool saveAs);

    QString FSearchKey;
    TFennickSearch FSearch;
    bool FIsMixed = false;
    QStringList FKeyWords;
    QColor FHighlight = Qt::yellow;
    QString FShown; // the document on the screen
    QWidget *pnlGrid = Own<QWidget>("pnlGrid");
    QLabel *lblCount = Own<QLabel>("lblCount");
    class QSplitter *FSplitter;
    class QStackedWidget *FDocuments;
    TMenuItem *FMail, *FText;
    std::vector<TMenuItem *> FOfRows, // for nothing in an empty list
        FOfEmployee;                  // for nothing on other hits
    std::map<QString, TJexPopupMenu *> FOwnerMenus;
    std::optional<THistoryFile> FFile;
};
