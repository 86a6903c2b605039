#include "controls/Hooks.h"
#include "controls/SampleScreen.h"
#include "controls/captions/CustomLabels.h"
#include "controls/fields/GLControls.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexGLAccountCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/ContextBrowser.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/Visual.h"
#include "foundation/database/SqlText.h"
#include "support/AgencyTest.h"
#include "support/Printers.h"

#include <QLabel>

class FieldsOnDatabase : public AgencyTest
{
};

// Every list that a screen can ask for answers from the agency's own tables.
TEST_F(FieldsOnDatabase, FillsEveryList)
{
    const QStringList filled{"IO_HISTORYEVENT",
                             "IO_HISTORYEVENT_NOHC",
                             "PR_TAX_GROUP_ALL",
                             "PR_TAX_GROUP_ALL_COMBINED",
                             "PR_TAX_GROUP_COMBINED",
                             "ONBOARDING_STATUS_CODES",
                             "CODEPAYBILL",
                             "CODESICK",
                             "CODEVACATION",
                             "CODEGEOSTATE",
                             "CFG_BRANCHPROFILE",
                             "CFG_USERPROFILE_ACTIVE",
                             "CFG_UserProfile Funding",
                             "CFG_USERPROFILE",
                             "IO_INTERVIEWCATEGORY",
                             "GL_ACCOUNT_CATEGORY",
                             "GL_ACCOUNT",
                             "GL_JOURNAL_TYPE",
                             "BATCH_TYPE",
                             "GL_BATCH_STATUS",
                             "DAYOFWEEK",
                             "PR_DEDUCTION_CLASSIFICATION",
                             "PR_TAX_GROUP",
                             "CODEPRCHECKHANDLING_VISIBLE_ONLY",
                             "CODEPRFILINGFED_W42019",
                             "CODEPRFILINGFED_W42020",
                             "IMPORT_TC_PAYCODE_FORMAT",
                             "CodePayBillHourlyTypesOnlyPlus",
                             "io_employeestatus"};
    const QStringList others{"ADMINISTRATIVE_PROCESSES",
                             "CONTACTEVENTMASTER",
                             "JOBBILLCODE",
                             "CODEPAYBILLWITHOCCURRENCES",
                             "WCCODE",
                             "CODEFIPS",
                             "PR_GREENSHADES_OPTION",
                             "GL_CORPORATION",
                             "GL_DEPARTMENT",
                             "GL_CHECKBOOK",
                             "GL_CHECKBOOK DD",
                             "GL_BATCH_FREQUENCY",
                             "AR_DISTRIBUTION_TYPE",
                             "AR_DISCOUNT_TYPE",
                             "PR_DEDUCTION_EMPLOYEE_ARREARS",
                             "PR_DEDUCTION",
                             "PR_DEDUCTION_CALCULATION",
                             "COMPANY",
                             "SS_REPORT",
                             "HISTORYTEMPLATE",
                             "AR_INVOICE_DELIVERY_METHODS",
                             "CODEVACATION_ACTIVE_ONLY",
                             "CODESICK_ACTIVE_ONLY",
                             "CodePRLocal",
                             "CodePayBillNoACAFee",
                             "CodePayBillHourlyTypesOnlyBrevane",
                             "VacSickPayoutCodes",
                             "portal_site"};
    for (const QString &table : filled + others) {
        TJexCombo combo;
        combo.SetCodes(table, ioCodeDescription);
        combo.SetKeyType(table.startsWith("IO_HISTORYEVENT") ? "GEN" : "41");
        EXPECT_FALSE(Raises([&] { combo.FillCombo(); })) << QString("%1: %2").arg(table, TakeShown()).toStdString();
        EXPECT_TRUE(combo.Count() > 0 || others.contains(table)) << table.toStdString() << " is empty";
    }
    for (const char *table : {"GL_POSTING_DEFAULT", "GL_CHECKBOOK_CATEGORY", "BATCH_TYPE", "io_employeestatus",
                              "AccountingSummaryAdjustmentReasons"}) {
        TJexCombo combo;
        combo.SetCodes(table, ioDescription);
        EXPECT_FALSE(Raises([&] { combo.FillCombo(); })) << QString("%1: %2").arg(table, TakeShown()).toStdString();
    }
}

TEST_F(FieldsOnDatabase, ShowsACodeThatIsNoLongerOffered)
{
    TJexCombo combo;
    combo.SetCodes("JobBillCode", ioCodeDescription);
    db1->ExecuteCommand("UPDATE JobBillCode SET IsVisible = 0 WHERE Billing_Code = 'RECEP'");
    combo.FillCombo();
    LoadCombo(combo, "RECEP");
    EXPECT_EQ(combo.GetEditText(), "RECEP - Receptionist");
}

// What such a form has needed before is asked for with one question.
TEST_F(FieldsOnDatabase, AFormHasItsListsAsTheyAreNow)
{
    auto *form = MakeForm<TfrmSample>();
    TJexCombo &field = *form->pdcbClassification;
    db1->ExecuteCommand("CREATE TABLE OwnCodes (Code nvarchar(10), Description nvarchar(30)) "
                        "INSERT OwnCodes VALUES ('A', 'One')");
    field.SetCodes("OwnCodes", ioCodeDescription);
    GetCombos(form);
    EXPECT_EQ(field.GetItems(), QStringList({"A - One"}));
    db1->ExecuteCommand("INSERT OwnCodes VALUES ('B', 'Two')");
    GetCombos(form);
    EXPECT_EQ(field.GetItems(), QStringList({"A - One", "B - Two"}));
    db1->ExecuteCommand("DROP TABLE OwnCodes");
    field.SetCodes("CodeEmployeeClassification", ioCodeDescription);
    EXPECT_FALSE(Raises([&] { GetCombos(form); }));
    EXPECT_TRUE(field.GetItems().contains("TMP - Temporary"));
}

TEST_F(FieldsOnDatabase, LoadsARecordAndKnowsItsChanges)
{
    auto *form = MakeForm<TfrmSample>();
    form->pdcbClassification->SetCodes("CodeEmployeeClassification", ioCodeDescription);
    SetJexPanelDatabase(form, db1);
    GetCombos(form);
    form->Show();
    const QString id = db1->ExecuteCommand("SELECT MIN(EMPLOYEE_ID) FROM EmployeeMaster");
    // Columns of other tables are left out of the statement.
    const QString statement = JexPanelFieldNames(form, "employeemaster", Sql("EMPLOYEE_ID = ?", id), true, {}, db1);
    EXPECT_FALSE(GetFields(statement, id, form));
    EXPECT_EQ(form->pdeLName->GetEditText(),
              db1->ExecuteCommand(Sql("SELECT Last_Name FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", id)));
    EXPECT_EQ(form->pdcbClassification->GetSQLText(),
              "'" + db1->ExecuteCommand(Sql("SELECT Classification FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", id)) +
                  "'");
    ClearChanges(form);
    EXPECT_FALSE(AnyChangesInsertModeOnly(form));
    Type(form, "pdeLName", "O'Hara");
    EXPECT_TRUE(AnyChanges(form));
    db1->ExecuteCommand(form->pdeLName->UpdateStatement(Sql("EMPLOYEE_ID = ?", id)));
    EXPECT_FALSE(GetFields(statement, id, form));
    EXPECT_EQ(form->pdeLName->GetEditText(), "O'Hara");
    EXPECT_TRUE(GetFields(QString(statement).replace(id, "NOBODY"), id, form));
    EXPECT_EQ(form->pdeLName->GetEditText(), QString());
}

TEST_F(FieldsOnDatabase, ChecksKeysWhenTheyAreLeft)
{
    auto *form = new TForm;
    auto *key = form->Own<TJexxEditKey>("pdeCustomer");
    auto *name = form->Own<QLabel>("lblCustomer");
    auto *next = form->Own<TJexxEdit>("pdeNext");
    Page page(form);
    page.Add(key, "Customer").Lookup([] {}, "CustomerMaster");
    page.Add(name);
    page.Add(next, "Next");
    key->ValidationErrorMessage = "There is no such customer.";
    key->SetDisplayLabel(name);
    FinishMaking(form);
    form->Show();

    const auto customer =
        db1->GetRows("SELECT TOP 1 CUSTOMER_ID, Customer_Name FROM CustomerMaster ORDER BY 1").first();
    Type(key, QString::number(customer[0].toInt()));
    Press(Qt::Key_Tab);
    EXPECT_EQ(name->text(), customer[1]);
    EXPECT_EQ(key->GetEditText(), customer[0]);
    Type(key, "nobody");
    Press(Qt::Key_Tab);
    EXPECT_EQ(TakeMessages(), "There is no such customer.");
    EXPECT_EQ(key->GetEditText(), customer[0]);
    EXPECT_TRUE(key->GetEdt()->hasFocus());
}

TEST_F(FieldsOnDatabase, KnowsTheRecordsOfAllKeys)
{
    TJexxEditKey key;
    for (const char *table : {"IO_DOTCode",
                              "IO_IndustryCode",
                              "IO_SOCCode",
                              "IO_Skill",
                              "IO_Credential",
                              "IO_AssignmentRequirements",
                              "CustomerMaster",
                              "DivisionMaster",
                              "ContactMaster",
                              "OrderMaster",
                              "ORDERMASTER-DESCRIPTION",
                              "ORDERMASTER-CUST/DIV/DESC",
                              "EmployeeMaster",
                              "EMPLOYEEMASTER-NAME",
                              "EMPLOYEEMASTER-LASTNAMEFIRST",
                              "CustomerBillingProfile",
                              "WorksiteSupplement",
                              "EmployeePastEmployer",
                              "EMPLOYEEPASTEMPLOYER-NAME",
                              "OrderAssignment",
                              "ORDERASSIGNMENT-CUSTOMERNAME",
                              "ORDERASSIGNMENT-EMPLOYEENAME",
                              "JobBillCode",
                              "VendorAffiliated",
                              "SomethingElse"}) {
        key.SetLookupTableName(table);
        key.SetEditText("no'body");
        EXPECT_FALSE(Raises([&] { EXPECT_FALSE(key.IsValidKey()) << table; })) << table << TakeShown().toStdString();
    }
    key.SetLookupTableName("ORDERMASTER-CUST/DIV/DESC");
    key.SetEditText(db1->ExecuteCommand("SELECT MIN(ORDER_ID) FROM OrderMaster"));
    EXPECT_TRUE(key.IsValidKey());
    EXPECT_TRUE(key.KeyDescription().contains(" / ")) << key.KeyDescription().toStdString();
}

TEST_F(FieldsOnDatabase, KeepsCustomisedCaptions)
{
    TJexCustomLabelList labels;
    labels.SetGroupName("Front Desk");
    labels.AddLabel("frmEmpMaster", "pdeFName", {.Caption = "\"Jo\",\"Al\"", .Colour = Qt::red, .Required = true});
    labels.SetPassword("Vier&Acht");
    labels.WriteJexScreenLabels(*db1);
    TJexCustomLabelList other;
    other.SetGroupName("Front Desk");
    other.ReadJexScreenLabels(*db1);
    other.ReadFromFile(db1);
    const TCustomLabel *label = other.InstanceLabel("frmEmpMaster_2", "pdefname");
    ASSERT_TRUE(label);
    EXPECT_EQ(label->Caption, "\"Jo\", \"Al\"");
    EXPECT_EQ(label->Colour, QColor(Qt::red));
    EXPECT_TRUE(label->Required);
    labels.AddLabel("frmEmpMaster", "pdeLName", {.Caption = "Family Name"}); // by two administrators
    labels.WriteJexScreenLabels(*db1);
    other.DeleteLabel("frmEmpMaster", "pdeFName");
    other.WriteJexScreenLabels(*db1);
    other.ReadFromFile(db1);
    EXPECT_EQ(other.Count(), 1);
    EXPECT_TRUE(other.InstanceLabel("frmEmpMaster", "pdeLName"));
    EXPECT_TRUE(other.PasswordMatches(*db1, "Vier&Acht"));
    EXPECT_FALSE(other.PasswordMatches(*db1, "Vier"));
    other.SetPassword({}); // takes the protection away
    other.WriteJexScreenLabels(*db1);
    EXPECT_TRUE(other.PasswordMatches(*db1, ""));
    labels.SetPassword("Neun"); // which the other doesn't know of
    labels.WriteJexScreenLabels(*db1);
    other.AddLabel("frmEmpMaster", "pdeFName", {.Caption = "First"});
    other.WriteJexScreenLabels(*db1);
    EXPECT_TRUE(labels.PasswordMatches(*db1, "Neun"));

    // Custom fields have a name for everybody.
    db1->ExecuteCommand("INSERT INTO JexCustomFieldDefinitions (ComponentID) VALUES ('EM01000010'), ('EM01000020') "
                        "INSERT INTO JexScreenLabels (ScreenName, FieldName, Caption, LabelGroup) "
                        "VALUES ('frmEmpMaster', 'EM01000010', '{Jacket}', NULL), "
                        "('frmEmpMaster', 'EM01000020', '{Shoes}', NULL), "
                        "('frmEmpMaster', 'EM01000020', '{Boots}', 'Front Desk')");
    labels.ReadJexScreenLabels(*db1);
    labels.ReadFromFile(db1);
    EXPECT_EQ(labels.InstanceLabel("frmEmpMaster", "EM01000010")->Caption, "Jacket");
    EXPECT_EQ(labels.InstanceLabel("frmEmpMaster", "EM01000020")->Caption, "Boots");
    db1->ExecuteCommand(
        "INSERT INTO JexCustomFieldDefinitions (ComponentID, ComponentType) VALUES ('EM01000030', '3')");
    labels.AddLabel("frmEmpMaster", "EM01000030", {.Required = true}); // no name yet
    labels.WriteJexScreenLabels(*db1);
    labels.AddLabel("frmEmpMaster", "EM01000030", {.Caption = "Gloves", .Required = true});
    labels.AddLabel("frmEmpMaster", "EM01000020", {.Caption = "Clogs"});
    labels.WriteJexScreenLabels(*db1);
    other.SetGroupName("");
    other.ReadJexScreenLabels(*db1);
    other.ReadFromFile(db1);
    EXPECT_EQ(other.InstanceLabel("frmEmpMaster", "EM01000020")->Caption, "Shoes");
    ASSERT_TRUE(other.InstanceLabel("frmEmpMaster", "EM01000030"));
    EXPECT_EQ(other.InstanceLabel("frmEmpMaster", "EM01000030")->Caption, "Gloves");
    EXPECT_FALSE(other.InstanceLabel("frmEmpMaster", "EM01000030")->Required);
}

TEST_F(FieldsOnDatabase, KeepsTheAgencysColours)
{
    TJexVisual colours;
    colours.ReadColors();
    colours.FEmployeeColor = QColor(1, 2, 3);
    colours.WriteColors();
    TJexVisual again;
    again.ReadColors();
    EXPECT_EQ(again.FEmployeeColor, QColor(1, 2, 3));
    EXPECT_EQ(TJexVisual::JexColorToString(QColor(238, 238, 238)), "0xEEEEEE");
}

TEST_F(FieldsOnDatabase, BrowsesTheRecordsAroundAnAssignment)
{
    TJexLabelContextBrowser browser;
    browser.SetDatabase(db1);
    browser.SetKey(ctAssignment, db1->ExecuteCommand("SELECT MIN(ASSIGNMENT_ID) FROM OrderAssignment"));
    browser.DBPopulate({}, {}, {}, {});
    EXPECT_EQ(browser.GetKey(ctEmployee),
              db1->ExecuteCommand(Sql("SELECT EMPLOYEE_ID FROM OrderAssignment WHERE ASSIGNMENT_ID = ?",
                                      browser.GetKey(ctAssignment))));
    browser.JexTrackContext = false;
    browser.SetShowHistory(true);
    browser.SetContextSelected(ctOrderCareer); // without a key: the nearest before it
    EXPECT_EQ(browser.ContextSelected(), ctAssignment);
    browser.SetContextSelected(ctEmployee);
    browser.resize(610, 190);
    browser.show();
    Serve();
    SavePicture(&browser, "context-browser");
}

TEST_F(FieldsOnDatabase, PostsToTheDefaultAccountUntilAnotherIsChosen)
{
    const QStringList accounts = db1->GetOneColumn("SELECT TOP 2 Account FROM GL_ACCOUNT ORDER BY Account", 1);
    db1->ExecuteCommand(Sql("UPDATE GL_POSTING_DEFAULT SET Account = ? WHERE posting_id = 'CM-CHECKING'", accounts[0]));
    auto *form = new TForm;
    auto *before = form->Own<TJexxEdit>("pdeBefore");
    auto *account = form->Own<TJexGLAccountCombo>("cbAccount");
    Page page(form);
    page.Add(before, "Before");
    page.Add(account, "Account", "Account");
    FinishMaking(form);
    account->SetDatabase(db1);
    account->FillCombo();
    account->SetPostingID("CM-CHECKING");
    form->Show();
    EXPECT_EQ(account->GetDefaultCode(), accounts[0]);
    EXPECT_EQ(account->GetSQLText(), "NULL");
    Serve();
    before->SetFocus();
    Press(Qt::Key_Tab);
    EXPECT_TRUE(account->DefaultLabel()->hasFocus());

    Replace(ControlHooks::OverrideGLAccount,
            [&](TJexGLAccountCombo &field) { field.SetItemIndex(field.IndexOfCode(accounts[1])); });
    Click(account->DefaultLabel());
    EXPECT_EQ(account->GetSQLText(), accounts[1]);
    SavePicture(form, "account");
    account->SelectCode(accounts[0]); // the default again
    EXPECT_EQ(account->GetSQLText(), "NULL");
}

TEST_F(FieldsOnDatabase, GivesSubaccountsTheirLength)
{
    db1->ExecuteCommand("UPDATE GL_CONFIGURATION SET subaccount_length = 3");
    auto *form = new TForm;
    auto *field = form->Own<TJexxEdit>("pdeSubaccount1"), *next = form->Own<TJexxEdit>("pdeOther");
    Page page(form);
    page.Add(field, "Subaccount");
    page.Add(next, "Other");
    FinishMaking(form);
    InitializeGLControls(*form, *db1);
    form->Show();
    const std::pair<const char *, const char *> cases[] = {{"7", "007"}, {"1a2", "012"}, {"0", ""}, {"", ""}};
    for (const auto &[typed, kept] : cases) {
        Type(field, typed);
        next->SetFocus();
        EXPECT_EQ(field->GetEditText(), QString(kept)) << typed;
    }
}
