#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/GLConfiguration.h"
#include "foundation/values/TextLib.h"
#include "ledger/batches/Batches.h"
#include "ledger/summary/AdjustmentBatch.h"
#include "ledger/summary/Summary.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/FormSettings.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

#include "controls/grids/JexGridSQL.h"

#include <numeric>

namespace
{
TFormSettings LastPlace; // for as long as the program runs

// Adjustments and transfers that are in no ledger batch, or those of one.
class TfrmAccountingSummaryAdjustmentList : public TBaseOKCancelForm
{
public:
    explicit TfrmAccountingSummaryAdjustmentList(int batch) : FBatchID(batch) { SetScreenID("PEO02"); }

    void Design() override
    {
        SetCaption("Adjustment Summary Report Adjustments");
        resize(Scaled(1200, this), Scaled(620, this));
        mnuMain->Delete(mnuMain->SaveMenu());
        int place = 1;
        const auto add = [&](const char *caption, void (TfrmAccountingSummaryAdjustmentList::*run)()) {
            return mnuMain->Insert(place++, caption, 0, [this, run] { (this->*run)(); });
        };
        FAdd[0] = add("Add Adjustment", &TfrmAccountingSummaryAdjustmentList::AddAdjustment);
        FAdd[1] = add("Add Internal<br>Transfer", &TfrmAccountingSummaryAdjustmentList::AddInternal);
        FAdd[2] = add("Add External<br>Transfer", &TfrmAccountingSummaryAdjustmentList::AddExternal);
        FEdit = add("Edit", &TfrmAccountingSummaryAdjustmentList::Edit);
        FDelete = add("Delete...", &TfrmAccountingSummaryAdjustmentList::Delete);
        FCreate = add("Create Batch", &TfrmAccountingSummaryAdjustmentList::CreateBatch);
        add("Refresh", &TfrmAccountingSummaryAdjustmentList::Refresh);
        add("View Summary<br>Report", &TfrmAccountingSummaryAdjustmentList::ViewSummary);
        mnuMain->Insert(place, "Print Grid", 0, [this] { viewGridSQL->PrintGridClick(); });

        Page page(Content());
        page.Add(pdcbCorporation, "Corporation").Codes("GL_CORPORATION").NoClear().Width(260).OnClick([this] {
            ListDepartments();
            Refresh();
        });
        page.Beside(pdcbDepartment, "Department").Codes("GL_DEPARTMENT").NoClear().Width(260).OnClick([this] {
            Refresh();
        });
        page.Add(viewGridSQL);
        viewGridSQL->SetJexSQLProcedure("GRID_LIST_GL_PENDING_TARNEL");
        viewGridSQL->OnDblClick = [this] { mnuMain->Click(FEdit); };
        SetActiveControl(viewGridSQL);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        GetFormSettings(*this, LastPlace);
        FIsSetUp =
            CountOf("AccountingSummaryAdjustmentReasons") >= 3 && CountOf("CodeAccountingSummaryClientReserve") >= 5;
        pdcbCorporation->AddItem("(ALL) - All Clients", 0);
        pdcbCorporation->SetItemIndex(0);
        ListDepartments();
        SetEnabled(pdcbCorporation, !OfBatch());
        SetEnabled(pdcbDepartment, !OfBatch());
        Refresh();
    }
    void FormClose(TCloseAction &action) override
    {
        SaveFormSettings(*this, LastPlace);
        TBaseOKCancelForm::FormClose(action);
    }

private:
    bool OfBatch() const { return FBatchID > 0; }
    static int CountOf(const char *table)
    {
        return db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM ?", SqlName(table))).toInt();
    }
    int Item() const { return viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText("Item ID").toInt() : 0; }
    bool IsTransfer(bool external) const
    {
        return viewGridSQL->CellText("Reason ID").toInt() == TransferReason(external);
    }
    const char *Table() const
    {
        return IsTransfer(false) || IsTransfer(true) ? "GL_PENDING_TARNEL_TRANSFER" : "GL_PENDING_TARNEL";
    }
    static QString Chosen(const TJexCombo *field) // nothing for "(ALL)"
    {
        const QString code = field->GetCDCode();
        return code == u"(ALL)" ? QString() : code;
    }
    void ListDepartments()
    {
        const QString corporation = Chosen(pdcbCorporation);
        corporation.isEmpty() ? pdcbDepartment->FillCombo() : pdcbDepartment->DepartmentsForCorporation(corporation);
        pdcbDepartment->AddItem("(ALL) - All Departments", 0);
        pdcbDepartment->SetItemIndex(0);
    }
    void Refresh()
    {
        viewGridSQL->SetJexSQLParameters(
            Sql("?, ?, ?", pdcbCorporation->GetCDCode(), pdcbDepartment->GetCDCode(), OfBatch() ? FBatchID : -1));
        viewGridSQL->SaveCurrentRow({"Item ID", "Reason ID"});
        viewGridSQL->RefreshSQL();
        const int count = viewGridSQL->GetRowCount();
        StatusBar1->SetText(QString("%1 %2").arg(count).arg(count == 1 ? "Item" : "Items"));
        const bool isApproved = OfBatch() && GLBatchStatus(FBatchID) == TGLConfiguration::GetBatchStatusForPosting(),
                   maySave = HereIAm1->MaySave() && !isApproved;
        for (TMenuItem *add : FAdd)
            add->SetEnabled(maySave && FIsSetUp);
        FEdit->SetEnabled(count > 0 && !isApproved); // who may not change it can look at it
        FEdit->SetHint(isApproved ? "This batch has been approved" : "");
        FDelete->SetEnabled(count > 0 && HereIAm1->MayDelete() && !isApproved);
        FCreate->SetEnabled(count > 0 && maySave && !OfBatch());
    }

    void Added(const char *table, int item)
    {
        if (!item)
            return;
        if (OfBatch()) {
            const WaitCursor wait;
            Transaction transaction(*db1);
            db1->ExecuteCommand(Sql("UPDATE ? SET batch_id = ? WHERE item_id = ?", SqlName(table), FBatchID, item));
            MakeAdjustmentJournals(FBatchID);
            transaction.Commit();
        }
        Refresh();
        // Adjustments and transfers are numbered by themselves.
        viewGridSQL->SelectRow(
            {"Item ID", "Reason ID"},
            {QString::number(item),
             db1->ExecuteCommand(Sql("SELECT reason_id FROM ? WHERE item_id = ?", SqlName(table), item))});
    }
    void AddAdjustment()
    {
        Added("GL_PENDING_TARNEL", EditAdjustment(0, Chosen(pdcbCorporation), Chosen(pdcbDepartment)));
    }
    void AddInternal() { Added("GL_PENDING_TARNEL_TRANSFER", EditReserveTransfer(0, false)); }
    void AddExternal() { Added("GL_PENDING_TARNEL_TRANSFER", EditReserveTransfer(0, true)); }
    // Another user may have put it into a batch since the list was read.
    bool IsStillHere()
    {
        return db1->DoesTableRowExist(
                   Table(), Sql("item_id = ? AND ISNULL(batch_id, -1) = ?", Item(), OfBatch() ? FBatchID : -1)) ||
               Refuse(
                   "This adjustment has been inserted into a general ledger batch\nsince this grid was refreshed, so it cannot be edited");
    }
    void Edit()
    {
        if (!Item() || !IsStillHere())
            return;
        const bool adjustment = QLatin1String(Table()) == QLatin1String("GL_PENDING_TARNEL");
        adjustment ? EditAdjustment(Item()) : EditReserveTransfer(Item(), IsTransfer(true));
        Refresh();
    }
    void Delete()
    {
        if (!Item() || !IsStillHere() ||
            !Confirmed("Delete  " + viewGridSQL->CellText("Reason") + "  for " + viewGridSQL->CellText("Amount") + " ?",
                       mbNo))
            return;
        Act(*viewGridSQL, [this] {
            db1->ExecuteDeleteCommand(Sql("DELETE FROM ? WHERE item_id = ?", SqlName(Table()), Item()));
            if (OfBatch())
                MakeAdjustmentJournals(FBatchID);
        });
        Refresh();
    }

    // All that is listed, in a new batch. One workstation at a time.
    void CreateBatch()
    {
        const RecordLock lock(*db1, "GL_PENDING_TARNEL", "Creating an adjustment batch");
        std::vector<int> all(std::size_t(viewGridSQL->GetRowCount()));
        std::iota(all.begin(), all.end(), 1);
        if (!StillAsShown(*viewGridSQL, all))
            return Refresh();
        const int batch = NewGLBatch(Chosen(pdcbCorporation));
        if (!batch)
            return;
        OfferListedCorporation(batch);
        const WaitCursor wait;
        Transaction transaction(*db1);
        for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row) {
            viewGridSQL->SetRowWithNoEvent(row);
            db1->ExecuteCommand(Sql("UPDATE ? SET batch_id = ? WHERE item_id = ? AND batch_id IS NULL",
                                    SqlName(Table()), batch, Item()));
        }
        MakeAdjustmentJournals(batch);
        transaction.Commit();
        Refresh();
    }
    void OfferListedCorporation(int batch) // when the batch got another one
    {
        const int listed = JexStrToInt(Chosen(pdcbCorporation));
        const TNamedRow other = db1->Row(
            Sql("SELECT C.Description FROM GL_PENDING_BATCH B JOIN GL_CORPORATION C ON C.Corporation = B.Corporation "
                "WHERE B.batch_id = ? AND B.Corporation <> ?",
                batch, listed));
        if (!listed || other.Text("Description").isEmpty())
            return;
        const QString name =
            db1->ExecuteCommand(Sql("SELECT Description FROM GL_CORPORATION WHERE Corporation = ?", listed));
        if (Confirmed("The corporation selected on the new general ledger batch screen is [" +
                      other.Text("Description") + "]\nbut the corporation selected on this adjustment screen is [" +
                      name + "].\n\nWould you like to use corporation [" + name +
                      "] on the new general ledger batch screen instead?"))
            db1->ExecuteCommand(Sql("UPDATE GL_PENDING_BATCH SET Corporation = ? WHERE batch_id = ?", listed, batch));
    }
    void ViewSummary() { ShowAccountingSummary(Chosen(pdcbDepartment)); }

    TJexCombo *pdcbCorporation = Own<TJexCombo>("pdcbCorporation"), *pdcbDepartment = Own<TJexCombo>("pdcbDepartment");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    TMenuItem *FAdd[3], *FEdit, *FDelete, *FCreate;
    int FBatchID;
    bool FIsSetUp = false; // with reasons and reserve lines
};

const ScreenEntered Entered{{.Loader = TLoader::LoadAccountingSummaryAdjustments,
                             .ScreenID = "PEO02",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     OpenModalInQueue<TfrmAccountingSummaryAdjustmentList>([](auto &) {},
                                                                                           request.Key.toInt());
                                 },
                             .Sample = {.Modal = true}}};
} // namespace
