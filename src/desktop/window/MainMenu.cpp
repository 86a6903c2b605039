// The two menus of the main window: what a user can open, and the tools.
#include "controls/Hooks.h"
#include "controls/layout/WindowLib.h"
#include "controls/services/ProblemReport.h"
#include "desktop/Hooks.h"
#include "desktop/window/About.h"
#include "desktop/window/MainWindow.h"
#include "desktop/workstation/UpAdmin.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/LoginSettings.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/PrintPreview.h"
#include "platform/system/IniFile.h"
#include "platform/system/OpenUrl.h"
#include "screens/dialogs/Tips.h"
#include "screens/register/WindowList.h"
#include "screens/shared/SearchTips.h"

#include <QFile>

// ---- Items

// The loader goes with the item: Allow asks the register by it.
TMenuItem *TeDesk2::Screen(TMenuSection &section, const char *caption, TLoader loader, TOpenRequest request)
{
    TMenuItem *item = Command(section, caption, [loader, request] { OpenScreen(loader, request); });
    item->Data = int(loader);
    return item;
}

TMenuItem *TeDesk2::Screen(const char *caption, TLoader loader)
{
    TMenuItem *item = mnuUser->Add(caption, 0, [loader] {
        if (!RoleTabs)
            OpenScreen(loader);
    });
    item->Data = int(loader);
    return item;
}

TMenuItem *TeDesk2::Command(TMenuSection &section, const char *caption, std::function<void()> command)
{
    return section.Add(QString::fromUtf8(caption), 0, [command = std::move(command)] {
        if (!RoleTabs)
            command();
    });
}

void TeDesk2::Allow(TMenuItem *item, bool allowed)
{
    const auto loader = TLoader(item->Data.toInt());
    item->SetEnabled(allowed && (loader == TLoader::None || MayOpen(loader)));
}

TMenuItem *TeDesk2::Item(const char *top, const char *item) const
{
    return mnuUser->MenuItemByCaption(top)->SubMenuItemByCaption(item);
}

void TeDesk2::AllowWhatIsBuilt()
{
    for (const TJexSmoothMenu *menu : {mnuUser, mnuAdmin})
        for (const auto &top : menu->Items()) {
            Allow(top.get(), true);
            for (const auto &section : top->Sections())
                for (const auto &item : section->Items())
                    Allow(item.get(), true);
        }
}

// A menu in which nothing can be chosen doesn't open.
void TeDesk2::DisableEmptyMenus()
{
    const auto canBeChosen = [](const std::unique_ptr<TMenuItem> &item) { return item->Enabled() && !item->IsLine(); };
    for (const TJexSmoothMenu *menu : {mnuUser, mnuAdmin})
        for (const auto &top : menu->Items())
            if (top->HasSections())
                top->SetEnabled(std::ranges::any_of(top->Sections(), [&](const auto &section) {
                    return std::ranges::any_of(section->Items(), canBeChosen);
                }));
}

// ---- The user's menu

void TeDesk2::FillUserMenu()
{
    mnuUser->Add("C&lose", 0, [this] { Close(); });

    TMenuSection &employee = mnuUser->Add("&Employee")->AddSection();
    Screen(employee, "&Find", TLoader::LoadEmployeeLookup);
    Screen(employee, "&Add", TLoader::CreateEmployee);
    Screen(employee, "Add - &Directed", TLoader::LoadDirectedAdd);
    Screen(employee, "Add - &Résumé Import", TLoader::ExecuteResumeImport);
    employee.AddLine();
    Screen(employee, "&Enter Employee Satisfaction", TLoader::LoadEmployeeSatisfactionForm);
    Screen(employee, "&Print Employee Satisfaction", TLoader::PrintEmployeeSatisfactionOrAssignmentMerit,
           {{}, "SATISFACTION"});
    Screen(employee, "&Biography / Picture Lookup", TLoader::ShowEmployeeBiographyLookup);
    Screen(employee, "&Velmora", TLoader::ShowVelmora);
    Screen(employee, "&Onboarding", TLoader::LoadOnboardingSummary);

    TMenuSection &order = mnuUser->Add("O&rder")->AddSection();
    Screen(order, "&Find", TLoader::LoadOrderAssignmentLookup, {{}, "ORDER"});
    Screen(order, "&Search by Criteria", TLoader::LoadOrderSearch);
    order.AddLine();
    Screen(order, "New &Temp Order", TLoader::LoadOrderMasterForm);
    Screen(order, "New &Career Order", TLoader::LoadOrderCareerMasterForm);
    Screen(order, "New &Job Library Order", TLoader::LoadJobLibrary);

    TMenuSection &assignment = mnuUser->Add("&Assignment")->AddSection();
    Screen(assignment, "&Find", TLoader::LoadOrderAssignmentLookup, {{}, "ASSIGNMENT"});
    Screen(assignment, "&Enter Assignment Merit", TLoader::LoadAssignmentMeritForm);
    Screen(assignment, "&Print Assignment Merit", TLoader::PrintEmployeeSatisfactionOrAssignmentMerit, {{}, "MERIT"});

    const auto findAndAdd = [this](const char *top, TLoader find, TLoader add) {
        TMenuSection &section = mnuUser->Add(top)->AddSection();
        Screen(section, "&Find", find);
        Screen(section, "&Add", add);
    };
    findAndAdd("&Customer", TLoader::LoadCustomerLookup, TLoader::LoadASAPCustomerForm);
    findAndAdd("&Division", TLoader::LoadDivisionLookup, TLoader::LoadDivisionMasterForm);
    findAndAdd("Co&ntact", TLoader::LoadContactLookup, TLoader::LoadContactMasterForm);
    findAndAdd("&Vendor", TLoader::LoadVendorLookup, TLoader::LoadVendorMaster);
    Screen("Advanced &Scheduling", TLoader::LoadAdvancedSchedulingSummary);

    TMenuSection &publishing = mnuUser->Add("&Job Publishing")->AddSection();
    Screen(publishing, "&Create HTML for Upload", TLoader::PublishOrders);
    Screen(publishing, "&Data Frenzy Progress Update", TLoader::ShowDataFrenzyProgress);
    Screen("&Quillon Library", TLoader::QuillonFromDeskTop);

    TMenuItem *miscellaneous = mnuUser->Add("&Miscellaneous");
    TMenuSection &screens = miscellaneous->AddSection("Screens");
    Screen(screens, "&Task List", TLoader::LoadViewTasks);
    Screen(screens, "&Hot List", TLoader::LoadHotList);
    Screen(screens, "&Calendar", TLoader::ShowCalendar);
    Screen(screens, "&Quick Lookup", TLoader::LoadQuickLookup);
    Screen(screens, "&Velmora", TLoader::ShowVelmora);
    Screen(screens, "&Performance Snapshot", TLoader::ShowPerformanceSnapshot);
    TMenuSection &dravik = miscellaneous->AddSection("Dravik");
    Screen(dravik, "&Import Diskette", TLoader::ImportDravikDiskette);
    Screen(dravik, "Create &Diskette", TLoader::BuildDravikDiskette);
    Screen("Repor&ter", TLoader::ShowReporter);

    TMenuSection &payroll = mnuUser->Add("&Payroll and Accounting")->AddSection();
    Screen(payroll, "&Payroll and Accounting Manager", TLoader::LoadBrevaneControlCenter);
    Screen(payroll, "&Tax Credits", TLoader::ShowMarwickExport);
    Screen(payroll, "Payroll Processing &Report", TLoader::ShowPrintPayRoll);
    Screen(payroll, "Payroll Processing &Exceptions", TLoader::PrintDossier, {"X", "frmOAProcessException"})->Data =
        int(TLoader::ShowPrintPayRoll); // who may print the report
    for (const auto &item : payroll.Items())
        if (item->PlainCaption().startsWith("payroll processing"))
            item->OnClick = [this, print = item->OnClick] {
                print();
                Accounting1Click();
            };

    TMenuItem *fennick = mnuUser->Add("&Fennick");
    TMenuSection &search = fennick->AddSection();
    Screen(search, "&Library", TLoader::LoadFennickLibraryForm);
    Screen(search, "&Basic", TLoader::LoadFennickCriteriaForm, {{}, "BASIC"});
    Screen(search, "&Advanced", TLoader::LoadFennickCriteriaForm, {{}, "ADVANCED"});
    Command(search, "&Tips", ShowSearchTips);
    fennick->AddSection("Recent Fennicks");

    TMenuItem *marketing = mnuUser->Add("Marketin&g Search");
    Screen(marketing->AddSection(), "&Manage Lists", TLoader::ShowTobrinForm);
    marketing->AddSection("Recent Marketing Searches");
}

// ---- The tools

void TeDesk2::FillToolsMenu()
{
    const auto tool = [this](const char *caption, std::function<void()> command) {
        return mnuAdmin->Add(caption, 0, [command = std::move(command)] {
            if (!RoleTabs)
                command();
        });
    };
    const auto screen = [&](const char *caption, TLoader loader) {
        tool(caption, [loader] { OpenScreen(loader); })->Data = int(loader);
    };
    tool("Help", [this] { Fire(ControlHooks::ShowHelp, Caption()); });
    tool("Tip of the Day", [] { ShowTips(ShippedTips(), gKorvelName + " Tips and Tricks"); });
    screen("Setup", TLoader::ShowWorkstationSetup);
    tool("Screen List", [] { windowlist->Show(); });
    screen("Change Password", TLoader::ShowChangePassword);
    TMenuSection &printer = mnuAdmin->Add("Printer")->AddSection();
    Command(printer, "&Setup", [] { SetUpPrinter(); });
    Screen(printer, "Set &Default", TLoader::ShowDefaultPrinterForm);
    tool("Login as New User", [this] { swapdb(true); });
    screen("Custom Queries", TLoader::ShowCustomQueryForm);
    TMenuSection &templates = mnuAdmin->Add("Templates")->AddSection();
    Screen(templates, "&History", TLoader::ShowHistoryTemplateForm);
    TMenuItem *invoicing = Screen(templates, "&Invoicing", TLoader::ShowInvoiceTemplateForm);
    invoicing->OnClick = [this, open = invoicing->OnClick] {
        open();
        Accounting1Click();
    };
    tool("Administration", [this] { Administration(); });
    TMenuSection &about = mnuAdmin->Add("About Korvel")->AddSection();
    Command(about, "&Details", [] { ShowAboutForm(); });
    Command(about, "Explore &User Folder", [] { ShowFolder(GetReadWritePathUser()); });
    Command(about, "Explore Data&base Folder", [] { ShowFolder(db1->ReadWritePathConfigUserDSN()); });
    Command(about, "Send &Problem Report", [] { BugReport("Problem report from the main window", smShow); });
}

// The main window rests while the administration works: nobody else uses its connection then.
void TeDesk2::Administration()
{
    ShowingAdminStandAlone = false;
    BlockInput(true);
    const bool entered = DesktopHooks::DoAdmin && DesktopHooks::DoAdmin();
    BlockInput(false);
    if (entered && NewVersionLoaded()) {
        ShowMessageBox({.Text = "The database has been updated to a new version.\n\nKorvel will now shut down.\n\n"
                                "Please run Korvel again to update the client program\n"
                                "to match the new database version."});
        return Close();
    }
    if (entered)
        swapdb(false);
    BringToFront();
}

// ---- Recent searches

void TeDesk2::RefreshRecentFennicks()
{
    constexpr int shown = 8;
    TMenuSection &recent = *mnuUser->MenuItemByCaption("Fennick")->Sections().back();
    recent.Clear();
    for (const QStringList &row :
         db1->GetRows(Sql("EXECUTE GRID_vwFennickRecentList '1 DESC', ?", db1->FUserName)).mid(0, shown))
        if (const QString link = row.value(1); !link.isEmpty()) {
            TMenuItem *item = recent.Add(QString(link).replace(u'&', QLatin1String("&&")));
            item->OnClick = [this, key = row.value(2)] { RunRecentSearch(key); };
            item->SetEnabled(bool(DesktopHooks::ExecuteSearch));
        }
}

void TeDesk2::RunRecentSearch(const QString &searchKey)
{
    if (RoleTabs || !DesktopHooks::ExecuteSearch)
        return;
    if (DesktopHooks::ExecuteSearch(searchKey))
        OpenScreen(TLoader::LoadResultsScreen, {searchKey});
    Later(this, [this] { RefreshRecentFennicks(); }); // not while one of its items is being clicked
}

// daduri.ini keeps them: a digit for the mode, the text to show, the key of the list.
void TeDesk2::RefreshRecentMarketingSearches()
{
    TMenuSection &recent = *mnuUser->MenuItemByCaption("Marketing Search")->Sections().back();
    recent.Clear();
    TIniFile file(GetReadWritePathUser() + "daduri.ini");
    for (const QString &line : file.ReadSectionValues(OwnSection(file, "Tobrin"))) {
        const QString entry = line.section(u'=', 1);
        const int mode = entry.section(u',', 0, 0).toInt();
        const QStringList texts = entry.section(u',', 1).split("\",\"");
        const QString link = texts.value(0).mid(1), key = texts.value(1).chopped(texts.value(1).endsWith(u'"'));
        if (link.isEmpty())
            continue;
        TMenuItem *item = recent.Add(QString(link).replace(u'&', QLatin1String("&&")), mode);
        item->OnClick = [this, key, mode] { RunRecentMarketingSearch(key, mode); };
        item->SetEnabled(MayOpen(TLoader::ShowTobrinForm));
    }
}

void TeDesk2::RunRecentMarketingSearch(const QString &listKey, int mode)
{
    if (!RoleTabs)
        OpenScreen(TLoader::ShowTobrinForm, {listKey, QString::number(mode)});
}

void TeDesk2::SynchronizeOutlook(bool wait)
{
    Fire(DesktopHooks::SynchronizeOutlook, wait);
}
