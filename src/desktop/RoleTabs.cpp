// The tabs in the middle of the main window: one screen each, chosen by the user's role and kept in TABROLES.
#include "desktop/RoleTabs.h"
#include "controls/JexCombo.h"
#include "controls/WindowLib.h"
#include "desktop/MainWindow.h"
#include "desktop/MessagePanel.h"
#include "foundation/Database.h"
#include "foundation/Globals.h"
#include "foundation/LoginSettings.h"
#include "foundation/Lookups.h"
#include "foundation/SqlText.h"
#include "foundation/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "screens/BaseForm.h"
#include "screens/WindowQueue.h"

#include <QLabel>
#include <QSettings>
#include <QTabBar>

namespace
{
// A role owns a range of sequence keys in TABROLES, both ends included, by which TabLines selects
// its lines. The ranges may not overlap, or one role would show tabs of another: Service ends at
// 1020000 and Reception begins at 1020001.
struct Role {
    const char *Name;
    int First, Last;
};
constexpr Role Roles[] = {
    {"Accounting", 1030001, 1040000}, {"Management", 1040001, 1050000}, {"Personal", 1060000, 1070000},
    {"Reception", 1020001, 1030000},  {"Sales", 1000001, 1010000},      {"Service", 1010001, 1020000},
};
constexpr char FallBackRole[] = "Service";

// What a tab's line opens.
struct TabScreen {
    // Line must equal the text stored in TABROLES except for case; Loader is a name in the screen
    // register.
    const char *Line, *Loader;
    const char *Context = "";
};
constexpr TabScreen TabScreens[] = {
    {"Employee Lookup", "LoadEmployeeLookup"},
    {"Reporter", "ShowReporter"},
    {"Quick Lookup", "LoadQuickLookup"},
    {"Hot List", "LoadHotList"},
    {"Calendar", "ShowCalendar"},
    {"Task List", "LoadViewTasks"},
    {"Velmora", "ShowVelmora"},
    {"Order Lookup", "LoadOrderAssignmentLookup", "ORDER"},
    {"Customer Lookup", "LoadCustomerLookup"},
    {"Division Lookup", "LoadDivisionLookup"},
    {"Contact Lookup", "LoadContactLookup"},
    {"Vendor Lookup", "LoadVendorLookup"},
    {"Performance Snapshot", "ShowPerformanceSnapshot"},
    {"Tobrin", "ShowTobrinForm"},
    {"Fennick", "LoadFennickLibraryForm"},
    {"Payroll and Accounting", "LoadBrevaneControlCenter"},
    {"External Programs", "LoadExternalPrograms"},
    {"Advanced Schedule", "LoadAdvancedSchedulingSummary"},
};

// Which tips a user wants to see at the start is a matter of this workstation.
QString TipKey()
{
    return "Korvel/ShowTipAtStartup/" + User.ID;
}
} // namespace

QStringList RoleNames()
{
    QStringList names;
    for (const Role &role : Roles)
        names << QString::fromLatin1(role.Name);
    return names;
}

// Case does not matter. An unknown role gives 0 and 0, a range that belongs to none of the roles
// above.
std::pair<int, int> GetRoleIndexes(const QString &role)
{
    for (const Role &known : Roles)
        if (role.compare(QLatin1String(known.Name), Qt::CaseInsensitive) == 0)
            return {known.First, known.Last};
    return {0, 0};
}

// Splits at commas outside quotes and drops the quotes: "OM","Night, east",1234 gives OM, then
// Night, east, then 1234. An empty line gives one empty field, so the result is never empty.
QStringList TabFields(const QString &line)
{
    QStringList fields;
    QString field;
    bool quoted = false;
    for (const QChar c : line) {
        if (c == u'"')
            quoted = !quoted;
        else if (c == u',' && !quoted)
            fields << std::exchange(field, {}).trimmed();
        else
            field += c;
    }
    return fields << field.trimmed();
}

QStringList TabScreenNames()
{
    QStringList names{"Background Tab"};
    // Only screens that are registered are offered, as AddRoleTab makes no page for the others.
    for (const TabScreen &screen : TabScreens)
        if (FindScreen(screen.Loader))
            names << QString::fromLatin1(screen.Line);
    if (FindScreen("ShowWebBrowserForm"))
        names << "Internet Site";
    if (FindScreen("ShowDataFrenzyProgress"))
        names << "Data Frenzy Progress";
    names.sort();
    return names;
}

// ---- Start

void TeDesk2::InitTabPages()
{
    if (ShouldShowTipOfTheDay())
        ShowTipOfTheDay(true);
    SetRoleTabs(User.DefaultRoleTab);
}

bool TeDesk2::ShouldShowTipOfTheDay() const
{
    QSettings settings("Stelmark", "Korvel");
    // The first time a user is asked about, true is stored, so the tips appear until the value
    // under this key becomes false.
    if (!settings.contains(TipKey()))
        settings.setValue(TipKey(), true);
    return settings.value(TipKey()).toBool();
}

void TeDesk2::ShowTipOfTheDay(bool now)
{
    if (now)
        OpenScreen("ShowTipOfTheDay", {gKorvelName + " Tips and Tricks", TipKey()});
}

// ---- Building

QStringList TabLines(const QString &role)
{
    const auto [first, last] = GetRoleIndexes(role);
    QString query = Sql("select linedata from TABROLES where sequencekey between ? and ?", first, last);
    // All users share the personal range, so the user's own key has to narrow it.
    if (role.compare(QLatin1String(PersonalRole), Qt::CaseInsensitive) == 0)
        query += Sql(" AND USERKEY = ?", User.ID);
    return db1->GetOneColumn(query + " order by sequencekey", 1);
}

void TeDesk2::SetRoleTabs(const QString &role)
{
    QString wanted = !role.isEmpty() ? role : pdcbUserRole->GetEditText();
    if (wanted.isEmpty())
        wanted = User.DefaultRoleTab;
    // The old screens are closed before the new lines are read and opened; otherwise AddRoleTab
    // would find them still docked and pass them over.
    ClearRoleTabs();
    QStringList roles = RoleNames();
    if (!User.IsPersonalRole)
        roles.removeAll(QLatin1String(PersonalRole));
    pdcbUserRole->SetItems(roles);

    QStringList lines = TabLines(wanted);
    if (lines.isEmpty()) {
        ShowMessageBox({.Text = QStringLiteral("No tabs have been set up for your %1 role.\nYou will be redirected to "
                                               "the Service role instead.")
                                    .arg(wanted),
                        .Type = TMsgType::Error});
        // The fallback is tried once; if it has no lines either, the window is left without pages.
        wanted = FallBackRole;
        lines = TabLines(wanted);
    }
    // Set before the box is, since RoleChosen compares the two: a selection that reaches it then
    // finds them equal and does not build the tabs again.
    CurrentTabRole = wanted;
    pdcbUserRole->SelectItem(wanted);

    {
        const WaitCursor hourglass;
        // While this is set, RoleChosen and TabChanged return at once and screens such as Quick
        // Lookup leave the focus alone. It must be reset before TabChanged is called below.
        RoleTabs = true;
        BlockInput(true);
        pcRoles->setUpdatesEnabled(false);
        // Every line gets a guarded call of its own, and FClosing is asked before each, as it may
        // change while a screen loads.
        for (const QString &line : lines)
            if (!FClosing)
                Guarded([&] { AddRoleTab(line); });
        if (pcRoles->PageCount() > 0)
            pcRoles->SetActivePageIndex(0);
        pcRoles->setUpdatesEnabled(true);
        BlockInput(false);
        RoleTabs = false;
    }
    lblUser->setText(User.Name);
    SetHint(lblUser, "User Name: " + User.Name + ", DSN: " + User.DataSourceName);
    pnlTwitter->RefreshCounter();
    pdcbUserRole->SetEn(User.IsChangeRoles);
    // Called by hand, because the choice of the first page was ignored during the build.
    TabChanged();
}

// Makes one page from a line of TABROLES. A line that begins with a quote is a list of kind,
// caption, key and further arguments; any other is the plain name of a screen.
void TeDesk2::AddRoleTab(const QString &line)
{
    const QStringList fields = TabFields(line);
    const QString kind = line.startsWith(u'"') ? fields.value(0).toUpper() : QString();
    QString loader, caption = line;
    TOpenRequest request;

    // Fills in loader and request for the kinds that open a record and tells whether it exists;
    // without it the caller makes no page. Fields past the end of a short line come out empty.
    const auto record = [&](const char *opens, TJexContext context, const char *name) {
        loader = QString::fromLatin1(opens);
        request = {fields.value(2), fields.value(3), fields.mid(4)};
        if (RecordExists(context, fields.value(2)))
            return true;
        ShowMessageBox({.Text = QStringLiteral("%1 %2 was not found").arg(QLatin1String(name), fields.value(2)),
                        .Type = TMsgType::Error});
        return false;
    };
    if (kind == u"IE") {
        loader = "ShowWebBrowserForm";
        request = {fields.value(2), fields.value(1)};
    } else if (kind == u"OM") {
        if (!record("LoadOrderMasterForm", ctOrder, "Order"))
            return;
    } else if (kind == u"OC") {
        if (!record("LoadOrderCareerMasterForm", ctOrderCareer, "Order"))
            return;
    } else if (kind == u"DV") {
        if (!record("LoadDivisionMasterForm", ctDivision, "Division"))
            return;
    } else if (line.contains(u"frenzy", Qt::CaseInsensitive)) {
        loader = "ShowDataFrenzyProgress";
    } else {
        for (const TabScreen &screen : TabScreens)
            if (line.compare(QLatin1String(screen.Line), Qt::CaseInsensitive) == 0) {
                loader = QString::fromLatin1(screen.Loader);
                request.Context = QString::fromLatin1(screen.Context);
            }
    }
    if (!kind.isEmpty())
        caption = fields.value(1);
    else if (line.compare(u"External Programs", Qt::CaseInsensitive) == 0)
        caption = "Programs";
    else if (line.compare(u"Background Tab", Qt::CaseInsensitive) == 0)
        caption = "Background";

    const TScreenEntry *entry = FindScreen(loader);
    // A line without a loader, such as Background Tab, still gets a page, which stays empty; one
    // whose loader is not registered gets none.
    if (!loader.isEmpty() && !entry)
        return; // not built: no dead tab
    // A tab bar takes a single ampersand as the mark of a shortcut, so "R&D" has to be passed as
    // "R&&D".
    auto *page = new TTabSheet(pcRoles, u' ' + QString(caption).replace(u'&', QLatin1String("&&")) + u' ');
    if (!entry)
        return;
    // The loader makes the screen and leaves it to us, or finds one that floats already.
    const std::vector<TForm *> before = g_wq.Forms();
    OpenScreen(loader, request);
    for (TForm *form : g_wq.Forms()) {
        const bool isNew = std::find(before.begin(), before.end(), form) == before.end();
        const auto *screen = dynamic_cast<TBForm *>(form);
        // A docked form belongs to another page and is left there. Any other must be new since the
        // copy was taken, or be the current form with the screen ID of this entry, that is, one
        // that was open before.
        if (form->Docked() ||
            !(isNew || (form == g_wq.CurrentForm() && screen && screen->GetScreenID() == entry->ScreenID)))
            continue;
        g_wq.SetFormParent(form, page);
        form->Show();
        AddForm(*form);
        return;
    }
}

// Pages keep no pointer to their screen, so it is looked for among the open forms; null for no
// page or an empty one.
TForm *TeDesk2::DockedForm(const TTabSheet *page) const
{
    if (page)
        for (TForm *form : OpenForms())
            if (form->Docked() && page->isAncestorOf(form))
                return form;
    return nullptr;
}

void TeDesk2::ClearRoleTabs()
{
    pcRoles->setUpdatesEnabled(false);
    RoleTabs = true;
    // Cleared first, so that it does not point to a page deleted below.
    FActiveTab = nullptr;
    // Backwards, because each deletion moves the later pages down by one.
    for (int i = pcRoles->PageCount() - 1; i >= 0; --i) {
        TTabSheet *page = pcRoles->Page(i);
        if (TForm *form = DockedForm(page)) {
            RemoveForm(*form);
            if (!dynamic_cast<TBaseForm *>(form)) // a record may have to ask whether it is to be saved
                form->Hide();
            // The form has to leave the page before that is deleted, since a Qt widget deletes its
            // children with it.
            form->Dock(nullptr);
            Guarded([&] { form->Close(); });
        }
        delete page;
    }
    RoleTabs = false;
    pcRoles->setUpdatesEnabled(true);
}

void TeDesk2::PersonalTabsChanged()
{
    // Other roles need nothing now: the personal lines are read afresh when that role is chosen.
    if (CurrentTabRole.compare(QLatin1String(PersonalRole), Qt::CaseInsensitive) == 0)
        SetRoleTabs(CurrentTabRole);
}

// ---- Switching

void TeDesk2::RoleChosen()
{
    const QString role = pdcbUserRole->GetEditText();
    // Choosing the role already shown does nothing; building it again would close all its screens.
    if (!RoleTabs && !role.isEmpty() && role.compare(CurrentTabRole, Qt::CaseInsensitive) != 0)
        SetRoleTabs(role);
}

void TeDesk2::TabChanged()
{
    if (RoleTabs || FClosing)
        return;
    mnuUser->CloseSubMenus();
    mnuAdmin->CloseSubMenus();
    FActiveTab = pcRoles->ActivePage();
    TForm *form = DockedForm(FActiveTab);
    if (!form)
        return;
    const auto listed = std::find(FOpenScreens.begin(), FOpenScreens.end(), form);
    // The box lists the screens in the order of FOpenScreens, so the place in one serves as the
    // index in the other.
    if (listed != FOpenScreens.end())
        pdcbOpenScreens->SetItemIndex(int(listed - FOpenScreens.begin()));
    QWidget *control = form->ActiveControl();
    // While the tab bar has the focus it keeps it, so that the arrow keys can go on through the
    // tabs; the screen is then activated directly.
    if (control && !pcRoles->TabBar()->hasFocus())
        control->setFocus(); // which activates the screen
    else
        form->FormActivate();
}
