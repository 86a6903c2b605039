#include "matching/career/ProcessManager.h"

#include "controls/fields/JexButton.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "customers/customers.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "matching/Matches.h"
#include "orders/orders.h"

#include <QLabel>

TFormProcessManager::TFormProcessManager(const TCareerCandidate &candidate, bool fallOff)
    : FCandidate(candidate), FFallOff(fallOff)
{
    SetScreenID("OC09");
    SetCaption("Career Order Process Manager");
    resize(Scaled(860, this), Scaled(640, this));
    mnuMain->SaveMenu()->SetVisible(false);
    mnuMain->Insert(1, "Calendar", 0, [this] { Then([this] { FCandidate.Plan({}, FFallOff); }); });
    mnuMain->Insert(2, "View Order", 0, [this] { LoadOrderCareerMasterForm(FCandidate.OrderID); });
    const auto side = [this](const char *name, const char *grid, const char *history, const QString &key) {
        const auto part = [&](const char *what) { return QByteArray(what) + name; };
        FSides.push_back({name, grid, history, key, Own<TTabSheet>(part("ts"), FPages, name), Own<QLabel>(part("lbl")),
                          Own<TJexRadioButton>(part("rbItemsOfOrder")), Own<TJexRadioButton>(part("rbAllItems")),
                          Own<TJexRadioButton>(part("rbHistoryOfOrder")), Own<TJexRadioButton>(part("rbAllHistory")),
                          Own<TJexGridSQL>(part("viewGridSQL")), Own<TJexCombo>(part("cmbEvent")),
                          Own<TJexxMemo>(part("MemoHistory"))});
    };
    side("Candidate", "GRID_JexEM_GET_CAREERAGENDA", "JexEM_GET_CAREERHISTORY", FCandidate.EmployeeID);
    side("Contact", "GRID_JexCT_GET_CAREERAGENDA", "JexCT_GET_CAREERHISTORY", FCandidate.ContactID);
}

void TFormProcessManager::Design()
{
    Page screen(Content());
    Page &activity = screen.Row();
    activity.Add(new QLabel, "Most Recent Activity On This Order : ");
    activity.Add(LabelResponseText);
    screen.Add(FPages);
    for (TSide &side : FSides)
        DesignSide(side);
    FSides[1].Page->SetTabVisible(!FCandidate.ContactID.isEmpty());
}

void TFormProcessManager::DesignSide(TSide &side)
{
    Page page(side.Page);
    const bool isCandidate = &side == &FSides.front();
    page.Add(Own<TJexxEdit>(QByteArray("df") + side.Name + "ID"), side.Name + QString(" ID"))
        .Length(8)
        .ReadOnly()
        .Initial(side.Key)
        .Jump(
            [isCandidate, key = side.Key] { isCandidate ? LoadEmployeeMasterForm(key) : LoadContactMasterForm(key); });
    page.Add(side.Who);
    const auto scope = [this](Page &group, TJexRadioButton *order, TJexRadioButton *all, std::function<void()> show) {
        Page &row = group.Row();
        row.Add(order, "This Order Only").CaptionRight().InGroup(1).OnClick(show);
        row.Add(all, "For All Orders").CaptionRight().InGroup(1).OnClick(show);
        order->SetStateWithNoEvent(true);
    };
    Page &items = page.Group(" Open Calendar Items ");
    scope(items, side.ItemsOfOrder, side.AllItems, [this, &side] { ShowItems(side); });
    items.Add(side.Items);
    side.Items->SetJexSQLProcedure(side.Grid);
    side.Items->OnDblClick = [this, &side] {
        const auto cell = [&](const char *column) { return side.Items->CellText(column); };
        if (side.Items->GetRow() > 0)
            Then([&] { FCandidate.Complete(cell("Event Code"), cell("Planner ID")); });
    };
    Page &next = items.Row();
    next.Add(side.Event, "Next Calendar Event").Width(260);
    next.Add(Own<TJexButton>(QByteArray("pbAdd") + side.Name), "&Add Calendar").OnClick([this, &side] {
        Then([&] { FCandidate.Plan(side.Event->GetCDCode(), FFallOff); });
    });
    next.Add(Own<TJexButton>(QByteArray("pbNow") + side.Name), "&Do It Now").OnClick([this, &side] {
        if (!side.Event->GetEditText().isEmpty())
            Then([&] { FCandidate.DoNow(side.Event->GetCDCode()); });
    });
    Page &history = page.Group(" History Comments ");
    scope(history, side.HistoryOfOrder, side.AllHistory, [this, &side] { ShowHistory(side); });
    history.Add(side.Comments).ReadOnly().Lines(8).Wide();
}

void TFormProcessManager::FormShow()
{
    TBaseOKCancelForm::FormShow();
    const auto about = [](const char *procedure, const char *key, const QString &id, const QStringList &names) {
        TStoredProcedure get(procedure);
        get.ParamByName(key).SetAsString(id);
        get.Execute();
        QStringList values;
        for (const QString &name : names)
            values << get.ParamByName(name).GetAsString().trimmed();
        return values;
    };
    const QStringList person = about("JexEM_GET_ADDRESSANDRESUME", "EmployeeID", FCandidate.EmployeeID,
                                     {"Name", "Phone", "Address", "CityStateZIP"});
    FSides[0].Who->setText(QString("%1 / Phone: %2\n%3, %4").arg(person[0], person[1], person[2], person[3]));
    if (!FCandidate.ContactID.isEmpty()) {
        const QStringList contact = about("JexCT_GET_CONTACTTITLEPHONE", "ContactID", FCandidate.ContactID,
                                          {"ContactName", "ContactTitle", "ContactPhone", "ContactFAX"});
        FSides[1].Who->setText(
            QString("%1  /  %2\nPhone: %3  FAX: %4").arg(contact[0], contact[1], contact[2], contact[3]));
    }
    for (const TSide &side : FSides) {
        side.Event->A_JexLookupType = ioCodeDescription;
        side.Event->FillComboCommand(QString("SELECT RTRIM(Code) + ' - ' + RTRIM(Description) FROM IO_HISTORYEVENT "
                                             "WHERE CodeClass = 'CP'%1 ORDER BY Code")
                                         .arg(FFallOff ? "" : " AND Code <> 'FO'"));
        side.Event->SetItemIndex(0);
        if (FFallOff)
            side.Event->SelectCode("FO");
        SetEnabled(Find<QWidget>("pbNow" + QString(side.Name)), HereIAm1->MaySave());
    }
    Refresh();
}

void TFormProcessManager::Refresh()
{
    const QString response =
        db1->ExecuteCommand(Sql("SELECT State FROM QuillonResponse WHERE QuillonKey = ? AND EMPLOYEE_ID = ?",
                                GetQuillonKeyFromOrder(FCandidate.OrderID), FCandidate.EmployeeID));
    LabelResponseText->setText(response.trimmed().isEmpty() ? "No Activity on file" : response.trimmed());
    for (const TSide &side : FSides)
        if (!side.Key.isEmpty()) {
            ShowItems(side);
            ShowHistory(side);
        }
}

void TFormProcessManager::ShowItems(const TSide &side)
{
    const QString order = side.AllItems->GetChecked() ? QString() : FCandidate.OrderID;
    side.Items->SetJexSQLParameters(Sql("?, ?", OrNull(order), side.Key));
    side.Items->RefreshSQL();
}

void TFormProcessManager::ShowHistory(const TSide &side)
{
    const QString order = side.AllHistory->GetChecked() ? QString() : FCandidate.OrderID;
    side.Comments->SetMemoText(
        db1->GetNColumnsToList(Sql("EXECUTE ? ?, ?", SqlName(side.History), OrNull(order), side.Key)).join('\n'));
}

void TFormProcessManager::Then(const std::function<void()> &work)
{
    work();
    Refresh();
}
