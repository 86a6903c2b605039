#include "screens/lookups/BillingCode.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/WindowQueue.h"

#include <QBoxLayout>

void BillingCodeLookUp(TJexxEdit &code, const QString &branchId, bool careerOnly)
{
    const QString branch = branchId.trimmed().isEmpty() ? User.branch_id.trimmed() : branchId.trimmed();
    QList<QStringList> rows;
    {
        const WaitCursor wait;
        rows = db1->GetRows(Sql("EXECUTE GRID_LOOKUP_BILLCODE 'Billing_Code', ?, ?", branch, careerOnly));
    }
    if (rows.isEmpty()) {
        const QString kind = careerOnly ? "career order " : "";
        ShowMessageBox(
            {.Text =
                 QString(
                     "No %1 bill codes are available for this branch ('%2').\n\nPlease contact your system administrator to have appropriate\n%3bill codes entered so that you can work with %4 orders.")
                     .arg(careerOnly ? "career order" : "temp order", branch, kind, careerOnly ? "career" : "temp"),
             .Type = TMsgType::Error});
        return;
    }
    const auto list = MakeDialog<TdlgLookupList>();
    list->Initialize(rows, code.GetEditText());
    if (list->ShowModal() == mrOk)
        code.SetEditText(list->Code());
}

void ShowBillingCode(const QString &code, const QString &branchId)
{
    OpenModalInQueue<TfrmBillingCode>([&](auto &form) { form.Initialize(code, branchId); });
}

std::optional<TWorkerCompCode> LookUpWorkerComp(const QString &branchId)
{
    if (g_wq.NewWindow() < 0)
        return std::nullopt;
    const auto list = MakeDialog<TfrmLookUpWorkerComp>();
    list->Initialize(branchId);
    return list->ShowModal() == mrOk ? std::optional(list->Chosen()) : std::nullopt;
}

// ---- Billing codes: the list narrows while one types

TdlgLookupList::TdlgLookupList(QWidget *parent) : TBaseOKCancelForm(parent)
{
    SetCaption("Billing Code Lookup");
    setMinimumSize(Scaled(480, this), Scaled(300, this));
    resize(Scaled(900, this), Scaled(560, this));
    mnuMain->SaveMenu()->SetCaption("Select");
}

void TdlgLookupList::Initialize(const QList<QStringList> &rows, const QString &code)
{
    FRows = rows;
    FInitialCode = code.trimmed();
}

void TdlgLookupList::Design()
{
    Page page(Content());
    page.Add(dfFind, "&Containing Text").Length(50).NotSaved().OnChange([this] { ShowRows(dfFind->GetEditText()); });
    page.Add(ListView1);
    ListView1->OnDblClick = [this] { bSaveClick(); };
    ListView1->SetColCount(4);
    ListView1->SetColWidth(0, Scaled(90, this));
    ListView1->SetColWidth(1, Scaled(320, this));
    for (const int rate : {2, 3}) {
        ListView1->SetColWidth(rate, Scaled(90, this));
        ListView1->SetColAlignment(rate, Qt::AlignRight);
    }
}

void TdlgLookupList::FormShow()
{
    TBaseOKCancelForm::FormShow();
    ShowRows({});
    if (const int row = ListView1->FindRow(0, FInitialCode); row > 0) {
        ListView1->SetRow(row);
        ListView1->CenterRow(row);
    }
    dfFind->SetFocus();
}

void TdlgLookupList::ShowRows(const QString &containing)
{
    ListView1->BeginUpdate();
    ListView1->SetRowCount(1);
    ListView1->SetRowTexts(0, {"Code", "Description", "Pay", "Bill"});
    for (const QStringList &row : FRows) {
        const QStringList texts{row.value(0), row.value(1), row.value(3).section(u' ', 1),
                                row.value(4).section(u' ', 1)};
        if (texts.join(u' ').contains(containing, Qt::CaseInsensitive))
            ListView1->AddRow(texts);
    }
    ListView1->EndUpdate();
    if (ListView1->RowCount() > 1)
        ListView1->SetRow(1);
}

QString TdlgLookupList::Code() const
{
    return ListView1->Row() > 0 ? ListView1->Cell(0, ListView1->Row()) : QString();
}

bool TdlgLookupList::Save()
{
    return !Code().isEmpty();
}

void TdlgLookupList::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool typing = dfFind->isAncestorOf(ActiveControl());
    if (IsEnter(key)) {
        key = 0;
        bSaveClick();
    } else if (key == Qt::Key_F2) {
        key = 0;
        dfFind->SetFocus();
    } else if (typing && key == Qt::Key_Down) {
        key = 0;
        ListView1->setFocus();
    } else {
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }
}

// ---- Details of a billing code

TfrmBillingCode::TfrmBillingCode(QWidget *parent) : TBaseOKCancelForm(parent)
{
    SetScreenID("BC02");
    SetCaption("Billing Code Details");
    resize(Scaled(640, this), Scaled(480, this));
    mnuMain->Delete(mnuMain->SaveMenu());
}

void TfrmBillingCode::Design()
{
    Page page(Content());
    page.Group(" Description ").Add(memoDescription);
    page.Group(" Details ").Add(memoDetails);
    for (QPlainTextEdit *memo : {memoDescription, memoDetails})
        memo->setReadOnly(true);
}

void TfrmBillingCode::Initialize(const QString &code, const QString &branchId)
{
    memoDescription->setPlainText(GetBillingCodeDescription(code));
    memoDetails->setPlainText(GetBillingCodeAll(code, branchId));
}

// ---- Workers' compensation codes

TfrmLookUpWorkerComp::TfrmLookUpWorkerComp(QWidget *parent) : TBaseViewGridForm(parent)
{
    SetScreenID("WC01");
    SetCaption("Lookup Worker Comp Code");
    resize(Scaled(720, this), Scaled(520, this));
    mnuMain->Insert(mnuMain->IndexOf(FSelectMenuItem) + 1, "Clear and<br>Close", 0, [this] {
        FChosen = {};
        TBaseViewGridForm::mnuSelectClick();
    });
    pdcbState->SetLabel("State");
    pdcbState->SetEditControlWidth(229);
    pdcbState->A_IncludeWhenSave = false;
    HTMLabel1->setWordWrap(true);
    HTMLabel1->setMargin(Scaled(6, this));
    auto *layout = static_cast<QVBoxLayout *>(Content()->layout());
    layout->setSpacing(Scaled(6, this));
    layout->insertWidget(0, pdcbState);
    layout->insertWidget(1, HTMLabel1);
    viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_WCCODE");
}

void TfrmLookUpWorkerComp::Initialize(const QString &branchId)
{
    FBranchID = branchId.trimmed();
    const QString taxGroup = FBranchID.isEmpty() ? QString() : PRTaxGroupKeyFromBranchID(FBranchID);
    SetVisible(HTMLabel1, !taxGroup.isEmpty());
    HTMLabel1->setText(
        QString(
            "Note:  This is a code lookup for branch <b>%1</b>, so only codes which have a rate set up in tax group <b>%2</b> are shown.")
            .arg(FBranchID.toHtmlEscaped(), taxGroup.toHtmlEscaped()));
}

void TfrmLookUpWorkerComp::FormShow()
{
    TBaseViewGridForm::FormShow();
    pdcbState->SetItems(QStringList("(All)") +
                        db1->GetOneColumn("SELECT DISTINCT W.CalculationState + ' - ' + S.Description FROM WCCODE W "
                                          "JOIN CodePRStateUC S ON S.Code = W.CalculationState WHERE W.IsVisible = 1 "
                                          "ORDER BY 1",
                                          1));
    pdcbState->SetItemIndex(0);
    pdcbState->SetOnClick([this] { mnuRefreshClick(); });
    mnuRefreshClick();
    pdcbState->SetFocus();
}

void TfrmLookUpWorkerComp::mnuRefreshClick()
{
    const WaitCursor wait;
    viewGridSQL->SetJexSQLParameters(Sql("?, ?", pdcbState->GetCDCode(), FBranchID));
    TBaseViewGridForm::mnuRefreshClick();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QString("%1 worker comp %2 for state %3")
                            .arg(FormatNumber(",0", count), count == 1 ? "code" : "codes", pdcbState->GetEditText()));
}

void TfrmLookUpWorkerComp::mnuSelectClick()
{
    FChosen = {viewGridSQL->CellText("Code"), viewGridSQL->CellText("Description")};
    TBaseViewGridForm::mnuSelectClick();
}
