#include "screens/lookups/List.h"

#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/GroupMail.h"

#include <QVBoxLayout>

namespace
{
const TListKind customers{
    "CM01", "Customer Lookup", "GRID_LOOKUP_CUSTOMER", "Customer ID", "CM02", TLoader::LoadCustomerMasterForm, "TNE"};
const TListKind divisions{
    "DV01", "Division Lookup", "GRID_LOOKUP_DIVISION", "Division ID", "DV02", TLoader::LoadDivisionMasterForm, "THNE"};
const TListKind contacts{
    "CT02", "Contact Lookup", "GRID_LOOKUP_CONTACT", "Contact ID", "CT03", TLoader::LoadContactMasterForm, "THNE"};
const TListKind vendors{"AV02", "Vendor Lookup", "GRID_LOOKUP_VENDOR", "Vendor ID", "AV01", TLoader::LoadVendorMaster,
                        "THND"};
const TListKind orderSearches{
    "OS01", "Order Search", "GRID_LOOKUP_ORDERSEARCH", "Search Key", "OS02", TLoader::LoadOrderSearchResults, "TMND"};
const TListKind matches{"UM09",        "Quillon Lookup", "GRID_LOOKUP_QUILLON",
                        "Quillon Key", "UM01",           TLoader::LoadQuillonOrderFromDeskTop,
                        "TMND"};
const TListKind profiles{"BP02",
                         "Billing Profile Lookup",
                         "GRID_LOOKUP_BILLINGPROFILE_NORMAL",
                         "Profile Key",
                         "BP03",
                         TLoader::LoadBillingProfileForm,
                         "THP"};
const TListKind contactsOfRecord{
    "CT01", "Lookup Contact Name", "GRID_LIST_CONTACT", "Contact ID", "CT03", TLoader::LoadContactMasterForm, "H"};
const TListKind supplements{"WS03",
                            "Lookup Worksite Supplement",
                            "GRID_LOOKUP_SUPPLEMENT",
                            "Supplement ID",
                            "WS01",
                            TLoader::LoadWorkSiteSupplementForm,
                            ""};

const TListKind profilesOfCustomer{
    "BP01", "Billing Profiles", "GRID_VWCUSTOMERBILLINGPROFILE", "Profile Key", "BP03", TLoader::LoadBillingProfileForm,
    "H"};

// The last state of "Keep List Open".
bool KeepListOpen = false;

void OpenList(const TListKind &kind, const TOpenRequest &request)
{
    OpenInQueue<TvwL>(
        [&](TvwL &open) { return !open.IsLookup() && open.GetScreenID() == QLatin1String(kind.ScreenID); },
        [&](TvwL &list) { list.Initialize(kind, false, request.Key); });
}

void EnterList(TLoader loader, const TListKind &kind)
{
    RegisterScreen({loader, kind.ScreenID, [&kind](const TOpenRequest &request) { OpenList(kind, request); }});
}

const bool entered = [] {
    EnterList(TLoader::LoadCustomerLookup, customers);
    EnterList(TLoader::LoadDivisionLookup, divisions);
    EnterList(TLoader::LoadContactLookup, contacts);
    EnterList(TLoader::LoadVendorLookup, vendors);
    EnterList(TLoader::LoadOrderSearch, orderSearches);
    EnterList(TLoader::QuillonFromDeskTop, matches);
    return true;
}();
} // namespace

TvwL::TvwL(QWidget *parent) : TBaseViewGridForm(parent), FKind(&customers)
{
    resize(Scaled(1000, this), Scaled(600, this));
    const int after = mnuMain->IndexOf(FPrintGridMenuItem) + 1;
    FOptions = mnuMain->Insert(mnuMain->IndexOf(FSelectMenuItem) + 1, "Options");
    FNew = mnuMain->Insert(after + 1, "New", 0, [this] { New(); });
    FDelete = mnuMain->Insert(after + 2, "Delete...", 5);
    FDelete->AddSection("Confirm").Add("Delete", 0, [this] { Delete(); });
    FRename = mnuMain->Insert(after + 3, "Rename", 0, [this] { Rename(); });
    FMail = mnuMain->Insert(after + 4, "Email All Selected", 0, [this] {
        const QString context = GetScreenID().left(2);
        SendToTickedRows(*viewGridSQL, GroupMessage::EMail, FKind->Key, context,
                         (context == u"CM"   ? "customer"
                          : context == u"DV" ? "division"
                                             : "contact") +
                             QString(" has been"));
    });
    FService = mnuMain->Insert(after + 5, "Send to ZozuDudid<br>Selected", 99, [this] { SendToService(); });
}

void TvwL::Design()
{
    Page page(pnlTop);
    Page &row = page.Row();
    row.Add(pdeCriteria, "&Find").Length(50).NotSaved();
    row.Add(bSearch, "&Search").OnClick([this] { Search(true); });
    row.Add(pdckMyOnly, "&My Own Only").NotSaved().OnClick([this] { Search(false); });
    row.Add(pdckDescription, "Also Search &Billing Profile Description").NotSaved();
    row.Add(ShowHiddenCheckbox, "Show &Hidden Items").NotSaved().OnClick([this] { Search(false); });
    auto *layout = static_cast<QVBoxLayout *>(Content()->layout());
    pnlTop->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    layout->insertWidget(0, pnlTop);
    Page keep(new QWidget(this));
    keep.Add(chkKeepListOpen, "&Keep List Open").CaptionRight().NotSaved().OnClick([this] {
        KeepListOpen = chkKeepListOpen->GetChecked();
    });
    keep.Widget()->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    layout->addWidget(keep.Widget());
    SearchWith(pdeCriteria);
}

void TvwL::Initialize(const TListKind &kind, bool lookup, const QString &search, const QString &parameters)
{
    FKind = &kind;
    FLookup = lookup;
    FGiven = parameters;
    SetScreenID(kind.ScreenID);
    SetCaption(kind.Caption);
    if (IsAlpha(search))
        pdeCriteria->SetEditText(search);
    viewGridSQL->SetJexSQLProcedure(kind.Procedure);

    SetVisible(pdeCriteria, Has('T'));
    SetVisible(bSearch, Has('T'));
    SetVisible(ShowHiddenCheckbox, Has('H'));
    SetVisible(pdckMyOnly, Has('M'));
    SetVisible(pdckDescription, Has('P'));
    SetVisible(pnlTop, *kind.Parts);
    FNew->SetVisible(lookup ? !FNewOf.isEmpty() : Has('N') && FindScreen(kind.Loader));
    FDelete->SetVisible(!lookup && Has('D'));
    FRename->SetVisible(!lookup && &kind == &matches);
    FMail->SetVisible(!lookup && Has('E'));
    FService->SetVisible(!lookup && (&kind == &divisions || &kind == &contacts) && EnableZozuDudidMenu());
    pdckMyOnly->SetStateWithNoEvent(true);

    OfferCommands();
}

void TvwL::OfferCommands()
{
    using Command = bool (*)(const QString &id, int tag);
    const auto offer = [this](RecordKind kind, Command command) {
        AddCommands(kind, *popCommands, [this, command](int tag) {
            if (command(Key(), tag))
                CloseUnlessKept();
        });
        popCommands->addSeparator();
        popCommands->Add("Select All for Email", [this] { TickRows(*viewGridSQL, "Email ?", true); });
        popCommands->Add("Unselect All for Email", [this] { TickRows(*viewGridSQL, "Email ?", false); });
        InitializeSmoothMenuFromPopup(*FOptions, viewGridSQL, *popCommands);
    };
    if (!FLookup && FKind == &customers)
        offer(RecordKind::Customer, DoCustomerPopup);
    else if (!FLookup && FKind == &divisions)
        offer(RecordKind::Division, DoDivisionPopup);
    else if (!FLookup && FKind == &contacts)
        offer(RecordKind::Contact, DoContactPopup);
    else
        FOptions->SetVisible(false);
}

void TvwL::FormShow()
{
    TBaseViewGridForm::FormShow();
    chkKeepListOpen->parentWidget()->setVisible(!FLookup && !Docked());
    chkKeepListOpen->SetStateWithNoEvent(!FLookup && (KeepListOpen || db1->ConfigSysYesNo("Korvel\\KeepListOpenBox")));
    // A long list waits for what is to be found.
    if (!Has('T') || Has('M') || !pdeCriteria->GetEditText().isEmpty())
        Search(false);
    else
        ShowHeadings(Parameters(NobodysName));
    if (Has('T') && viewGridSQL->GetRowCount() == 0)
        pdeCriteria->SetFocus();
    else
        viewGridSQL->setFocus();
}

QString TvwL::Parameters(const QString &search) const
{
    QStringList values;
    if (Has('T'))
        values << Sql("?", OrNull(search));
    if (!FGiven.isEmpty())
        values << FGiven;
    if (Has('M') && pdckMyOnly->GetChecked())
        values << Sql("?", User.ID);
    if (Has('P'))
        values << Sql("?", pdckDescription->GetChecked());
    if (Has('H'))
        values << Sql("?", ShowHiddenCheckbox->GetChecked() ? "1" : "0");
    return values.join(", ");
}

void TvwL::Search(bool asked)
{
    if (viewGridSQL->Refreshing())
        return;
    const QString text = pdeCriteria->GetEditText();
    if (Has('T') && !Has('M') && text.isEmpty() && (!asked || !DisplayLookupWarningForAllRowsPrompt(true)))
        return pdeCriteria->SetFocus();
    const WaitCursor wait;
    viewGridSQL->SetJexSQLParameters(Parameters(text));
    viewGridSQL->RefreshSQL();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QString("%1 %2 your search criteria")
                            .arg(FormatNumber(",0", count), count == 1 ? "entry matches" : "entries match"));
    if (count > 0)
        viewGridSQL->setFocus();
    else
        pdeCriteria->Box()->selectAll();
}

void TvwL::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    const bool anyRow = viewGridSQL->GetRowCount() > 0;
    FSelectMenuItem->SetEnabled(anyRow && (FLookup || OnChoose || FindScreen(FKind->Loader)));
    FDelete->SetEnabled(anyRow);
    FRename->SetEnabled(anyRow);
    FMail->SetEnabled(anyRow && FindScreen(TLoader::LoadMultipleEmailCandidateForm));
    FService->SetEnabled(anyRow);
}

void TvwL::mnuSelectClick()
{
    if (viewGridSQL->GetRow() == 0 || !MaySee(FKind->Opens))
        return;
    if (FLookup)
        SetModalResult(mrOk);
    else
        Open(Key());
}

void TvwL::Open(const QString &key)
{
    if (OnChoose)
        OnChoose(key);
    else if (!OpenScreen(FKind->Loader, {.Key = key}))
        return;
    CloseUnlessKept();
}

// A new client is entered with all that belongs to it. A contact made out of a lookup is the one that was looked for.
void TvwL::New()
{
    if (!FLookup) {
        if (FKind != &customers) {
            Open({});
            if (Has('M') && Showing())
                Search(false); // the new one is there
            return;
        }
        OpenScreen(TLoader::LoadASAPCustomerForm);
        return CloseUnlessKept();
    }
    const QStringList before = Keys();
    OpenScreen(FKind->Loader, {.Key = {}, .Context = FNewOf, .Modal = true});
    Search(true);
    for (const QString &key : Keys())
        if (!before.contains(key) && viewGridSQL->SelectRow({FKind->Key}, {key}))
            return mnuSelectClick();
}

QStringList TvwL::Keys() const
{
    QStringList keys;
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
        keys << viewGridSQL->CellText(FKind->Key, row);
    return keys;
}

void TvwL::CloseUnlessKept()
{
    if (!Docked() && !chkKeepListOpen->GetChecked())
        Close();
}

// A query that is under way is given up first.
void TvwL::FormClose(TCloseAction &action)
{
    if (viewGridSQL->CancelGrid())
        action = TCloseAction::None;
    else
        TBaseViewGridForm::FormClose(action);
}

void TvwL::Delete()
{
    const bool match = FKind == &matches, search = FKind == &orderSearches;
    const QString name = match ? "Quillon Library" : search ? "Order Search" : "Vendor";
    if (viewGridSQL->GetRow() == 0 ||
        ShowMessageBox({.Text = "You are about to remove this " + name + " entry.\nContinue with delete?",
                        .Type = TMsgType::Confirmation,
                        .Buttons = mbYes | mbNo}) != mrYes)
        return;
    const char *procedure = match ? "DELETE_QUILLON" : search ? "DELETE_ORDERSEARCH" : "DELETE_VENDOR";
    db1->ExecuteCommand(Sql("EXECUTE ? ?", SqlName(procedure), Key()));
    Search(true);
}

void TvwL::Rename()
{
    const auto name = AskText("Rename a Quillon", "Enter a new name for this Quillon", Chosen("Description"));
    if (!name || name->trimmed().isEmpty())
        return;
    db1->ExecuteCommand(
        Sql("UPDATE QuillonSearches SET QuillonDescription = ? WHERE QuillonKey = ?", name->trimmed().left(50), Key()));
    Search(true);
}

void TvwL::SendToService()
{
    const bool isContact = FKind == &contacts;
    const QStringList keys = TickedValues(*viewGridSQL, "Select", FKind->Key),
                      names = TickedValues(*viewGridSQL, "Select", isContact ? "Contact Name" : "Division Name");
    QStringList records;
    for (int i = 0; i < keys.size(); ++i)
        records << keys[i] + '=' + names[i];
    OpenScreen(isContact ? TLoader::ZozuDudid_SendContacts : TLoader::ZozuDudid_SendDivisions, {.More = records});
    Search(false);
}

void TvwL::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool enter = key == Qt::Key_Return || key == Qt::Key_Enter;
    if (shift == Qt::NoModifier && (key == Qt::Key_F5 || (enter && pdeCriteria->isAncestorOf(ActiveControl())))) {
        key = 0;
        Search(true);
    } else if (shift == Qt::NoModifier && enter && viewGridSQL->isAncestorOf(ActiveControl())) {
        key = 0;
        mnuSelectClick();
    } else if (shift == Qt::NoModifier && key == Qt::Key_F4 && FNew->Visible()) {
        key = 0;
        mnuMain->Click(FNew);
    } else {
        TBaseViewGridForm::FormKeyDown(key, shift);
    }
}

std::optional<QString> ChooseOrNew(const TListKind &kind)
{
    std::optional<QString> chosen;
    if (g_wq.NewWindow() < 0)
        return chosen;
    const auto list = MakeDialog<TvwL>();
    list->OnChoose = [&](const QString &key) {
        chosen = key;
        list->SetModalResult(mrOk);
    };
    list->Initialize(kind, false);
    list->ShowModal();
    return chosen;
}

std::optional<QString> ChooseQuillon()
{
    return ChooseOrNew(matches);
}

// ---- Lookups of key fields

static FormPointer<TvwL> Choose(const TListKind &kind, const QString &search, const QString &parameters = {},
                                const QString &newOf = {})
{
    if (g_wq.NewWindow() < 0)
        return nullptr;
    auto list = MakeDialog<TvwL>();
    list->OfferNew(newOf);
    list->Initialize(kind, true, search, parameters);
    return list->ShowModal() == mrOk ? std::move(list) : nullptr;
}

bool LookUpCustomer(TJexxEdit &customer, QString &name)
{
    const auto list = Choose(customers, customer.GetEditText());
    if (!list)
        return false;
    customer.SetEditText(list->Key());
    name = list->Chosen("Customer Name");
    return true;
}

bool LookUpDivision(TJexxEdit &division, QString &customerName)
{
    const auto list = Choose(divisions, division.GetEditText());
    if (!list)
        return false;
    division.SetEditText(list->Key());
    customerName = list->Chosen("Customer Name");
    return true;
}

bool LookUpVendor(TJexxEdit &vendor, QString &name, bool affiliatedOnly, bool deductionOnly)
{
    const auto list =
        Choose(vendors, vendor.GetEditText(), Sql("?, ?", affiliatedOnly ? "1" : "0", deductionOnly ? "1" : "0"));
    if (!list)
        return false;
    vendor.SetEditText(list->Key());
    name = list->Chosen("Vendor Name");
    return true;
}

bool LookUpBillingProfile(TJexxEdit &profile, TBillingProfileChoice &chosen)
{
    const auto list = Choose(profiles, profile.GetEditText());
    if (!list)
        return false;
    profile.SetEditText(list->Key());
    chosen = {list->Key(), list->Chosen("Customer ID"), list->Chosen("Customer Name"),
              list->Chosen("Profile Description")};
    return true;
}

bool LookUpProfileOfCustomer(TJexxEdit &profile, const QString &customerId)
{
    const auto list = Choose(profilesOfCustomer, {}, Sql("?, NULL", customerId),
                             User.IsBillingEdit ? customerId : QString()); // only he can make a new one
    if (list)
        profile.SetEditText(list->Key());
    return bool(list);
}

bool LookUpContact(TJexxEdit &contact)
{
    const auto list = Choose(contacts, {});
    if (list)
        contact.SetEditText(list->Key());
    return bool(list);
}

bool LookUpContact(const QString &customerId, const QString &divisionId, TContactChoice &chosen)
{
    const auto list =
        Choose(contactsOfRecord, {}, Sql("NULL, NULL, ?, ?, NULL", OrNull(customerId), OrNull(divisionId)), divisionId);
    if (!list)
        return false;
    const QString name = list->Chosen("Name"); // last name, first name
    chosen = {list->Key(),
              name.contains(", ") ? name.section(", ", 1) + ' ' + name.section(", ", 0, 0) : name,
              DigitsOnly(list->Chosen("Phone")),
              DigitsOnly(list->Chosen("Extension")),
              DigitsOnly(list->Chosen("Facsimile")),
              list->Chosen("Email Address")};
    return true;
}

bool LookUpWorksiteSupplement(const QString &customerId, QString &supplementId, QString &description)
{
    const auto list = Choose(supplements, {}, Sql("?", customerId));
    if (!list)
        return false;
    supplementId = list->Key();
    description = list->Chosen("Description");
    return true;
}
