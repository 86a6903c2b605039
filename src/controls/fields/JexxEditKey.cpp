#include "controls/fields/JexxEdit.h"

#include "foundation/database/Database.h"
#include "foundation/user/HereIAm.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Messages.h"

#include <QLabel>
#include <QLineEdit>
#include <array>

QString CurrentUserID;

namespace
{
// Where the record of a key stands, by the field's lookup table.
struct KeyRecord {
    const char *lookup;
    const char *context;
    const char *securityTable;
    const char *description;
    const char *source;
    const char *key;
};

constexpr char EmployeeNameFirst[] = "RTRIM(First_Name) + ' ' + RTRIM(Middle_Name) + ' ' + RTRIM(Last_Name)";
constexpr char EmployeeNameLast[] = "RTRIM(Last_Name) + ', ' + RTRIM(First_Name) + ' ' + RTRIM(Middle_Name)";

constexpr std::array KeyRecords{
    KeyRecord{"IO_DOTCODE", "IOD", "IO_DOTCODE", "DOT_Title", "IO_DOTCode", "DOT_Code"},
    KeyRecord{"IO_INDUSTRYCODE", "IIN", "IO_INDUSTRYCODE", "Description", "IO_IndustryCode", "Code"},
    KeyRecord{"IO_SOCCODE", "IIN", "IO_SOCCODE", "Description", "IO_SOCCode", "Code"},
    KeyRecord{"IO_SKILL", "IIN", "IO_SKILL", "Description", "IO_Skill", "Code"},
    KeyRecord{"IO_CREDENTIAL", "IIN", "IO_CREDENTIAL", "Description", "IO_Credential", "Code"},
    KeyRecord{"IO_ASSIGNMENTREQUIREMENTS", "IIN", "IO_ASSIGNMENTREQUIREMENTS", "Description",
              "IO_AssignmentRequirements", "Code"},
    KeyRecord{"CUSTOMERMASTER", "CM", "CUSTOMERMASTER", "Customer_Name", "CustomerMaster", "CUSTOMER_ID"},
    KeyRecord{"DIVISIONMASTER", "DM", "DIVISIONMASTER", "Division_Name", "DivisionMaster", "DIVISION_ID"},
    KeyRecord{"CONTACTMASTER", "CT", "CONTACTMASTER", "Last_Name + ', ' + First_Name", "ContactMaster", "CONTACT_ID"},
    KeyRecord{"ORDERMASTER", "OM", "ORDERMASTER", "ORDER_ID", "OrderMaster", "ORDER_ID"},
    KeyRecord{"ORDERMASTER-DESCRIPTION", "OMD", "ORDERMASTER-DESCRIPTION",
              "ISNULL(Job_Description, Order_ID + ' - No Job Description Available ')", "OrderMaster", "Order_ID"},
    KeyRecord{
        "ORDERMASTER-CUST/DIV/DESC", "OMCDD", "ORDERMASTER",
        "RTRIM(CM.Customer_Name) + ' / ' + RTRIM(DM.Division_Name) + ' - ' + RTRIM(CONVERT(NVARCHAR(30),OM.Job_Description)) ",
        "OrderMaster OM JOIN DivisionMaster DM ON DM.Division_ID = OM.Division_ID JOIN CustomerMaster CM ON CM.Customer_ID = OM.Customer_ID",
        "OM.Order_ID"},
    KeyRecord{"EMPLOYEEMASTER", "EM", "EMPLOYEEMASTER", "EMPLOYEE_ID", "EmployeeMaster", "EMPLOYEE_ID"},
    KeyRecord{"EMPLOYEEMASTER-NAME", "EMN", "EMPLOYEEMASTER", EmployeeNameFirst, "EmployeeMaster", "EMPLOYEE_ID"},
    KeyRecord{"EMPLOYEEMASTER-LASTNAMEFIRST", "EMN", "EMPLOYEEMASTER", EmployeeNameLast, "EmployeeMaster",
              "EMPLOYEE_ID"},
    KeyRecord{"CUSTOMERBILLINGPROFILE", "BP", "CUSTOMERBILLINGPROFILE", "ProfileDescription", "CustomerBillingProfile",
              "BillingProfileKey"},
    KeyRecord{"WORKSITESUPPLEMENT", "WS", "WORKSITESUPPLEMENT", "Description", "WorksiteSupplement", "Supplement_ID"},
    KeyRecord{"EMPLOYEEPASTEMPLOYER", "EMPE", "EMPLOYEEPASTEMPLOYER", "Past_Employer_ID", "EmployeePastEmployer",
              "Past_Employer_ID"},
    KeyRecord{"EMPLOYEEPASTEMPLOYER-NAME", "EMPE", "EMPLOYEEPASTEMPLOYER-NAME", "Company_Name", "EmployeePastEmployer",
              "Past_Employer_ID"},
    KeyRecord{"ORDERASSIGNMENT", "OA", "ORDERASSIGNMENT", "ASSIGNMENT_ID", "OrderAssignment", "ASSIGNMENT_ID"},
    KeyRecord{"ORDERASSIGNMENT-CUSTOMERNAME", "OACN", "ORDERASSIGNMENT", "RTRIM(Customer_Name) ",
              "OrderAssignment OA JOIN CustomerMaster CM ON CM.Customer_ID = OA.Customer_ID", "OA.Assignment_ID"},
    KeyRecord{"ORDERASSIGNMENT-EMPLOYEENAME", "OAEN", "ORDERASSIGNMENT", EmployeeNameLast,
              "OrderAssignment OA JOIN EmployeeMaster EM ON EM.Employee_ID = OA.Employee_ID", "OA.Assignment_ID"},
    KeyRecord{"JOBBILLCODE", "JB", "JOBBILLCODE", "billing_description", "JobBillCode", "Billing_Code"},
    KeyRecord{"VENDORAFFILIATED", "VA", "VENDORAFFILIATED", "Vendor_Name", "VendorAffiliated", "Vendor_ID"},
};

const KeyRecord *FindKeyRecord(const QString &lookupTable)
{
    for (const KeyRecord &record : KeyRecords)
        if (lookupTable.compare(QLatin1String(record.lookup), Qt::CaseInsensitive) == 0)
            return &record;
    return nullptr;
}

// "1" when the user may see the record.
QString AskSecurity(const KeyRecord &record, const QString &key)
{
    return db1->OKExecuteCommand("DECLARE @Test CHAR(1) EXECUTE CHECK_NSP " + QuotedStr(record.securityTable) + ", " +
                                 QuotedStr(CurrentUserID) + ", " + QuotedStr(key) +
                                 ", @Res = @Test OUTPUT  SELECT @Test");
}
} // namespace

void TJexxEditKey::SetDisplayLabel(QLabel *label)
{
    FDisplayLabel = label;
}

bool TJexxEditKey::IsValidKey()
{
    FSecurity.Refused = false;
    FKeyDescription.clear();
    if (GetEditText().isEmpty() || !db1 || LookupTableName().isEmpty())
        return true;
    Box()->setText(Box()->text().toUpper());
    const KeyRecord *record = FindKeyRecord(LookupTableName());
    if (!record)
        return false;
    const QString key = GetEditText();
    const QString answer = !db1->UsingBranchSecurity() ? QStringLiteral("1") : AskSecurity(*record, key);
    if (answer != "1") {
        FSecurity = {record->context, key, answer, true};
        return false;
    }
    // The row decides, not its description, which may be blank.
    const QList<QStringList> rows = db1->GetRows(
        QStringLiteral("SELECT %1 FROM %2 WHERE %3 = ")
            .arg(QLatin1String(record->description), QLatin1String(record->source), QLatin1String(record->key)) +
        QuotedStr(key));
    if (rows.isEmpty())
        return false;
    FKeyDescription = rows.first().value(0).trimmed();
    return true;
}

bool TJexxEditKey::FailedSecurity()
{
    const Violation before = FSecurity;
    const bool failed = !CheckValidKey() || FSecurity.Refused;
    FSecurity = before;
    return failed;
}

void TJexxEditKey::LoadValue(const QString &text)
{
    TJexxEdit::LoadValue(text);
    if (!text.isEmpty() && db1 && db1->UsingBranchSecurity() && FailedSecurity())
        SetA_JexJumpAlwaysDisable(true);
    if (FDisplayLabel) {
        FDisplayLabel->setText(IsValidKey() ? FKeyDescription : QString());
        Box()->setText(text); // as it is stored
    }
}

void TJexxEditKey::Enter()
{
    TJexxEdit::Enter();
    FOriginalKey = Box()->text();
}

// Records have numbers for keys. A name in their place is looked for, as F2 does it.
// Vendor 7 is 00000007.
bool TJexxEditKey::FoundByNumber()
{
    const QString typed = GetEditText();
    if (typed.size() >= 8 || !std::ranges::all_of(typed, [](QChar c) { return c.isDigit(); }))
        return false;
    SetEditText(typed.rightJustified(8, u'0'));
    if (IsValidKey())
        return true;
    SetEditText(typed);
    return false;
}

bool TJexxEditKey::FoundByName()
{
    const KeyRecord *record = FindKeyRecord(LookupTableName());
    const QString typed = GetEditText();
    if (!A_OnLookup || !record || QByteArray(record->key).toLower().endsWith("code") ||
        std::ranges::none_of(typed, [](QChar c) { return c.isLetter(); }))
        return false;
    CallLookup();
    return GetEditText() != typed && IsValidKey();
}

void TJexxEditKey::ExitWork()
{
    if (!IsValidKey() && !FoundByNumber() && !FoundByName()) {
        if (!IsOfClosedBranch() || GetEditText() != FOriginalKey) // else it was only passed
            Refuse();
        return;
    }
    const QString description = FKeyDescription;
    TJexxEdit::ExitWork();
    if (FDisplayLabel) {
        FDisplayLabel->setText(description);
        FDisplayLabel->raise();
    }
}

QString TJexxEditKey::InvalidKeyMessage() const
{
    static const QHash<QString, QString> kinds{{"IO_DOTCODE", "DOT Code"},
                                               {"IO_INDUSTRYCODE", "Industry Code"},
                                               {"IO_SOCCODE", "SOC Code"},
                                               {"IO_SKILL", "Skill Code"},
                                               {"JOBBILLCODE", "Billing Code"},
                                               {"CUSTOMERMASTER", "Customer identifier"},
                                               {"DIVISIONMASTER", "Division identifier"},
                                               {"CONTACTMASTER", "Contact identifier"},
                                               {"VENDORAFFILIATED", "Vendor identifier"},
                                               {"CUSTOMERBILLINGPROFILE", "Customer Billing Profile identifier"}};
    if (!ValidationErrorMessage.isEmpty())
        return ValidationErrorMessage;
    const QString kind = kinds.value(LookupTableName().toUpper());
    return kind.isEmpty() ? QStringLiteral("This record does not exist.")
                          : QStringLiteral("This %1 is not valid. Please enter a valid %1.").arg(kind);
}

void TJexxEditKey::Refuse()
{
    if (FSecurity.Refused) {
        if (THereIAm *screen = FindHereIAm(this))
            screen->RefuseRecord();
        ShowMessageBox(
            {.Text =
                 "Access denied.\n\nPlease contact your system administrator with the following information\nif you believe this is an error.\n\nContext:  " +
                 FSecurity.Context + "\nID:  " + FSecurity.Key + "\nCode:  " + FSecurity.Answer,
             .Caption = "Security Access Problem",
             .Type = TMsgType::Error});
        Box()->setText(FOriginalKey);
        return;
    }
    ShowMessageBox({.Text = InvalidKeyMessage()});
    Box()->setText(FOriginalKey);
    SetFocus();
    Later(Box(), [box = Box()] { box->selectAll(); }); // the box is still on its way out, which takes the selection
}
