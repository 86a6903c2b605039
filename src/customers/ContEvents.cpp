#include "customers/ContEvents.h"

#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

template <class T> static void OpenForContact(const TOpenRequest &request)
{
    if (!request.Key.isEmpty())
        OpenModalInQueue<T>([&](auto &screen) { screen.CreateID(request.Key); });
}
static const ScreenEntered EventsEntered{{.Loader = TLoader::LoadContactEventDetailForm,
                                          .ScreenID = "CT04",
                                          .Open = OpenForContact<TfrmContEventDetail>,
                                          .Sample = {.Key = "00000001", .Modal = true},
                                          .Of = KeyOf("CT")}};
static const ScreenEntered DatesEntered{{.Loader = TLoader::GetRecentContactInfo,
                                         .ScreenID = "CT05",
                                         .Open = OpenForContact<TfrmContactRecentDates>,
                                         .Sample = {.Key = "00000001", .Modal = true},
                                         .Of = KeyOf("CT")}};

// ---- Events

enum { EventID = Qt::UserRole, Frequency };

TfrmContEventDetail::TfrmContEventDetail()
{
    SetScreenID("CT04");
    CheckForChanges();
    resize(Scaled(760, this), Scaled(480, this));
    FOptions = mnuMain->Insert(2, "Options", 3);
    TMenuSection &section = FOptions->AddSection();
    section.Add("Select Event", 1, [this] { Move(lbAvailable, false); });
    section.Add("Select All Events", 2, [this] { Move(lbAvailable, true); });
    section.Add("Unselect Event", 3, [this] { Move(lbSelected, false); });
    section.Add("Unselect All Events", 4, [this] { Move(lbSelected, true); });
    mnuMain->Insert(3, "Refresh", 0, [this] {
        if (!ChangesMade() || RefreshPrompt())
            Load();
    });
    mnuMain->OnOpen = [this](TMenuItem &) { EnableCommands(); };
}

void TfrmContEventDetail::Design()
{
    SetCaption("Contact Events");
    Page page(Content());
    Page &lists = page.Row();
    const auto addList = [&](const char *title, QListWidget *list, const char *move, const char *moveAll) {
        auto *panel = new QWidget;
        lists.Add(panel);
        Page column(panel);
        column.Add(new QLabel, title);
        column.Add(list);
        column.Add(new TJexButton, move).OnClick([this, list] { Move(list, false); });
        column.Add(new TJexButton, moveAll).OnClick([this, list] { Move(list, true); });
        list->setSortingEnabled(true);
        On(list, &QListWidget::itemDoubleClicked, [this, list](QListWidgetItem *) { Move(list, false); });
        On(list, &QListWidget::currentItemChanged, [this, list] { ShowEvent(list); });
    };
    addList("Selected Events", lbSelected, "&Remove Selected Event", "Remove All Events");
    addList("Available Events", lbAvailable, "&Add Selected Event", "Add All Events");
    page.Add(lblEvent);
    page.Add(lblFrequency);
}

void TfrmContEventDetail::FormShow()
{
    TBaseOKCancelForm::FormShow();
    SetCaption(FCaptionHeader + " - " + ContactNameFromID(FContactID));
    Load();
    SetIDVariablesAndLockRow(FContactID, FContactID);
    mnuMain->SaveMenu()->SetEnabled(Locked());
    SetActiveControl(lbAvailable->count() > 0 ? lbAvailable : lbSelected);
}

void TfrmContEventDetail::Load()
{
    lbSelected->clear();
    lbAvailable->clear();
    for (const TNamedRow &event : db1->Rows(Sql("EXECUTE EP_LIST_CONTACT_EVENT ?", FContactID))) {
        auto *item = new QListWidgetItem(event.Text("Description"), event.Flag("TakesPart") ? lbSelected : lbAvailable);
        item->setData(EventID, event.Text("Event_ID"));
        item->setData(Frequency, event.Text("Frequency"));
    }
    FStored = Selected();
    QListWidget *first = lbAvailable->count() > 0 ? lbAvailable : lbSelected;
    first->setCurrentRow(0);
}

std::set<QString> TfrmContEventDetail::Selected() const
{
    std::set<QString> events;
    for (int row = 0; row < lbSelected->count(); ++row)
        events.insert(lbSelected->item(row)->data(EventID).toString());
    return events;
}

void TfrmContEventDetail::Move(QListWidget *from, bool all)
{
    QListWidget *to = from == lbSelected ? lbAvailable : lbSelected;
    while (from->count() > 0 && (all || from->currentItem())) {
        QListWidgetItem *item = from->takeItem(all ? 0 : from->currentRow());
        to->addItem(item);
        to->setCurrentItem(item);
        if (!all)
            break;
    }
    EnableCommands();
}

void TfrmContEventDetail::ShowEvent(const QListWidget *list)
{
    const QListWidgetItem *item = list->currentItem();
    lblEvent->setText(item ? "Event:  " + item->data(EventID).toString() + ' ' + item->text() : QString());
    lblFrequency->setText(item ? "Frequency:  " + item->data(Frequency).toString() : QString());
}

void TfrmContEventDetail::EnableCommands()
{
    FOptions->SubMenuItemByTag(1)->SetEnabled(lbAvailable->currentItem());
    FOptions->SubMenuItemByTag(2)->SetEnabled(lbAvailable->count() > 0);
    FOptions->SubMenuItemByTag(3)->SetEnabled(lbSelected->currentItem());
    FOptions->SubMenuItemByTag(4)->SetEnabled(lbSelected->count() > 0);
}

bool TfrmContEventDetail::Save()
{
    const std::set<QString> selected = Selected();
    for (const QString &event : FStored)
        if (!selected.contains(event))
            db1->ExecuteCommand(
                Sql("DELETE FROM ContactEventDetail WHERE Contact_ID = ? AND Event_ID = ?", FContactID, event));
    for (const QString &event : selected)
        if (!FStored.contains(event))
            db1->ExecuteCommand(
                Sql("INSERT INTO ContactEventDetail (Contact_ID, Event_ID, Unit_Count) VALUES (?, ?, 1)", FContactID,
                    event));
    return true;
}

// ---- Sales calls

TfrmContactRecentDates::TfrmContactRecentDates()
{
    SetScreenID("CT05");
    resize(Scaled(640, this), Scaled(320, this));
    mnuMain->SaveMenu()->SetVisible(false);
}

void TfrmContactRecentDates::Design()
{
    SetCaption("Recent Contact Dates");
    Page page(Content());
    page.Add(lblHeader);
    page.Add(gridDates);
    gridDates->SetColCount(4);
    int column = 0;
    for (const int width : {90, 100, 140, 250})
        gridDates->SetColWidth(column++, Scaled(width, this));
}

void TfrmContactRecentDates::FormShow()
{
    TBaseOKCancelForm::FormShow();
    lblHeader->setText("Most recent sales call reports for " + ContactNameFromID(FContactID));
    gridDates->SetRowCount(1);
    gridDates->SetRowTexts(0, {"Date", "User", "Classification", "Subject"});
    for (const QStringList &call : db1->GetRows(Sql("EXECUTE JexCT_RECENTCONTACTDATES ?", FContactID)))
        gridDates->AddRow(call);
}
