#pragma once

#include "controls/fields/JexButton.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/Database.h"
#include "matching/window/PlacementChecks.h"
#include "orders/orders.h"
#include "screens/bases/BaseViewGridForm.h"

#include <QPlainTextEdit>

class QSplitter;

// The candidates of a match, as a rule for one order: here they are found, compared, asked and placed. What speaks
// against somebody stands beside the name. Marks stay when the list is sorted or refined.
class TfrmQuillonOrder : public TBaseViewGridForm
{
public:
    TfrmQuillonOrder();
    void Open(const QString &match, const QString &orderId); // before it is shown
    const QString &QuillonKey() const { return FQuillonKey; }
    const QString &OrderID() const { return FOrderID; }

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void EnableDisable() override;
    void bExitClick() override;
    void mnuSelectClick() override { Offer(); }
    void mnuRefreshClick() override;
    void RecordSaved(const QString &screenId, const QString &id) override;

    void doQuillonSearch(); // reads the candidates anew
    void doAgendaSearch();  // the calendar items of a career order
    void SetCriteria(bool atOnce = false);
    QStringList Marked(bool all) const; // employees: those marked for actions, else the current one

    // ---- Offers
    // Whether the current candidate can be offered the order; what speaks against it is shown, or stands below the
    // list.
    bool GoodEmployeeAndCustomerStatus(bool showMessages);
    bool RefreshFacts();
    void OfferAssignment(bool allShifts = false, TPreviousQuillonOfferResponse *previous = nullptr);
    void MassAssign(); // to all who are marked for it, one after another
    void ShowResponse(const QString &employeeId, const QString &response); // of an offer that was made elsewhere

    // ---- The quick view follows the current row, and leads it
    QString CurrentEmployee() const { return viewGridSQL->GetRow() > 0 ? Cell("Employee ID") : QString(); }
    bool SelectCandidate(const QString &employeeId); // false: not on the list any more
    bool Step(int by);
    QString Notes() const { return FNotes->toPlainText(); }

    TJexGridSQL *viewGridSQLAgenda = Own<TJexGridSQL>("viewGridSQLAgenda");
    TJexPopupMenu *popCandidate = Own<TJexPopupMenu>("popCandidate"), *popOptions = Own<TJexPopupMenu>("popOptions");

private:
    // ---- Menus
    void MakeMenu();
    void MakeCandidateMenu();
    void MakeMarkMenu();
    void MakeOptions();
    void MakeRange(TJexPopupMenu &menu); // the two commands that remove several candidates
    QAction *ForOrder(QAction *item);    // only there when the match has an order
    void MakeActions();
    void BeforeMenu();
    void Allow();

    // ---- The candidates
    QString Cell(const char *column, int row = 0) const { return viewGridSQL->CellText(column, row); }
    TCandidateFacts Facts(int row = 0) const;
    void Loaded();
    void RowChanged();
    void ShowCaption();
    void ShowStatus(int row, bool ofCalls = false);
    void AddCandidate();
    bool HoldsList(); // else the user is told who works with it
    void DeleteRange(int first, int last);
    void MarkBeginning(); // of a range that is removed together
    void RemoveRange();

    // ---- Columns, calls, trail
    void ReadColumns();
    void NameColumns();
    void ChangeColumn(int number);
    void AddToHeadingMenu();
    void ShowCallVendor();
    void ShowAuditTrail();

    // ---- What is done with candidates
    void Offer();
    void OfferCareerOrder(const QString &employeeId);
    bool OrderIsClosed(); // and says so
    void CompleteAgenda();
    void Send(bool asText, bool all);
    void ViewHistory();
    void AddHistory();
    void AddQuickHistory();
    void AddCalendar();
    void QuickView();
    void EditResume();
    void SendResumes(const QString &method);
    void ChangeACAClassification(bool all);
    void ResetEligibility(bool all);
    void SendToZozuDudid(bool all);
    void Export();

    QString FQuillonKey, FQuillonDescription, FOrderID, FCustomerID, FDivisionID, FCustomerName;
    TPlacementRules FRules;
    TPreviousQuillonOfferResponse FPreviousResponse; // carried from one offer to the next
    bool FIsAdvancedScheduleOrder = false;
    bool FAnyMail = false, FAnyText = false; // of the candidates
    NameValues FCalls;                       // the list that went to a calling service last
    QStringList FColumnTitles;

    QWidget *pnlCalls = Own<QWidget>("pnlCalls"), *pnlNotes = Own<QWidget>("pnlNotes");
    QLabel *lblCalls = Own<QLabel>("lblCalls"),
           *lblAgenda = Own<QLabel>("lblAgenda", " Calendar Items For This Career Order");
    TJexButton *pbBroadcast = Own<TJexButton>("pbBroadcast");
    QPlainTextEdit *FNotes = Own<QPlainTextEdit>("memoStatus");
    QSplitter *FSplitter;
    TMenuItem *FMassAssign, *FMail, *FText, *FViewResume, *FSendResume, *FRemove;
    std::vector<QAction *> FOfOrder, FWithoutOrder; // commands that make sense for one of the two
    std::vector<QAction *> FOffers, FRemoveRange;   // in both menus
    std::vector<QAction *> FOfMassAssign;
    QAction *FQuickView, *FACA;
};
