/*
 * Sends a search text to one grid query and opens what the current row stands for. The text goes
 * through btnSearchClick, which refills the grid; after that, and on a click or before a popup,
 * OfferCommands asks KindOfRow what the row is and attaches the menu of that kind to the grid and
 * to Options. A chosen command passes through Run to the dispatcher named in Kinds, with the row's
 * key and the command's tag. FormCreate makes the menus once, in the order of Kinds, and they are
 * found again by position, so the two must stay in step.
 */
#include "desktop/QuickLookup.h"

#include "controls/JexComboControl.h"
#include "controls/WindowLib.h"
#include "foundation/Database.h"
#include "foundation/Globals.h"
#include "foundation/LoginSettings.h"
#include "foundation/Lookups.h"
#include "foundation/Security.h"
#include "foundation/SqlText.h"
#include "foundation/TextLib.h"
#include "foundation/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/Style.h"
#include "screens/ScreenRegister.h"
#include "screens/WindowQueue.h"

#include <QHBoxLayout>
#include <QLineEdit>
#include <QVBoxLayout>

namespace
{
// The last state of the box, for the whole run.
bool ShowSearchTipsWindow = true;

constexpr int MaxSearches = 20;

// One line of a row's menu. Run hands the tag to the dispatcher as the command, so a tag may not
// be renumbered here alone, whereas the order of the lines is only their order on the screen.
struct Item {
    const char *Caption; // "-": a line
    // MakeMenus draws a separator for any negative tag and does not look at the caption for it.
    int Tag = -1;
    const char *Key = ""; // runs it
};

// OfferCommands finds items by pieces of these captions, such as "ACA" or "DOT Match", so a
// reworded caption has to be followed there.
const std::vector<Item> EmployeeItems = {{"Master", 0},
                                         {"Appli&cation", 1},
                                         {"&Assignments", 2},
                                         {"Assignment Re&quirements Met", 3},
                                         {"A&vailability", 4},
                                         {"Ca&reer Orders", 5},
                                         {"Crede&ntials", 6},
                                         {"&DOT Codes", 7},
                                         {"&Education", 8},
                                         {"&Interview Worksheet", 9},
                                         {"Intervie&w Summary", 10},
                                         {"Past Emp&loyers", 11},
                                         {"&Payroll Master", 12},
                                         {"Benefits Inquiry", 13},
                                         {"Pa&yroll Inquiry", 14},
                                         {"Tamsin - Employee Satis&faction", 15},
                                         {"Tamsin - Assignment &Merit", 16},
                                         {"Test &Scores", 17},
                                         {"S&kills", 18},
                                         {"ACA Details", 19},
                                         {"Tar&get Skill Match", 20},
                                         {"&Target DOT Match", 21},
                                         {"&Quillon", 22},
                                         {"Quick Assign", 23},
                                         {"-"},
                                         {"Add History", 24, "F7"},
                                         {"Add Quick History", 25, "Shift+F7"},
                                         {"View History", 26, "F6"},
                                         {"Add Calendar", 27, "F8"},
                                         {"-"},
                                         {"Add to &Hot List", 28},
                                         {"Remove from Hot List", 29}};
const std::vector<Item> OrderItems = {{"Master", 0},
                                      {"&Assignments", 1},
                                      {"Assignment Re&quirements", 2},
                                      {"&Benefits", 3},
                                      {"Billing Master", 4},
                                      {"Division Ca&reer Master", 5},
                                      {"Career Order Su&pplement", 6},
                                      {"Past &Orders", 7},
                                      {"Tamsin - Assignment &Merit", 8},
                                      {"Tamsin - Employee Satis&faction", 9},
                                      {"S&kills Required", 10},
                                      {"&Worksite Master", 11},
                                      {"Worksite &Supplement", 12},
                                      {"Print Order S&tatistic Report", 13},
                                      {"&Quillon", 14},
                                      {"Quick Assign", 15}};
// The tags run 0, 2 to 6, 12, 7 and on to 11: a line's place in the menu says nothing about its
// command.
const std::vector<Item> AssignmentItems = {{"Master", 0},
                                           {"Tamsin - Print &Assignment Merit", 2},
                                           {"Tamsin - Enter Assignment &Merit", 3},
                                           {"Tamsin - Print Employee &Satisfaction", 4},
                                           {"Tamsin - Enter Employee Satis&faction", 5},
                                           {"Print &Payroll Processing Information", 6},
                                           {"&Travel Directions", 12},
                                           {"Con&vert To Career Order", 7},
                                           {"-"},
                                           {"View History", 8, "F6"},
                                           {"Add History", 9, "F7"},
                                           {"Add Quick History", 10, "Shift+F7"},
                                           {"Add Calendar Item", 11, "F8"}};
const std::vector<Item> ContactItems = {
    {"Master", 0},          {"Call Reports", 1},      {"Event Details", 2},
    {"Recent Contacts", 3}, {"Travel Directions", 4}, {"Create Order from Job Library", 5}};
const std::vector<Item> DivisionItems = {{"Master", 0},
                                         {"Assignments", 1},
                                         {"Assignment Requirements", 2},
                                         {"Billing Profiles", 3},
                                         {"Billing Profile Summary", 4},
                                         {"Career Master", 5},
                                         {"Career Orders", 6},
                                         {"Contacts Master", 7},
                                         {"Contacts Sales Call Reports", 8},
                                         {"Tamsin - Employee Satisfaction", 9},
                                         {"Tamsin - Assignment Merit", 10},
                                         {"Special Projects/Peak Seasons", 11},
                                         {"Target DOTs", 12},
                                         {"Target Skills", 13},
                                         {"Temp Orders", 14},
                                         {"Worksite Master", 15},
                                         {"Worksite Supplements", 16},
                                         {"Create Order from Job Library", 17}};
// Select on a customer's row sends command 0 to the same dispatcher, which is the first line here.
const std::vector<Item> DocumentItems = {
    {"Billing Summary", 0}, {"Divisions", 1}, {"Customer History", 2}, {"Document Details", 3}};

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
    // The width of -12 pads on the right to twelve characters: "~" gets eleven blanks, and
    // ")Smm/dd/yyyy", with exactly twelve, gets none.
    for (const auto &[start, searches] : Tips)
        text += QStringLiteral("\n %1  %2").arg(QLatin1String(start), -12).arg(QLatin1String(searches));
    // The text is escaped before it is wrapped, because the tips contain ampersands, which rich
    // text could read as the start of an entity.
    return "<pre>" + text.toHtmlEscaped() + "</pre>";
}
} // namespace

// A row's kind is told by the first of these columns that holds a key.
struct TfrmQuickLookup::Kind {
    // Column is the grid column with the key, Dispatcher the name looked up in the screen
    // register; OfferCommands compares Title to pick the rules of a kind.
    const char *Column, *Title, *Dispatcher;
    // Only a reference, so the list must outlive the Kind; the lists above live as long as the
    // program.
    const std::vector<Item> &Items;
};

// The order decides: a row with both an Assignment ID and an Order ID is an assignment, because
// that column is asked first. A new kind therefore belongs before those whose keys its rows also
// carry.
const std::vector<TfrmQuickLookup::Kind> &TfrmQuickLookup::Kinds()
{
    // One static vector for all calls, so that pointers and references to its elements, as kept in
    // FOffered and in the menu commands, stay valid.
    static const std::vector<Kind> kinds = {{"Assignment ID", "Assignment", "DoAssignmentPopup", AssignmentItems},
                                            {"Order ID", "Order", "DoOrderPopup", OrderItems},
                                            {"Contact ID", "Contact", "DoContactPopup", ContactItems},
                                            {"Division ID", "Division", "DoDivisionPopup", DivisionItems},
                                            {"Customer ID", "Customer", "DoDocumentKeyPopup", DocumentItems},
                                            {"Employee ID", "Employee", "DoEmployeePopup", EmployeeItems}};
    return kinds;
}

TfrmQuickLookup::TfrmQuickLookup(QWidget *parent) : TBaseViewGridForm(parent)
{
    setObjectName("frmQuickLookup");
    SetCaption("Quick Lookup");
    viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_ALL");
    mnuMain->Insert(2, "Options", 3);

    auto *bar = new QHBoxLayout;
    bar->setContentsMargins(Scaled(8, this), Scaled(8, this), Scaled(8, this), Scaled(4, this));
    // Place 0 puts the search bar above what the base form has laid out already; the cast relies
    // on that layout being a QVBoxLayout.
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
    // The remembered state is set without an event and before the handler is attached, so that
    // restoring it does not count as a click.
    pdckShowSearchTipsWindow->SetStateWithNoEvent(ShowSearchTipsWindow);
    pdckShowSearchTipsWindow->SetOnClick([this] {
        ShowSearchTipsWindow = pdckShowSearchTipsWindow->GetChecked();
        // The focus returns to the search box, except while the form is hidden or the main window
        // is building its tabs, which it marks with RoleTabs.
        if (!RoleTabs && isVisible())
            pdcbSearch->SetFocus();
        ShowTips();
    });
    ShowTips();
    // A click may have moved to a row of another kind. The second handler does the same just
    // before the popup opens, so that the menu fits the row current at that moment.
    viewGridSQL->OnClick = [this] { OfferCommands(); };
    viewGridSQL->OnJustBeforePopupMenu = [this](int, int) { OfferCommands(); };
}

void TfrmQuickLookup::FormShow()
{
    TBaseViewGridForm::FormShow();
    // Searches at once for whatever the box holds; with an empty box this just clears the grid and
    // turns the commands off.
    btnSearchClick();
}

void TfrmQuickLookup::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool enter = key == Qt::Key_Return || key == Qt::Key_Enter;
    // Plain Enter searches only while the focus is inside the search box; elsewhere, as in the
    // grid, it goes on to the base form.
    if (enter && shift == Qt::NoModifier && pdcbSearch->isAncestorOf(ActiveControl())) {
        key = 0;
        return btnSearchClick();
    }
    // The shortcuts of the row's menu are matched by hand, since several menus share the same keys
    // and only the one now on the grid may answer. Shift+F7 on an employee's row builds the
    // sequence of Add Quick History and triggers it; on a contact's row nothing matches and the
    // base form gets the key.
    if (const QMenu *menu = viewGridSQL->PopupMenu)
        for (QAction *command : menu->actions())
            if (!command->shortcut().isEmpty() &&
                command->shortcut() == QKeySequence(QKeyCombination(shift, Qt::Key(key)))) {
                // The key is set to 0 before the command runs, which marks it as used up.
                key = 0;
                return command->trigger();
            }
    TBaseViewGridForm::FormKeyDown(key, shift);
}

void TfrmQuickLookup::ShowTips()
{
    constexpr int twoMinutes = 120'000;
    QComboBox &box = *pdcbSearch->Box();
    // The tips are the tooltip of the box; an empty text shows no tooltip, which is how the check
    // box turns them off.
    box.setToolTip(ShowSearchTipsWindow ? TipsText() : QString());
    box.setToolTipDuration(twoMinutes);
}

// ---- Searching

void TfrmQuickLookup::btnSearchClick()
{
    const QString text = pdcbSearch->GetEditText();
    // An empty text is not sent to the query; it clears the grid instead.
    if (text.isEmpty()) {
        viewGridSQL->Clear();
    } else {
        // The push needs its pop on both ways out. A failing query throws past the normal one, so
        // the catch pops as well and passes the error on.
        PushCursorDisable(this);
        try {
            // The text is passed on whole, with a leading "~" or ")E" still in it; nothing here
            // takes the prefixes apart.
            viewGridSQL->SetJexSQLParameters(SqlValue(text).Text());
            QStringList searches = pdcbSearch->GetItems();
            AddToBeginOfList(text, searches, 0, MaxSearches);
            pdcbSearch->SetItems(searches);
            // Set again after the list has been replaced, so that the box still shows the text
            // that was searched for.
            pdcbSearch->SetEditText(text);
            viewGridSQL->RefreshSQL();
        } catch (...) {
            PopCursorEnable(this);
            throw;
        }
        PopCursorEnable(this);
    }
    // Both run after an empty search too, because the row that the menus were offered for may be
    // gone.
    EnableDisable();
    OfferCommands();
    if (isVisible() && !RoleTabs)
        pdcbSearch->SetFocus();
}

void TfrmQuickLookup::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    // Any current row is enough here. OfferCommands, which runs next in a search, applies the
    // stricter test that the row also has a kind.
    if (TMenuItem *options = mnuMain->OptionsMenu())
        options->SetEnabled(viewGridSQL->GetRow() > 0);
}

// ---- Commands of a row

QString TfrmQuickLookup::KeyOf(const Kind &kind) const
{
    // Trimmed, so that a key column with nothing but blanks counts as empty and the next kind is
    // tried.
    return viewGridSQL->CellText(kind.Column).trimmed();
}

const TfrmQuickLookup::Kind *TfrmQuickLookup::KindOfRow() const
{
    // A row without an assignment, order or contact key that holds both Division ID and Customer
    // ID is a division. No current row, or a row without any of the keys, gives null.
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
        for (const Item &item : kind.Items) {
            if (item.Tag < 0) {
                menu->addSeparator();
                continue;
            }
            // The kind is captured by reference, which is sound because it lives in the static
            // vector of Kinds; the tag is copied.
            QAction *action = menu->Add(item.Caption, [this, &kind, tag = item.Tag] { Run(kind, tag); });
            action->setData(item.Tag);
            // An item without a key gets an empty sequence, which FormKeyDown skips.
            action->setShortcut(QKeySequence(QString::fromLatin1(item.Key)));
            action->setShortcutContext(Qt::WidgetShortcut); // FormKeyDown knows which menu counts
        }
        FMenus.push_back(menu);
    }
}

void TfrmQuickLookup::OfferCommands()
{
    const Kind *kind = KindOfRow();
    // The distance from the start of Kinds is the place of the menu: for a contact's row it is 2,
    // the third menu that MakeMenus made.
    TJexPopupMenu *menu = kind ? FMenus[std::size_t(kind - Kinds().data())] : nullptr;
    viewGridSQL->PopupMenu = menu;
    TMenuItem *options = mnuMain->OptionsMenu();
    if (menu) {
        const auto allow = [&](const char *caption, bool allowed) {
            if (QAction *item = menu->ItemByCaption(caption))
                item->setEnabled(allowed);
        };
        // When no screen is registered under the dispatcher's name, no command could be carried
        // out, so the finer rules below are passed over.
        const bool known = FindScreen(kind->Dispatcher);
        // The general state comes first and the exceptions after it; the other way round, this
        // call would overwrite them.
        menu->EnableDisableItems(known);
        if (known && kind->Title == QLatin1StringView("Division")) {
            // The user's right is tested first, so that the look for billing data is spared on
            // every click of those without it.
            allow("Profile Summary", User.IsBillingView && AnyBillingDataForDiv(KeyOf(*kind)));
            menu->ItemByCaption("Target DOTs")->setVisible(!HideDOTs);
        } else if (known && kind->Title == QLatin1StringView("Customer")) {
            allow("Billing Summary", User.IsBillingView && AnyBillingDataForCust(KeyOf(*kind)));
            allow("Document", viewGridSQL->CellText("Type").trimmed() == u"IVC");
        } else if (known && kind->Title == QLatin1StringView("Contact")) {
            menu->ItemByCaption("Travel")->setVisible(ContactSynch);
        } else if (known && kind->Title == QLatin1StringView("Employee")) {
            allow("Pa&yroll Inquiry", User.IsPayrollView && EmployeeHasPayrollHistory(KeyOf(*kind)));
            // The piece "to &Hot List" fits only the line that adds; "Hot List" alone would fit
            // the one that removes as well.
            allow("to &Hot List",
                  viewGridSQL->CellText("Employee Status").trimmed() == u"1" || !RemoveInactivesFromHotList());
            allow("ACA", JexSecurityManager.GetObjSecurity("EM39") == stReadWriteChangeDelete);
            menu->ItemByCaption("&DOT Codes")->setVisible(!HideDOTs);
            menu->ItemByCaption("DOT Match")->setVisible(!HideDOTs);
        }
        // Each kind has one menu object that is altered in place, so it is attached to Options
        // again only when the kind changes.
        if (kind != FOffered)
            options->SetPopupMenu(menu);
    }
    // Null is remembered too: after a search without a result, the next row of the same kind
    // attaches its menu again.
    FOffered = kind;
    options->SetEnabled(menu);
}

// Sends the command with the key of the row current now, not the one current when the menu was
// offered. View History on an assignment's row goes to DoAssignmentPopup as "8", with up to
// fifteen characters of the name.
void TfrmQuickLookup::Run(const Kind &kind, int command)
{
    // A customer's row names its document too.
    OpenScreen(kind.Dispatcher, {KeyOf(kind), QString::number(command), {viewGridSQL->CellText("Name").left(15)}});
}

// Select asks for the kind in another order: a row that carries several keys opens its contact, division or customer
// first.
void TfrmQuickLookup::mnuSelectClick()
{
    // A row with both an Assignment ID and an Employee ID thus gets the assignment's menu, while
    // Select opens the employee.
    static constexpr struct {
        const char *Column, *Loader;
    } masters[] = {{"Contact ID", "LoadContactMasterForm"}, {"Division ID", "LoadDivisionMasterForm"},
                   {"Customer ID", "DoDocumentKeyPopup"},   {"Employee ID", "LoadEmployeeMasterForm"},
                   {"Order ID", "LoadOrderMasterForm"},     {"Assignment ID", "LoadAssignmentForm"}};
    if (viewGridSQL->GetRow() < 1)
        return;
    for (const auto &[column, loader] : masters)
        if (const QString key = viewGridSQL->CellText(column).trimmed(); !key.isEmpty()) {
            // The customer's entry names a dispatcher, which needs a command, here 0; the others
            // are loaders of a master and get an empty second argument.
            const bool isCustomer = qstrcmp(column, "Customer ID") == 0;
            OpenScreen(loader, {key, isCustomer ? "0" : "", {viewGridSQL->CellText("Name").left(15)}});
            return;
        }
}

void LoadQuickLookup()
{
    OpenInQueue<TfrmQuickLookup>([](auto &) { return true; }, [](auto &) {});
}

// Constructed during static initialization; the name is the one under which the Quick Lookup tab
// of the main window asks for this screen.
static const ScreenEntered entered({"LoadQuickLookup", "UT01", [](const TOpenRequest &) { LoadQuickLookup(); }});
