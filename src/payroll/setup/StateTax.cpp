// "State Tax Setup": what the companies pay in a state. The accounts of a tax are the state's, its rates and the
// employer's number each company's own.
#include "controls/fields/GLControls.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexGLAccountCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/GLConfiguration.h"
#include "payroll/setup/Setup.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/ElementGrid.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QTabBar>

void StampSTEToClassicTaxLimits()
{
    if (!UsingSTEEngine(*db1))
        return;
    if (const QStringList lines = db1->GetOneColumn("EXECUTE STE_LIMITS_STAMP", 1); !lines.isEmpty())
        db1->ExecuteCommand(lines.join(u'\n'));
}

namespace
{
// A tax with the beginning of its columns.
struct Tax {
    const char *Tab, *Title, *Prefix;
    bool HasExpense, HasPayable, HasRates, HasNumber;
};
constexpr Tax Taxes[] = {{"SIT", "State Income Tax", "SIT", false, true, false, true},
                         {"SUI", "State Unemployment Insurance", "SUI", true, true, true, true},
                         {"SDI", "State Disability Insurance", "SDI", true, true, true, true},
                         {"Other 1", "State Optional Tax 1", "SOP1", true, true, true, true},
                         {"Other 2", "State Optional Tax 2", "SOP2", true, true, true, true},
                         {"Other 3", "State Optional Tax 3", "SOP3", true, true, true, true},
                         {"FUTA", "Federal Unemployment Tax", "FUTA", false, false, true, false}};
constexpr int MagMedia = int(std::size(Taxes)); // the tab behind them

Decimal Number(const QString &cell)
{
    return Decimal::FromText(QString(cell).remove(u',').remove(u'$')).value_or(0);
}

// What one company pays. It is written into the list; the state's screen stores it.
class TfrmBrevaneStateTaxEdit : public TBaseOKCancelForm
{
public:
    TfrmBrevaneStateTaxEdit(const Tax &tax, const QString &state, TJexGridSQL &companies)
        : FTax(tax), FState(state), FCompanies(companies)
    {
        SetScreenID("EX11");
        SetTitle(tax.Title);
        mnuMain->SaveMenu()->SetCaption("OK");
    }
    void Design() override;
    void FormShow() override;

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    // An empty column of the list: the tax has no such value.
    struct Rate {
        TJexNumEdit *Field;
        const char *Column;
    };
    const Tax &FTax;
    const QString FState;
    TJexGridSQL &FCompanies;
    TJexxEdit *pdeEmployerID = Own<TJexxEdit>("pdeEmployerID");
    std::vector<Rate> FRates;
};

void TfrmBrevaneStateTaxEdit::Design()
{
    resize(Scaled(580, this), Scaled(340, this));
    Page page(Content());
    page.New<QLabel>("lblState", "State:  " + FState);
    page.New<QLabel>("lblCompany", "Company:  " + FCompanies.CellText("Company") + " - " + FCompanies.CellText("Name"));
    page.Add(pdeEmployerID, "&Employer Identification Number").Length(25);
    SetEnabled(pdeEmployerID, FTax.HasNumber);
    if (!FTax.HasRates)
        return;
    // The tax engine knows limits and most rates itself.
    const bool engine = UsingSTEEngine(*db1), isSUI = qstrcmp(FTax.Prefix, "SUI") == 0,
               isSDI = qstrcmp(FTax.Prefix, "SDI") == 0;
    for (const char *party : {"Employer", "Employee"}) {
        const bool byEmployee = qstrcmp(party, "Employee") == 0, pays = !byEmployee || FTax.HasNumber;
        Page &group = page.Group(QString(" %1 ").arg(party));
        const auto add = [&](const char *what, const char *caption, bool allowed) {
            TJexNumEdit *field = group.New<TJexNumEdit>(QString("pdnum") + party + what, caption).Width(110);
            SetEnabled(field, pays && allowed);
            FRates.push_back({field, byEmployee ? (*what == 'R' ? "Employee Rate" : "Employee Limit")
                                                : (*what == 'R' ? "Employer Rate" : "Employer Limit")});
            return field;
        };
        TJexNumEdit *rate = add("Rate", engine && isSDI && byEmployee ? "Override Rate (%)" : "Rate (%)",
                                !engine || !isSUI || !byEmployee);
        Field(rate).Kind(ntFloat).Rounding(To00001).Format(",0.00000;-,0.00000").Length(10);
        add("Limit", "Limit ($)", !engine || !(isSUI || isSDI))->SetDisplayFormat("$,0.00;($,0.00)");
    }
}

void TfrmBrevaneStateTaxEdit::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdeEmployerID->setLEditText(FCompanies.CellText("Employer ID"));
    for (const Rate &rate : FRates)
        rate.Field->SetLValue(Number(FCompanies.CellText(rate.Column)));
    if (FTax.HasNumber && (FRates.empty() || pdeEmployerID->GetEditText().isEmpty()))
        pdeEmployerID->SetFocus();
    else
        FRates.front().Field->SetFocus();
}

bool TfrmBrevaneStateTaxEdit::MayBeSaved()
{
    for (const Rate &rate : FRates) {
        const bool isRate = QByteArray(rate.Column).endsWith("Rate");
        if (isRate && (rate.Field->GetValue().IsNegative() || rate.Field->GetValue() > Decimal(100)))
            return Refuse("A rate must be a percentage from 0 to 100.", rate.Field);
        if (!isRate && rate.Field->GetValue().IsNegative())
            return Refuse("A limit must be zero or greater.", rate.Field);
    }
    return true;
}

bool TfrmBrevaneStateTaxEdit::Save()
{
    if (FTax.HasNumber)
        FCompanies.SetCellText("Employer ID", pdeEmployerID->GetEditText());
    for (const Rate &rate : FRates)
        FCompanies.SetCellText(rate.Column, rate.Field->GetEditText());
    return true;
}

class TfrmBrevaneStateTax : public TSetupForm
{
public:
    TfrmBrevaneStateTax() : TSetupForm("EX11", "State Tax Setup", "GRID_LIST_StateTaxCode", "State")
    {
        FAdd->SetVisible(false); // the states are there
        FDelete->SetVisible(false);
        AddExpandCommand();
    }
    void FormCreate() override
    {
        TSetupForm::FormCreate();
        InitializeGLControls(*this, *db1);
    }
    void FormShow() override;
    bool ChangesMade() override;

    QTabBar *tabTaxes = Own<QTabBar>("tabTaxes");
    QLabel *lblTitle = Own<QLabel>("lblTitle");
    QWidget *pnlTax = Own<QWidget>("pnlTax"), *pnlAccounts = Own<QWidget>("pnlAccounts"),
            *pnlMagMedia = Own<QWidget>("pnlMagMedia");
    TJexxEdit *pdeState = Own<TJexxEdit>("pdeState");
    TJexGridSQL *gridCompanies = Own<TJexGridSQL>("gridCompanies");
    TJexButton *btnEditCompany = Own<TJexButton>("btnEditCompany");
    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup");
    TJexCheckbox *pdckShowAdvanced = Own<TJexCheckbox>("pdckShowAdvanced");
    TElementGrid *gridMagMedia = Own<TElementGrid>("gridMagMedia");

protected:
    void DesignRecord(QWidget *place) override;
    void Loaded() override;
    void ShowMode() override;
    // A missing reporting value can only be entered on its own tab.
    bool MayBeSaved(int) override
    {
        return Shown() ||
               gridMagMedia->Check(
                   "The value you entered for element tag %1 can only be 50 characters long. Please correct as needed. ");
    }
    void SaveRelated(int) override;
    QString DeleteQuestion() const override { return {}; }
    void DeleteRecord() override {}

private:
    const Tax *Shown() const
    {
        return tabTaxes->currentIndex() < MagMedia ? &Taxes[tabTaxes->currentIndex()] : nullptr;
    }
    void ShowAccounts();
    void TabChosen();
    void EditCompany();
    QStringList Companies() const
    {
        QStringList rows;
        for (int row = 1; row <= gridCompanies->GetRowCount(); ++row)
            rows << gridCompanies->RowAsString(row);
        rows.sort(); // the user may have them in another order since
        return rows;
    }
    void LoadElements();
    // A field of the accounts, with what follows the tax in its column.
    struct Account {
        TJexPanel *Field;
        const char *Column;
        bool OfExpense;
    };
    std::vector<Account> FAccounts;
    TJexxEdit *FPrettyCode = nullptr;
    QStringList FCompanies; // as they were loaded
    QString FElementsOf;    // the company whose reporting values are shown
};

// ---- Design

void TfrmBrevaneStateTax::DesignRecord(QWidget *place)
{
    resize(Scaled(MAX_FORM_WIDTH, this), Scaled(620, this));
    Page page(place);
    page.Add(tabTaxes);
    page.Add(lblTitle, " ");
    const bool engine = UsingSTEEngine(*db1);
    for (const Tax &tax : Taxes) {
        const int tab = tabTaxes->addTab(engine && qstrcmp(tax.Prefix, "SUI") == 0 ? "SUTA" : tax.Tab);
        tabTaxes->setTabVisible(tab, !engine || qstrncmp(tax.Tab, "Other", 5) != 0);
    }
    tabTaxes->addTab("Mag Media");

    Page &tax = page.Panel(pnlTax);
    Page &accounts = tax.Panel(pnlAccounts);
    accounts.Table("PR_STATE_US");
    for (const auto &[caption, column, expense] :
         {std::tuple("Expense ", "_expense_", true), std::tuple("Payable ", "_payable_", false)}) {
        const QString name = QString(column).remove(u'_'), label = caption;
        auto *account = Own<TJexGLAccountCombo>(("pdcb" + name + "account").toLatin1().constData());
        auto *subaccount = Own<TJexxEdit>(("pde" + name + "subaccount").toLatin1().constData());
        accounts.Add(account, label + "Account", "state_us").Width(240);
        accounts.Add(subaccount, label + "Subaccount", "state_us").Null().Width(96);
        FAccounts.push_back({account, expense ? "_expense_account" : "_payable_account", expense});
        FAccounts.push_back({subaccount, expense ? "_expense_subaccount" : "_payable_subaccount", expense});
    }
    FPrettyCode = accounts.New<TJexxEdit>("pdePrettyCode", "SOP Pretty Code", "state_us").Length(8).Null();
    accounts.Unseen(pdeState, "state_us").NotSaved();
    Page &companies = tax.Group(" Company ");
    companies.Add(gridCompanies);
    companies.Add(btnEditCompany, "&Edit...").Hint("Edit the settings for the current company").OnClick([this] {
        EditCompany();
    });
    gridCompanies->SetSortAllowed(false); // rows that are edited keep their places
    gridCompanies->OnDblClick = [this] { EditCompany(); };

    Page &media = page.Panel(pnlMagMedia);
    media.Add(pdcbTaxGroup, "Tax Group").Codes("PR_TAX_GROUP").NoClear().Width(260).OnClick([this] {
        gridMagMedia->ShowOthers([this] { LoadElements(); }, [this] { pdcbTaxGroup->SelectCode(FElementsOf); });
    });
    media.Add(pdckShowAdvanced, "&Show Advanced Items").OnClick([this] {
        gridMagMedia->ShowAdvanced(*pdckShowAdvanced, [this] { LoadElements(); });
    });
    media.Add(gridMagMedia);
    viewGridSQL->OnSQLDone = [this] { ShowAccounts(); };
    FParts.push_back({.Table = "PR_STATE_US", .Fields = pnlAccounts, .Key = [this] {
                          return TTableRecord{{"state_us", FKey}};
                      }});
    On(tabTaxes, &QTabBar::currentChanged, [this] {
        TabChosen();
        LoadRecord();
    });
}

// ---- Loading

void TfrmBrevaneStateTax::FormShow()
{
    StampSTEToClassicTaxLimits();
    pdcbTaxGroup->SetItemIndex(0);
    TabChosen();
    TSetupForm::FormShow();
}

// The list has the accounts of all taxes, as the ledger writes them.
void TfrmBrevaneStateTax::ShowAccounts()
{
    for (const Tax &tax : Taxes)
        for (const Account &account : FAccounts) {
            const QByteArray column = QByteArray(tax.Prefix).toLower() + account.Column;
            if (!(account.OfExpense ? tax.HasExpense : tax.HasPayable))
                continue;
            const TEnumGLSegmentType type = column.endsWith("subaccount") ? stSubaccount : stAccount;
            for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
                viewGridSQL->SetCellText(
                    column, GLConfiguration.DisplayedSegment(viewGridSQL->CellText(column, row), type), row);
        }
}

// One set of fields serves all taxes: it is bound to the columns of the chosen one.
void TfrmBrevaneStateTax::TabChosen()
{
    const Tax *tax = Shown();
    const QString prefix = tax ? QString(tax->Prefix).toLower() : QString();
    const auto bind = [&](TJexPanel *field, const QString &column, bool used) {
        field->SetJexTColumn(used ? prefix + column : QString());
        field->A_IncludeWhenSave = used;
        SetVisible(field, used);
    };
    for (const Account &account : FAccounts) {
        const bool used = tax && (account.OfExpense ? tax->HasExpense : tax->HasPayable);
        bind(account.Field, account.Column, used);
        if (auto *ledger = dynamic_cast<TJexGLAccountCombo *>(account.Field); ledger && used)
            ledger->SetPostingID(QString("PR-") + tax->Prefix + (account.OfExpense ? "-DR" : "-CR"));
    }
    bind(FPrettyCode, "_prettycodename", prefix.startsWith("sop"));
    SetVisible(pnlTax, tax);
    SetVisible(pnlMagMedia, !tax);
    const bool isSUTA = tax && qstrcmp(tax->Prefix, "SUI") == 0 && UsingSTEEngine(*db1);
    lblTitle->setText(isSUTA ? "State Unemployment Tax Act" : tax ? tax->Title : "Mag Media");
    if (tax)
        gridCompanies->SetJexSQLProcedure(tax->HasRates ? "GRID_SETUP_STATE_RATES" : "GRID_SETUP_STATE_SIT");
}

void TfrmBrevaneStateTax::Loaded()
{
    if (const Tax *tax = Shown()) {
        gridCompanies->SetJexSQLParameters(tax->HasRates ? Sql("?, ?", FKey, tax->Prefix) : Sql("?", FKey));
        gridCompanies->RefreshSQL();
        FCompanies = Companies();
    }
    LoadElements();
}

void TfrmBrevaneStateTax::LoadElements()
{
    FElementsOf = pdcbTaxGroup->GetCDCode();
    gridMagMedia->Load(Sql("EXECUTE GRID_MAGMEDIA_PRTAXSTATE ?, ?, ?", pdcbTaxGroup->GetCDCode(), FKey,
                           pdckShowAdvanced->GetChecked()));
}

void TfrmBrevaneStateTax::ShowMode()
{
    tabTaxes->setEnabled(Browsing());
    gridCompanies->setEnabled(!Browsing());
    gridMagMedia->SetEditing(!Browsing());
    SetEnabled(btnEditCompany, !Browsing() && gridCompanies->GetRowCount() > 0);
}

void TfrmBrevaneStateTax::EditCompany()
{
    if (!Browsing() && Shown() && gridCompanies->GetRow() > 0)
        OpenModalInQueue<TfrmBrevaneStateTaxEdit>([](auto &) {}, *Shown(), FKey + " - " + viewGridSQL->CellText("Name"),
                                                  *gridCompanies);
}

// ---- Saving

bool TfrmBrevaneStateTax::ChangesMade()
{
    return !Browsing() &&
           (TSetupForm::ChangesMade() || gridMagMedia->Changed() || (Shown() && Companies() != FCompanies));
}

void TfrmBrevaneStateTax::SaveRelated(int)
{
    gridMagMedia->Write("PR_GREENSHADES_STATE", {{"PRTaxGroupKey", pdcbTaxGroup->GetCDCode()}, {"StateCode", FKey}});
    const Tax *tax = Shown();
    if (!tax)
        return;
    const QString prefix = tax->Prefix;
    for (int row = 1; row <= gridCompanies->GetRowCount(); ++row) {
        if (FCompanies.contains(gridCompanies->RowAsString(row)))
            continue; // a colleague may have changed that company
        const auto cell = [&](const char *column) { return gridCompanies->CellText(column, row); };
        QStringList changes;
        if (!tax->HasRates)
            changes << Sql("IsActive = ?, IsVisible = ?, HaveNexus = ?", cell("Active") == u"1",
                           cell("Visible") == u"1", cell("Nexus") == u"1");
        if (tax->HasNumber)
            changes << prefix + Sql("Account = ?", OrNull(cell("Employer ID")));
        if (tax->HasNumber && tax->HasRates && !cell("Employer ID").isEmpty())
            changes << "IsActive = CASE WHEN " + prefix + // who opens an account pays there
                           Sql("Account = ? THEN IsActive ELSE 1 END", cell("Employer ID"));
        if (tax->HasRates)
            for (const auto &[party, name] : {std::pair("M", "Employer"), std::pair("E", "Employee")})
                changes << party + prefix + Sql("Rate = ?", Number(cell((QByteArray(name) + " Rate").constData()))),
                    changes << party + prefix +
                                   Sql("Limit = ?", Number(cell((QByteArray(name) + " Limit").constData())));
        db1->ExecuteCommand("UPDATE PR_TAX_STATE SET " + changes.join(", ") +
                            Sql(" WHERE PRTaxGroupKey = ? AND StateCode = ?", cell("Company"), FKey));
    }
}

const ScreenEntered Entered{{.Loader = TLoader::LoadStateTaxSetup,
                             .ScreenID = "EX11",
                             .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmBrevaneStateTax>([](auto &) {}); },
                             .Sample = {.Modal = true},
                             .Needs = SeesPay}};
} // namespace
