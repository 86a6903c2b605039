#include "desktop/window/QuickLookup.h"

#include "controls/fields/JexComboControl.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/Style.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QHBoxLayout>
#include <QLineEdit>
#include <QVBoxLayout>

namespace
{
// The last state of the box, for the whole run.
bool ShowSearchTipsWindow = true;

constexpr int MaxSearches = 20;
constexpr char QuickLookupID[] = "QUICKLOOKUP";
constexpr char built[] = "built"; // of a menu item: its screen exists

// What the first characters of a search mean.
constexpr const char *Tips[][2] = {
    {"", "names (the default)"},
    {"~", "user-defined fields on the employee or contact master"},
    {"&", "order job descriptions and position titles"},
    {"#", "phone numbers or partial phone numbers"},
    {"0-9", "Social Security numbers"},
    {"$", "skill codes"},
    {"^", "credential codes"},
    {"@", "e-mail addresses"},
    {"/", "a specific record key"},
    {"!", "the hot list"},
    {")&", "assignments with the text in the order's job title or job description"},
    {")N", "assignments with the text in the name of the order's contact"},
    {")#", "assignments with the text in a PO number or invoice field 1, 2 or 3"},
    {")&&", "orders with the text in a PO number or invoice field 1, 2 or 3"},
    {")Smm/dd/yyyy", "assignments with this start date"},
    {")Emm/dd/yyyy", "assignments with this estimated end date"},
    {")Fmm/dd/yyyy", "assignments with this actual end date"},
    {")A", "all active assignments"},
    {")V", "all vendor assignments"},
    {")B", "all soft-booked assignments"},
};

// In a fixed-pitch font, so that they stand in columns.
QString TipsText()
{
    QString text =
        " Search employee, customer, division, contact, and order records.\n The default search is by name.\n";
    for (const auto &[start, searches] : Tips)
        text += QString("\n %1  %2 ").arg(QLatin1String(start), -12).arg(QLatin1String(searches));
    return "<pre>" + text.toHtmlEscaped() + "</pre>";
}
} // namespace

// A row's kind is told by the first of these columns that holds a key.
struct TfrmQuickLookup::Kind {
    const char *Column;
    RecordKind Record;
};

const std::vector<TfrmQuickLookup::Kind> &TfrmQuickLookup::Kinds()
{
    static const std::vector<Kind> kinds = {
        {"Assignment ID", RecordKind::Assignment}, {"Order ID", RecordKind::Order},
        {"Contact ID", RecordKind::Contact},       {"Division ID", RecordKind::Division},
        {"Customer ID", RecordKind::Customer},     {"Customer ID", RecordKind::Document},
        {"Employee ID", RecordKind::Employee}};
    return kinds;
}

TfrmQuickLookup::TfrmQuickLookup(QWidget *parent) : TBaseViewGridForm(parent)
{
    setObjectName("frmQuickLookup");
    SetCaption("Quick Lookup");
    SetScreenID(QuickLookupID);
    viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_ALL");
    mnuMain->Insert(2, "Options", 3);

    auto *bar = new QHBoxLayout;
    bar->setContentsMargins(Scaled(8, this), Scaled(8, this), Scaled(8, this), Scaled(4, this));
    static_cast<QVBoxLayout *>(Content()->layout())->insertLayout(0, bar);
    pdcbSearch->SetLabel("S&earch");
    pdcbSearch->SetEditControlWidth(240);
    pdcbSearch->SetStyleDropDown(true);
    pdcbSearch->SetRequired(true);
    pdcbSearch->A_IncludeWhenSave = false;
    pdcbSearch->BoxOnChange = [this] { btnSearchClick(); };
    bar->addWidget(pdcbSearch);
    btnSearch->setText("&Search");
    btnSearch->SetOnClick([this] { btnSearchClick(); });
    bar->addWidget(btnSearch);
    pdckShowSearchTipsWindow->SetLabel("Show Search &Tips Window");
    pdckShowSearchTipsWindow->SetLabLeft(false);
    pdckShowSearchTipsWindow->A_IncludeWhenSave = false;
    bar->addWidget(pdckShowSearchTipsWindow);
    bar->addStretch();

    resize(Scaled(900, this), Scaled(600, this));
    SetActiveControl(pdcbSearch->Box());
}

void TfrmQuickLookup::FormCreate()
{
    TBaseViewGridForm::FormCreate();
    MakeMenus();
    pdckShowSearchTipsWindow->SetStateWithNoEvent(ShowSearchTipsWindow);
    pdckShowSearchTipsWindow->SetOnClick([this] {
        ShowSearchTipsWindow = pdckShowSearchTipsWindow->GetChecked();
        if (!RoleTabs && isVisible())
            pdcbSearch->SetFocus();
        ShowTips();
    });
    ShowTips();
    viewGridSQL->OnClick = [this] { OfferCommands(); };
    viewGridSQL->OnJustBeforePopupMenu = [this](int, int) { OfferCommands(); };
}

void TfrmQuickLookup::FormShow()
{
    TBaseViewGridForm::FormShow();
    btnSearchClick();
}

void TfrmQuickLookup::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool enter = IsEnter(key);
    if (enter && shift == Qt::NoModifier && pdcbSearch->isAncestorOf(ActiveControl())) {
        key = 0;
        return btnSearchClick();
    }
    if (const QMenu *menu = viewGridSQL->PopupMenu)
        for (QAction *command : menu->actions())
            if (!command->shortcut().isEmpty() &&
                command->shortcut() == QKeySequence(QKeyCombination(shift, Qt::Key(key)))) {
                key = 0;
                return command->trigger();
            }
    TBaseViewGridForm::FormKeyDown(key, shift);
}

void TfrmQuickLookup::ShowTips()
{
    constexpr int twoMinutes = 120'000;
    QComboBox &box = *pdcbSearch->Box();
    box.setToolTip(ShowSearchTipsWindow ? TipsText() : QString());
    box.setToolTipDuration(twoMinutes);
}

// ---- Searching

void TfrmQuickLookup::btnSearchClick()
{
    const QString text = pdcbSearch->GetEditText();
    if (text.isEmpty()) {
        viewGridSQL->Clear();
    } else {
        const WaitCursor hourglass;
        QStringList searches = pdcbSearch->GetItems();
        AddToBeginOfList(text, searches, 0, MaxSearches);
        pdcbSearch->SetItems(searches);
        pdcbSearch->SetEditText(text);
        if (viewGridSQL->JexSQLParameters() != SqlValue(text).Text())
            viewGridSQL->BeginAtTop();
        viewGridSQL->SetJexSQLParameters(SqlValue(text).Text());
        viewGridSQL->RefreshSQL();
    }
    EnableDisable();
    OfferCommands();
    if (isVisible() && !RoleTabs) {
        pdcbSearch->SetFocus();
        pdcbSearch->Box()->lineEdit()->selectAll(); // the next search replaces it
    }
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(text.isEmpty()
                            ? QString()
                            : QString("%1 %2 found").arg(FormatNumber(",0", count), count == 1 ? "entry" : "entries"));
}

void TfrmQuickLookup::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    if (TMenuItem *options = mnuMain->OptionsMenu())
        options->SetEnabled(viewGridSQL->GetRow() > 0);
}

// ---- Commands of a row

QString TfrmQuickLookup::KeyOf(const Kind &kind) const
{
    // A customer's key stands beside the customer itself and beside its billing documents.
    if ((kind.Record == RecordKind::Customer || kind.Record == RecordKind::Document) &&
        (viewGridSQL->CellText("Type") == u"Customer") != (kind.Record == RecordKind::Customer))
        return {};
    return viewGridSQL->CellText(kind.Column);
}

const TfrmQuickLookup::Kind *TfrmQuickLookup::KindOfRow() const
{
    if (viewGridSQL->GetRow() > 0)
        for (const Kind &kind : Kinds())
            if (!KeyOf(kind).isEmpty())
                return &kind;
    return nullptr;
}

void TfrmQuickLookup::MakeMenus()
{
    for (const Kind &kind : Kinds()) {
        auto *menu = new TJexPopupMenu(this);
        const auto run = [this, &kind](int command) { Run(kind, command); };
        AddCommands(kind.Record, *menu, run);
        if (kind.Record == RecordKind::Contact)
            menu->Add("Travel Directions",
                      [this, &kind] { OpenScreen(TLoader::ContactTravelDirections, {.Key = KeyOf(kind)}); })
                ->setVisible(ContactSynch && MayOpen(TLoader::ContactTravelDirections));
        for (QAction *item : menu->actions()) {
            item->setShortcutContext(Qt::WidgetShortcut); // FormKeyDown knows which menu counts
            item->setProperty(built, item->isEnabled());
        }
        FMenus.push_back(menu);
    }
}

void TfrmQuickLookup::OfferCommands()
{
    const Kind *kind = KindOfRow();
    TJexPopupMenu *menu = kind ? FMenus[std::size_t(kind - Kinds().data())] : nullptr;
    const auto allow = [&](const char *caption, bool allowed) {
        if (QAction *item = menu->ItemByCaption(caption))
            item->setEnabled(allowed && item->property(built).toBool());
    };
    if (menu && kind->Record == RecordKind::Division) {
        allow("Profile Summary", User.IsBillingView && AnyBillingDataForDiv(KeyOf(*kind)));
    } else if (menu && kind->Record == RecordKind::Document) {
        allow("Billing Summary", User.IsBillingView && AnyBillingDataForCust(KeyOf(*kind)));
        allow("Document", viewGridSQL->CellText("Type") == u"IVC");
    } else if (menu && kind->Record == RecordKind::Employee) {
        AllowEmployeeCommands(*menu, EmployeeHasPayrollHistory(KeyOf(*kind)),
                              viewGridSQL->CellText("Employee Status") == u"1");
    }
    TMenuItem *options = mnuMain->OptionsMenu();
    viewGridSQL->PopupMenu = menu;
    if (menu && kind != FOffered)
        InitializeSmoothMenuFromPopup(*options, viewGridSQL, *menu);
    FOffered = kind;
    options->SetEnabled(menu);
}

void TfrmQuickLookup::Run(const Kind &kind, int command)
{
    const QString key = KeyOf(kind);
    if (kind.Record == RecordKind::Order)
        DoOrderPopup(key, command, true);
    else if (kind.Record == RecordKind::Document)
        DoDocumentKeyPopup(key, viewGridSQL->CellText("Name").left(15).trimmed(), command);
    else
        RunCommand(kind.Record, key, command);
}

// Select looks for the kind in another order: a row that carries several keys opens its contact, division or customer
// first.
void TfrmQuickLookup::mnuSelectClick()
{
    if (viewGridSQL->GetRow() < 1)
        return;
    for (const char *column : {"Contact ID", "Division ID", "Customer ID", "Employee ID", "Order ID", "Assignment ID"})
        for (const Kind &kind : Kinds())
            if (qstrcmp(kind.Column, column) == 0 && !KeyOf(kind).isEmpty())
                return Run(kind, OpenMaster);
}

static const ScreenEntered entered({TLoader::LoadQuickLookup, QuickLookupID, [](const TOpenRequest &) {
                                        OpenInQueue<TfrmQuickLookup>([](auto &) { return true; }, [](auto &) {});
                                    }});
