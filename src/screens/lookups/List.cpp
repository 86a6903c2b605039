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
#include "screens/dialogs/SearchOwner.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"
#include "screens/shared/GroupMail.h"

#include <QVBoxLayout>

namespace
{
void WithHidden(TListForm &list)
{
    list.AddFilter("ShowHiddenCheckbox", "Show &Hidden Items");
}

void OfVendors(TListForm &list)
{
    list.AddOption("&Vendor", TLoader::LoadVendorMaster);
    list.AddOption("&Payables Inquiry", TLoader::LoadPayablesInquiry);
    WithHidden(list);
}

const TListKind customers{.List = {.Loader = TLoader::LoadCustomerLookup,
                                   .ScreenID = "CM01",
                                   .Caption = "Customer Lookup",
                                   .Procedure = "GRID_LOOKUP_CUSTOMER",
                                   .Key = "Customer ID",
                                   .Opens = TLoader::LoadCustomerMasterForm,
                                   .New = true,
                                   .Commands = RecordKind::Customer,
                                   .Design = NameSoftBooked},
                          .Rights = "CM02",
                          .HasSearch = true,
                          .MailsToMany = true};
const TListKind divisions{.List = {.Loader = TLoader::LoadDivisionLookup,
                                   .ScreenID = "DV01",
                                   .Caption = "Division Lookup",
                                   .Procedure = "GRID_LOOKUP_DIVISION",
                                   .Key = "Division ID",
                                   .Opens = TLoader::LoadDivisionMasterForm,
                                   .New = true,
                                   .Commands = RecordKind::Division,
                                   .Design = WithHidden},
                          .Rights = "DV02",
                          .HasSearch = true,
                          .MailsToMany = true};
const TListKind contacts{.List = {.Loader = TLoader::LoadContactLookup,
                                  .ScreenID = "CT02",
                                  .Caption = "Contact Lookup",
                                  .Procedure = "GRID_LOOKUP_CONTACT",
                                  .Key = "Contact ID",
                                  .Opens = TLoader::LoadContactMasterForm,
                                  .New = true,
                                  .Commands = RecordKind::Contact,
                                  .Design = WithHidden},
                         .Rights = "CT03",
                         .HasSearch = true,
                         .MailsToMany = true};
const TListKind vendors{.List = {.Loader = TLoader::LoadVendorLookup,
                                 .ScreenID = "AV02",
                                 .Caption = "Vendor Lookup",
                                 .Procedure = "GRID_LOOKUP_VENDOR",
                                 .Key = "Vendor ID",
                                 .Opens = TLoader::LoadVendorMaster,
                                 .New = true,
                                 .Design = OfVendors},
                        .Rights = "AV01",
                        .HasSearch = true,
                        .MayDelete = true};
const TListKind orderSearches{.List = {.Loader = TLoader::LoadOrderSearch,
                                       .ScreenID = "OS01",
                                       .Caption = "Order Search",
                                       .Procedure = "GRID_LOOKUP_ORDERSEARCH",
                                       .Key = "Search Key",
                                       .Opens = TLoader::LoadOrderSearchResults,
                                       .New = true},
                              .Rights = "OS02",
                              .HasSearch = true,
                              .HasOwners = true,
                              .MayDelete = true};
const TListKind matches{.List = {.Loader = TLoader::QuillonFromDeskTop,
                                 .ScreenID = "UM09",
                                 .Caption = "Quillon Lookup",
                                 .Procedure = "GRID_LOOKUP_QUILLON",
                                 .Key = "Quillon Key",
                                 .Opens = TLoader::LoadQuillonOrderFromDeskTop,
                                 .New = true},
                        .Rights = "UM01",
                        .HasSearch = true,
                        .HasOwners = true,
                        .MayDelete = true};
const TListKind matchesForOrder{.List = {.ScreenID = "UM09",
                                         .Caption = "Assign Quillon to Order",
                                         .Procedure = "GRID_LOOKUP_QUILLON",
                                         .Key = "Quillon Key",
                                         .Opens = TLoader::LoadQuillonOrderFromDeskTop,
                                         .New = true},
                                .Rights = "UM01",
                                .HasSearch = true,
                                .HasOwners = true};
const TListKind profiles{.List = {.ScreenID = "BP02",
                                  .Caption = "Billing Profile Lookup",
                                  .Procedure = "GRID_LOOKUP_BILLINGPROFILE_NORMAL",
                                  .Key = "Profile Key",
                                  .Design =
                                      [](TListForm &list) {
                                          list.AddFilter("pdckSearchBillingProfileDescription",
                                                         "Also Search &Billing Profile Description");
                                          WithHidden(list);
                                      }},
                         .Rights = "BP03",
                         .HasSearch = true};
const TListKind profilesOfCustomer{.List = {.ScreenID = "BP01",
                                            .Caption = "Billing Profiles",
                                            .Procedure = "GRID_VWCUSTOMERBILLINGPROFILE",
                                            .Key = "Profile Key",
                                            .Opens = TLoader::LoadBillingProfileForm,
                                            .Design = WithHidden},
                                   .Rights = "BP03"};
const TListKind contactsOfRecord{.List = {.ScreenID = "CT01",
                                          .Caption = "Lookup Contact Name",
                                          .Procedure = "GRID_LIST_CONTACT",
                                          .Key = "Contact ID",
                                          .Opens = TLoader::LoadContactMasterForm,
                                          .Design = WithHidden},
                                 .Rights = "CT03"};
const TListKind supplements{.List = {.ScreenID = "WS03",
                                     .Caption = "Lookup Worksite Supplement",
                                     .Procedure = "GRID_LOOKUP_SUPPLEMENT",
                                     .Key = "Supplement ID"},
                            .Rights = "WS01"};
const TListKind pastEmployers{.List = {.ScreenID = "VW69",
                                       .Caption = "Lookup Past Employer",
                                       .Procedure = "GRID_vwEmployeePastEmployer",
                                       .Key = "Past Employer ID"},
                              .Rights = "EM04"};

// The last state of "Keep List Open".
bool KeepListOpen = false;

const bool entered = [] {
    for (const TListKind *kind : {&customers, &divisions, &contacts, &vendors, &orderSearches, &matches})
        RegisterScreen({kind->List.Loader, kind->List.ScreenID, [kind](const TOpenRequest &request) {
                            OpenInQueue<TvwL>(
                                [&](TvwL &open) {
                                    return !open.Modal() && open.GetScreenID() == QLatin1String(kind->List.ScreenID);
                                },
                                [](auto &) {}, *kind,
                                TvwL::TLookup{.Search = request.Key, .Parameters = kind == &vendors ? "'0', '0'" : ""},
                                false);
                        }});
    return true;
}();
} // namespace

TvwL::TvwL(const TListKind &kind, const TLookup &lookup, bool isLookup)
    : TListForm(kind.List),
      pdckMyOnly(Own<TJexCheckbox>(&kind == &orderSearches ? "pdckMyOrderSearchesOnly" : "pdckMyQuillonesOnly")),
      FPick(kind), FGiven(lookup), FIsLookup(isLookup)
{
    resize(Scaled(1000, this), Scaled(600, this));
    Parameters = [this] { return SearchParameters(pdeCriteria->GetEditText()); };
    if (IsAlpha(lookup.Search))
        pdeCriteria->SetEditText(lookup.Search);
    const int after = mnuMain->IndexOf(FPrintGridMenuItem) + 1;
    FDelete = mnuMain->Insert(after, "Delete...", 5);
    FDelete->AddSection("Confirm").Add("Delete", 0, [this] { Delete(); });
    FRename = mnuMain->Insert(after + 1, "Rename", 0, [this] { Rename(); });
    FMail = mnuMain->Insert(after + 2, "Email All Selected", 0, [this] {
        const QString context = GetScreenID().left(2);
        SendToTickedRows(*viewGridSQL, GroupMessage::EMail, FKind.Key, context,
                         (context == u"CM"   ? "customer"
                          : context == u"DV" ? "division"
                                             : "contact") +
                             QString(" has been"));
    });
    FService = mnuMain->Insert(after + 3, "Send to ZozuDudid<br>Selected", 99, [this] { SendToService(); });
    FDelete->SetVisible(!isLookup && FPick.MayDelete);
    FRename->SetVisible(!isLookup && &kind == &matches);
    FMail->SetVisible(!isLookup && FPick.MailsToMany);
    FService->SetVisible(!isLookup && (&kind == &divisions || &kind == &contacts) && EnableZozuDudidMenu());
}

void TvwL::Design()
{
    TListForm::Design();
    if (FPick.MailsToMany) {
        popCommands->addSeparator();
        popCommands->Add("Select All for Email", [this] { TickRows(*viewGridSQL, "Email ?", true); });
        popCommands->Add("Unselect All for Email", [this] { TickRows(*viewGridSQL, "Email ?", false); });
        InitializeSmoothMenuFromPopup(*FOptions, viewGridSQL, *popCommands);
    }
    if (&FPick == &matches) {
        popCommands->Add("Change User Owner All Selected", [this] { ChangeOwner(); })
            ->setEnabled(Allows("UM09-CHANGE-USEROWNER", stReadWriteChangeDelete));
        InitializeSmoothMenuFromPopup(*FOptions, viewGridSQL, *popCommands);
        FOptions->SetVisible(true);
    }
    if (QAction *summary = popCommands->ItemByCaption("Profile Summary"))
        popCommands->OnPopup = [this, summary, built = summary->isEnabled()] {
            summary->setEnabled(built && Cell("Billing Profiles") != u"0"); // there must be one
        };
    for (const QString &column : FGiven.Hidden)
        viewGridSQL->HideColumn(column);
    viewGridSQL->DecidesNothing({"Orders", "Order Start"}); // they change while orders are worked on
    if (FIsLookup) {
        FOptions->SetVisible(false);
        viewGridSQL->PopupMenu = nullptr;
        FNew->SetVisible(!FGiven.NewOf.isEmpty());
    }
    Page page(pnlTop);
    Page &row = page.Row();
    row.Add(pdeCriteria, "&Find").Length(50).NotSaved();
    row.Add(bSearch, "&Search").OnClick([this] { Search(true); });
    row.Add(pdckMyOnly, &FPick == &orderSearches ? "&My Order Searches Only" : "&My Quillones Only")
        .NotSaved()
        .OnClick([this] { Search(false); });
    pdckMyOnly->SetStateWithNoEvent(true);
    SetVisible(pdckMyOnly, FPick.HasOwners);
    SetVisible(pnlTop, FPick.HasSearch);
    SetVisible(pdeCriteria, FPick.HasSearch); // or it would take what is typed in the rows
    pnlTop->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    static_cast<QVBoxLayout *>(Content()->layout())->insertWidget(0, pnlTop);
    SearchWith(pdeCriteria);
}

void TvwL::FormShow()
{
    if (FirstActivate()) {
        chkKeepListOpen->SetOnClick([this] { KeepListOpen = chkKeepListOpen->GetChecked(); });
        SetVisible(chkKeepListOpen, !FIsLookup && !Modal());
    }
    TListForm::FormShow();
    if (!FGiven.Current.isEmpty())
        viewGridSQL->SelectRow({FKind.Key}, {FGiven.Current});
    if (!Docked())
        chkKeepListOpen->SetStateWithNoEvent(!FIsLookup && (KeepListOpen || chkKeepListOpen->GetChecked()));
}

// ---- Searching

QString TvwL::SearchParameters(const QString &text) const
{
    QStringList values;
    if (FPick.HasSearch)
        values << Sql("?", OrNull(text));
    if (!FGiven.Parameters.isEmpty())
        values << FGiven.Parameters;
    if (FPick.HasOwners && pdckMyOnly->GetChecked())
        values << Sql("?", User.ID);
    return values.join(", ");
}

// A long list waits for what is to be found.
void TvwL::Search(bool asked)
{
    if (viewGridSQL->Refreshing())
        return;
    const bool showsAll = !HasSearched() && viewGridSQL->GetRowCount() > 0; // as the user has wanted it
    if (FPick.HasSearch && !FPick.HasOwners && pdeCriteria->GetEditText().isEmpty() && !showsAll) {
        if (!asked)
            ShowHeadings(SearchParameters(NobodysName));
        if (!asked || !DisplayLookupWarningForAllRowsPrompt(true))
            return pdeCriteria->SetFocus();
    }
    TListForm::mnuRefreshClick();
    const int count = viewGridSQL->GetRowCount();
    TellFound(QString("%1 %2 your search criteria")
                  .arg(FormatNumber(",0", count), count == 1 ? "entry matches" : "entries match"));
    if (count > 0 || !FPick.HasSearch)
        return viewGridSQL->setFocus();
    pdeCriteria->SetFocus(); // another try
    pdeCriteria->Box()->selectAll();
}

// A long list waits for F5, one that nobody has searched yet for that. What wasn't found may have been entered since.
bool TvwL::FollowsChanges() const
{
    constexpr int longest = 2000;
    const int count = viewGridSQL->GetRowCount();
    return IsOfSearch() && count <= longest && (count > 0 || HasSearched() || FPick.HasOwners);
}

void TvwL::RecordSaved(const QString &screenId, const QString &id)
{
    if (FollowsChanges())
        TListForm::RecordSaved(screenId, id);
}

void TvwL::CalledAgain()
{
    if (FollowsChanges())
        TListForm::CalledAgain();
}

void TvwL::EnableDisable()
{
    TListForm::EnableDisable();
    const bool anyRow = viewGridSQL->GetRowCount() > 0;
    if (FIsLookup)
        FSelectMenuItem->SetEnabled(anyRow);
    // Colleagues' matches are the administrator's matter.
    const bool isOwn = &FPick != &matches || pdckMyOnly->GetChecked() || User.IsAdministrator;
    FDelete->SetEnabled(anyRow && isOwn && HereIAm1->MayDelete() && Allows(FPick.Rights, stReadWriteChangeDelete));
    FRename->SetEnabled(anyRow && isOwn && HereIAm1->MaySave() && Allows(FPick.Rights, stReadWriteChange));
    FMail->SetEnabled(FMail->Visible() && HasAny(*viewGridSQL, "Email ?") &&
                      MayOpen(TLoader::LoadMultipleEmailCandidateForm));
    FService->SetEnabled(anyRow);
}

void TvwL::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool enter = IsEnter(key) && pdeCriteria->isAncestorOf(ActiveControl());
    if (shift == Qt::NoModifier && (key == Qt::Key_F5 || enter)) {
        key = 0;
        if (enter && HasFound())
            mnuSelectClick();
        else
            Search(true);
    } else {
        TListForm::FormKeyDown(key, shift);
    }
}

// ---- Commands

void TvwL::mnuSelectClick()
{
    if (viewGridSQL->GetRow() == 0 || !Allows(FPick.Rights))
        return;
    if (FIsLookup)
        SetModalResult(mrOk);
    else
        TListForm::mnuSelectClick();
}

// A new client is entered with all that belongs to it. A contact made out of a lookup is the one that was looked for.
void TvwL::New()
{
    if (!FIsLookup && &FPick == &customers) {
        OpenScreen(TLoader::LoadASAPCustomerForm);
        return CloseUnlessKept();
    }
    if (!FIsLookup) {
        TListForm::New();
        if (FPick.HasOwners && Showing())
            Search(false); // the new one is there
        return;
    }
    const QStringList before = Keys();
    OpenScreen(FKind.Opens, {.Key = {}, .Context = FGiven.NewOf, .Modal = true});
    Search(true);
    for (const QString &key : Keys())
        if (!before.contains(key) && viewGridSQL->SelectRow({FKind.Key}, {key}))
            return mnuSelectClick();
}

QStringList TvwL::Keys() const
{
    QStringList keys;
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
        keys << viewGridSQL->CellText(FKind.Key, row);
    return keys;
}

void TvwL::Delete()
{
    const bool match = &FPick == &matches, search = &FPick == &orderSearches;
    const QString name = match ? "Quillon Library" : search ? "Order Search" : "Vendor";
    if (viewGridSQL->GetRow() == 0 || !MayDelete(FPick.Rights) ||
        !Confirmed("You are about to remove this " + name + " entry.\nContinue with delete?"))
        return;
    const char *procedure = match ? "DELETE_QUILLON" : search ? "DELETE_ORDERSEARCH" : "DELETE_VENDOR";
    // The lock that the record's own window takes: what somebody has open can't be deleted.
    const RecordLock lock(*db1, match ? "Quillon" : search ? "OrderSearch" : "VendorAffiliated", Key());
    Act(*viewGridSQL, [&] { db1->ExecuteCommand(Sql("EXECUTE ? ?", SqlName(procedure), Key())); });
    Search(true);
}

void TvwL::Rename()
{
    if (!MayChange(FPick.Rights))
        return;
    const auto name = AskText("Rename a Quillon", "Enter a new name for this Quillon", Cell("Description"));
    if (!name || name->trimmed().isEmpty())
        return;
    Act(*viewGridSQL, [&] {
        db1->ExecuteCommand(Sql("UPDATE QuillonSearches SET QuillonDescription = ? WHERE QuillonKey = ?",
                                name->trimmed().left(50), Key()));
    });
    Search(true);
}

void TvwL::ChangeOwner()
{
    const QStringList keys = TickedValues(*viewGridSQL, "Select", FKind.Key);
    if (keys.isEmpty()) {
        Refuse("Please select the matches to assign to someone else.");
        return;
    }
    const auto owner = AskNewOwner();
    if (!owner)
        return;
    if (!Act(*viewGridSQL, viewGridSQL->TickedRows("Select"), [&] {
            for (const QString &key : keys)
                db1->ExecuteCommand(Sql("EXECUTE JexUM_UPDATE_USER_OWNER NULL, ?, ?", *owner, key));
        }))
        return;
    viewGridSQL->SetCheckbox(false, "Select"); // else the next change would take them along
    Search(true);
}

void TvwL::SendToService()
{
    const bool isContact = &FPick == &contacts;
    const QStringList keys = TickedValues(*viewGridSQL, "Select", FKind.Key),
                      names = TickedValues(*viewGridSQL, "Select", isContact ? "Contact Name" : "Division Name");
    QStringList records;
    for (int i = 0; i < keys.size(); ++i)
        records << keys[i] + '=' + names[i];
    OpenScreen(isContact ? TLoader::ZozuDudid_SendContacts : TLoader::ZozuDudid_SendDivisions, {.More = records});
    Search(false);
}

std::optional<QString> ChooseOrNew(const TListKind &kind, const QString &search)
{
    std::optional<QString> chosen;
    if (g_wq.NewWindow() < 0)
        return chosen;
    const auto list = MakeDialog<TvwL>(kind, TvwL::TLookup{}, false);
    list->pdeCriteria->SetEditText(search);
    list->OnOpen = [&](const QString &key) {
        chosen = key;
        list->SetModalResult(mrOk);
        return false;
    };
    list->ShowModal();
    return chosen;
}

std::optional<QString> ChooseQuillon(const QString &job)
{
    return ChooseOrNew(matchesForOrder, job);
}

// ---- Lookups of key fields

static FormPointer<TvwL> Choose(const TListKind &kind, const TvwL::TLookup &lookup)
{
    if (g_wq.NewWindow() < 0)
        return nullptr;
    auto list = MakeDialog<TvwL>(kind, lookup);
    return list->ShowModal() == mrOk ? std::move(list) : nullptr;
}

bool LookUpCustomer(TJexxEdit &customer, QString &name)
{
    const auto list = Choose(customers, {.Search = customer.GetEditText()});
    if (!list)
        return false;
    customer.SetEditText(list->Key());
    name = list->Cell("Customer Name");
    return true;
}

bool LookUpDivision(TJexxEdit &division, QString &customerName)
{
    const auto list = Choose(divisions, {.Search = division.GetEditText()});
    if (!list)
        return false;
    division.SetEditText(list->Key());
    customerName = list->Cell("Customer Name");
    return true;
}

bool LookUpVendor(TJexxEdit &vendor, QString &name, bool affiliatedOnly, bool deductionOnly)
{
    const auto list = Choose(
        vendors, {.Search = vendor.GetEditText(),
                  .Parameters = Sql("?, ?", affiliatedOnly ? "1" : "0", deductionOnly ? "1" : "0"),
                  .Hidden = affiliatedOnly || deductionOnly ? QStringList{"Affiliated", "Deduction"} : QStringList{}});
    if (!list)
        return false;
    vendor.SetEditText(list->Key());
    name = list->Cell("Vendor Name");
    return true;
}

bool LookUpBillingProfile(TJexxEdit &profile, TBillingProfileChoice &chosen)
{
    const auto list = Choose(profiles, {.Search = profile.GetEditText()});
    if (!list)
        return false;
    profile.SetEditText(list->Key());
    chosen = {list->Key(), list->Cell("Customer ID"), list->Cell("Customer Name"), list->Cell("Profile Description")};
    return true;
}

QString TypedBillingProfile(TJexxEdit &profile)
{
    const QString typed = profile.GetEditText();
    if (typed.toInt() > 0 && typed.size() < 8)
        profile.SetEditText(typed.rightJustified(8, u'0'));
    else if (std::ranges::any_of(typed, [](QChar c) { return c.isLetter(); }) &&
             !db1->DoesTableRowExist("CustomerBillingProfile", Sql("BillingProfileKey = ?", typed)))
        if (TBillingProfileChoice chosen; !LookUpBillingProfile(profile, chosen))
            profile.SetEditText({});
    return profile.GetEditText();
}

bool LookUpProfileOfCustomer(TJexxEdit &profile, const QString &customerId, const QString &branch)
{
    const auto list =
        Choose(profilesOfCustomer, {.Parameters = Sql("?, ?", customerId, OrNull(branch)),
                                    .NewOf = User.IsBillingEdit ? customerId : QString(), // only he can make a new one
                                    .Current = profile.GetEditText()});
    if (list)
        profile.SetEditText(list->Key());
    return bool(list);
}

bool LookUpContact(TJexxEdit &contact)
{
    const auto list = Choose(contacts, {.Search = {}});
    if (list)
        contact.SetEditText(list->Key());
    return bool(list);
}

bool LookUpContact(const QString &customerId, const QString &divisionId, TContactChoice &chosen)
{
    const auto list =
        Choose(contactsOfRecord,
               {.Parameters = Sql("NULL, NULL, ?, ?, ?", OrNull(customerId), OrNull(divisionId), OrNull(chosen.Key)),
                .NewOf = divisionId,
                .Current = chosen.Key});
    if (!list)
        return false;
    const QString name = list->Cell("Name"); // last name, first name
    chosen = {list->Key(),
              name.contains(", ") ? name.section(", ", 1) + ' ' + name.section(", ", 0, 0) : name,
              DigitsOnly(list->Cell("Phone")),
              DigitsOnly(list->Cell("Extension")),
              DigitsOnly(list->Cell("Facsimile")),
              list->Cell("Email Address")};
    return true;
}

bool LookUpPastEmployer(const QString &employeeId, TJexxEdit &employer, QString &name)
{
    const auto list = Choose(pastEmployers, {.Parameters = Sql("?", employeeId), .Current = employer.GetEditText()});
    if (!list)
        return false;
    employer.SetEditText(list->Key());
    name = list->Cell("Company Name");
    return true;
}

bool LookUpWorksiteSupplement(const QString &customerId, QString &supplementId, QString &description)
{
    const auto list = Choose(supplements, {.Parameters = Sql("?", customerId)});
    if (!list)
        return false;
    supplementId = list->Key();
    description = list->Cell("Description");
    return true;
}
