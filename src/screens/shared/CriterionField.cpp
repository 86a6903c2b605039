#include "screens/shared/CriterionField.h"

#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Dates.h"
#include "platform/Exception.h"
#include "platform/forms/MessageBox.h"
#include "screens/lookups/BillingCode.h"
#include "screens/lookups/CodeTree.h"
#include "screens/lookups/List.h"
#include "screens/shared/SearchTips.h"

#include <QLabel>

namespace
{
constexpr char Equals[] = "= - Equals", Between[] = "BETWEEN - Values of", Containing[] = "LIKE - Containing the text";
const QStringList Compared{Equals, "< - Less Than", "<= - Less Than or Equal To", "> - Greater Than",
                           ">= - Greater Than or Equal To"};

QStringList MoreDetailed(const char *kind)
{
    return {QString("LIKE - This or more detailed %1 code").arg(kind)};
}

void ChooseCustomer(TJexxEdit &key)
{
    QString name;
    LookUpCustomer(key, name);
}

void ChooseDivision(TJexxEdit &key)
{
    QString customer;
    LookUpDivision(key, customer);
}

void ChooseWorkerComp(TJexxEdit &key)
{
    if (const auto chosen = LookUpWorkerComp(User.branch_id))
        key.SetEditText(chosen->Code);
}

QString Joined(const QString &first, const QString &last, bool both)
{
    return both ? first + '@' + last : first;
}

// "Between 40 and 20" means the same as between 20 and 40.
template <class Field>
std::pair<const Field *, const Field *> InOrder(const std::array<Field *, 2> &fields, bool swapped)
{
    return {fields[swapped ? 1 : 0], fields[swapped ? 0 : 1]};
}
} // namespace

// How columns of a data type are asked for.
struct TCriterionField::TKind {
    const char *DataType;
    TInput Input;
    QStringList Conditions;
    TNumberEditType NumberType = ntFloat;
    const char *KeyTable = ""; // of a key, to check and describe it
    void (*LookUp)(TJexxEdit &key) = nullptr;
};

const TCriterionField::TKind &TCriterionField::KindOf(const QString &dataType)
{
    static const std::vector<TKind> kinds{
        {"", Nothing, {}},
        {"CUSTOMSCHEDULE", Nothing, {Equals}},
        {"STRING", Text, QStringList{Containing, "IS NULL - Is Empty", "IS NOT NULL - Is Not Empty"} + Compared},
        {"CITY", Text, {Containing, Equals}},
        {"TEXT", Text, {Containing}},
        {"TESTSCORE", Text, Compared},
        {"IOCODE", Code, Compared + QStringList{"<> - Does Not Equal"}},
        {"SERVICEAREA", Code, Compared + QStringList{"<> - Does Not Equal"}},
        {"MONEY", Number, Compared, ntCurrency},
        {"NUMBER", Number, Compared, ntInteger},
        {"PERCENTMATCH", Number, Compared, ntInteger},
        {"FLOAT", Number, Compared, ntFloat},
        {"DATETIME", Date, Compared},
        {"TIME", Time, Compared},
        {"YESNO", YesNo, {Equals}},
        {"FULLTEXTSEARCH", Words, {"CONTAINS - Search Criteria"}},
        {"CUSTOMERID", Key, {Equals}, {}, "CustomerMaster", ChooseCustomer},
        {"DIVISIONID", Key, {Equals}, {}, "DivisionMaster", ChooseDivision},
        {"CONTACTID", Key, {Equals}, {}, "ContactMaster", [](TJexxEdit &key) { LookUpContact(key); }},
        {"BILLINGCODE", Key, {Equals}, {}, "JobBillCode", [](TJexxEdit &key) { BillingCodeLookUp(key, {}); }},
        {"WCCODE", Key, {Equals}, {}, "", ChooseWorkerComp},
        {"INDUSTRYCODE",
         Key,
         {"= - Equals this or more detailed industry code"},
         {},
         "IO_IndustryCode",
         [](TJexxEdit &key) { LoadIndustryLookUp(key); }},
        {"DOTCODE", Key, MoreDetailed("DOT"), {}, "IO_DOTCode", [](TJexxEdit &key) { LoadDOTLookUp(key); }},
        {"SKILLCODE", Key, MoreDetailed("skill"), {}, "IO_Skill", [](TJexxEdit &key) { LoadSkillLookUp(key); }},
        {"CREDENTIALCODE",
         Key,
         MoreDetailed("credential"),
         {},
         "IO_Credential",
         [](TJexxEdit &key) { LoadCredentialLookup(key); }},
        {"REQUIREMENTCODE", Key, MoreDetailed("requirement"), {}, "IO_AssignmentRequirements", [](TJexxEdit &key) {
             LoadAssignmentRequirementsLookup(key);
         }}};
    const auto found = std::ranges::find_if(kinds, [&](const TKind &kind) {
        return dataType.compare(QLatin1String(kind.DataType), Qt::CaseInsensitive) == 0;
    });
    if (found == kinds.end())
        throw Exception("Invalid Data Type encountered when trying to save criteria to work table");
    return *found;
}

TCriterionField::TCriterionField(TForm &screen, int number) : FKind(&KindOf({}))
{
    const auto own = [&]<class T>(T *&control, const char *name) {
        control = screen.Own<T>((QByteArray(name) + QByteArray::number(number)).constData());
    };
    own(pnlPart, "pnlPart");
    own(pdcbCondition, "pdcbCondition");
    own(pdeText, "pdeText");
    own(pdePostalCode, "pdePostalCode");
    own(pdneMiles, "pdneMiles");
    own(radTrue, "radTrue");
    own(radFalse, "radFalse");
    own(pdeKey, "pdeKey");
    own(lblKey, "lblKey");
    own(pdmWords, "pdmWords");
    own(pbSearchTips, "pbSearchTips");
    own(FCodes[0], "pdcbFrom");
    own(FCodes[1], "pdcbTo");
    own(FNumbers[0], "pdneFrom");
    own(FNumbers[1], "pdneTo");
    own(FDates[0], "pddFrom");
    own(FDates[1], "pddTo");
    own(FTimes[0], "pdtFrom");
    own(FTimes[1], "pdtTo");
    for (QWidget *&panel : FPanels)
        panel = new QWidget(&screen);
}

// ---- Design

void TCriterionField::Design(Page &page)
{
    Page &part = page.Panel(pnlPart);
    part.Add(pdcbCondition, "C&ondition").NoClear().Sorted().NotSaved().Width(320).OnClick([this] {
        ShowInput();
        Fire(OnCondition);
    });
    Page &values = part.Stack();
    values.Panel(FPanels[Text]).Add(pdeText, "&Value").Length(100).NotSaved().Width(320);
    const auto range = [&](TInput input, auto &fields, int width) {
        Page &panel = values.Panel(FPanels[input]);
        panel.Add(fields[0], "&Value").NotSaved().Width(width);
        panel.Beside(fields[1], "and").NotSaved().Width(width);
    };
    range(Code, FCodes, 260);
    range(Number, FNumbers, 100);
    range(Date, FDates, 100);
    range(Time, FTimes, 0);
    for (TJexDateTime *time : FTimes)
        time->HideDate();
    Page &yesNo = values.Panel(FPanels[YesNo]).Row();
    yesNo.Add(radTrue, "&True").CaptionRight().InGroup(1).NotSaved();
    yesNo.Add(radFalse, "&False").CaptionRight().InGroup(1).NotSaved();
    Page &key = values.Panel(FPanels[Key]);
    key.Add(pdeKey, "&Value")
        .Length(10)
        .NotSaved()
        .Lookup([this] {
            FKind->LookUp(*pdeKey);
            ShowKey();
        })
        .OnExit([this] { ShowKey(); });
    key.Add(lblKey);
    pdeKey->ValidationErrorMessage = "This value is not valid. Please use the lookup button to select a valid one.";
    Page &words = values.Panel(FPanels[Words]);
    words.Add(pdmWords, "&Value").Length(150).Lines(3).NotSaved().Width(320);
    words.Add(pbSearchTips, "&Search Tips").OnClick(ShowSearchTips);
    SetEnabled(pbSearchTips, HasSearchTips());
    Page &radius = values.Panel(FPanels[Radius]);
    radius.Add(pdneMiles, "&Miles").Kind(ntFloat).NotSaved().Width(80);
    radius.Beside(pdePostalCode, "From Postal Code").Length(10).NotSaved();
    SetVisible(pnlPart, false); // until there is a column
}

// ---- The column

void TCriterionField::SetColumn(const TColumn &column)
{
    if (column == FColumn)
        return;
    FColumn = column;
    FKind = &KindOf(column.DataType);
    QStringList conditions = OfTaxGroups() ? QStringList{Equals} : FKind->Conditions;
    if (column.IsBetweenDriven)
        conditions << Between;
    if (column.MayBeRadius)
        conditions << "RADIUS - Radius Of";
    pdcbCondition->SetItems(conditions);
    pdcbCondition->SetItemIndex(0);
    SelectCondition(column.Proposed);
    SetVisible(pnlPart, FKind->Input != Nothing);
    for (TJexCombo *codes : FCodes)
        if (FKind->Input == Code) {
            codes->SetKeyType(column.KeyType);
            codes->SetCodes(column.CodeTable, ioCodeDescription);
            codes->FillCombo();
        }
    for (TJexNumEdit *number : FNumbers)
        number->SetNumberEditType(FKind->NumberType);
    FNumbers[0]->SetLabel(column.DataType == u"PERCENTMATCH" ? "Percent match" : "&Value");
    pdeKey->SetLookupTableName(FKind->KeyTable);
    radTrue->SetStateWithNoEvent(true);
    for (TJexPanel *field : std::initializer_list<TJexPanel *>{pdeText, pdeKey, pdmWords, pdePostalCode, pdneMiles,
                                                               FNumbers[0], FNumbers[1], FDates[0], FDates[1]})
        field->Clear();
    ShowKey();
    ShowInput();
}

TCriterionField::TInput TCriterionField::Input() const
{
    return Condition() == u"RADIUS" ? Radius : Condition().startsWith(u"IS ") ? Nothing : FKind->Input;
}

void TCriterionField::ShowInput()
{
    for (std::size_t i = 0; i < FPanels.size(); ++i)
        SetVisible(FPanels[i], int(i) == Input());
    for (QWidget *last : std::initializer_list<QWidget *>{FCodes[1], FNumbers[1], FDates[1], FTimes[1]})
        SetVisible(last, IsBetween());
}

void TCriterionField::ShowKey()
{
    lblKey->setText(FColumn.DataType == u"WCCODE" ? GetCodeInfo(pdeKey->GetEditText(), "WCCode")
                    : pdeKey->IsValidKey()        ? pdeKey->KeyDescription()
                                                  : QString());
}

// Conditions have blanks: "IS NOT NULL - Is Not Empty".
void TCriterionField::SelectCondition(const QString &condition)
{
    const QStringList items = pdcbCondition->GetItems();
    for (int i = 0; i < items.size(); ++i)
        if (items[i].startsWith(condition + " - "))
            pdcbCondition->SetItemIndex(i);
}

// ---- The value

void TCriterionField::Show(const QString &condition, const QString &value)
{
    SelectCondition(condition);
    ShowInput();
    const QString parts[] = {value.section('@', 0, 0), value.section('@', 1)};
    for (std::size_t i = 0; i < 2; ++i) {
        if (Input() == Code)
            LoadCombo(*FCodes[i], parts[i]);
        else if (Input() == Number)
            FNumbers[i]->SetEditText(parts[i]);
        else if (Input() == Date)
            FDates[i]->SetEditText(parts[i]);
        else if (Input() == Time && !parts[i].isEmpty())
            FTimes[i]->SetTime(JexStrToTime(parts[i]));
    }
    if (Input() == Text)
        pdeText->SetEditText(value);
    else if (Input() == Words)
        pdmWords->SetMemoText(value);
    else if (Input() == Key)
        pdeKey->SetEditText(value);
    else if (Input() == YesNo)
        (value == u"0" ? radFalse : radTrue)->SetStateWithNoEvent(true);
    else if (Input() == Radius) {
        pdneMiles->SetEditText(value.section('*', 0, 0));
        pdePostalCode->SetEditText(value.section('*', 1));
    }
    ShowKey();
}

QString TCriterionField::Condition() const
{
    return pdcbCondition->GetCDCode();
}

QString TCriterionField::Value() const
{
    const bool both = IsBetween();
    switch (Input()) {
    case Text:
        return pdeText->GetEditText();
    case Code:
        return Joined(FCodes[0]->GetCDCode(), FCodes[1]->GetCDCode(), both);
    case Number: {
        const auto [from, to] = InOrder(FNumbers, both && FNumbers[1]->GetValue() < FNumbers[0]->GetValue());
        return Joined(from->GetValue().ToString(), to->GetValue().ToString(), both);
    }
    case Date: {
        const auto [from, to] = InOrder(FDates, both && FDates[1]->GetDate() < FDates[0]->GetDate());
        return Joined(from->GetParamSQLText(), to->GetParamSQLText(), both);
    }
    case Time:
        return Joined(FTimes[0]->GetDateTime(), FTimes[1]->GetDateTime(), both);
    case YesNo:
        return radTrue->GetChecked() ? "1" : "0";
    case Key:
        return pdeKey->GetEditText();
    case Words:
        return pdmWords->GetMemoText();
    case Radius:
        return pdneMiles->GetValue().ToString() + '*' + pdePostalCode->GetEditText();
    case Nothing:
        break;
    }
    return {};
}

bool TCriterionField::Valid() const
{
    const auto refuse = [](const QString &text, QWidget *field) {
        ShowMessageBox({.Text = text, .Type = TMsgType::Error});
        SetControlFocus(field);
        return false;
    };
    for (std::size_t i = 0; i < (IsBetween() ? 2U : 1U); ++i) {
        if (Input() == Date && !FDates[i]->GetDate().isValid())
            return refuse("Please enter a valid date before saving the criteria", FDates[i]);
        if (Input() == Time && FTimes[i]->GetTimeText().isEmpty())
            return refuse("Please enter a valid time before saving the criteria", FTimes[i]);
        if (Input() == Number && FNumbers[i]->GetValue() < 0)
            return refuse("Please enter an amount greater than zero", FNumbers[i]);
        if (Input() == Code && FCodes[i]->GetCDCode().isEmpty())
            return refuse(OfTaxGroups() ? "Please choose the tax group you want to search against."
                                        : "Please enter a value for the criteria",
                          FCodes[i]);
    }
    if (Input() == Words && pdmWords->GetMemoText().isEmpty())
        return refuse("Please enter the words you want to search for", pdmWords);
    if (FColumn.DataType == u"PERCENTMATCH" && (FNumbers[0]->GetValue() < 0 || FNumbers[0]->GetValue() > 100))
        return refuse("Percent value must be between 0 and 100.", FNumbers[0]);
    TJexxEdit *field = Input() == Key      ? pdeKey
                       : Input() == Text   ? pdeText
                       : Input() == Radius ? pdePostalCode
                                           : nullptr;
    if (field && field->GetEditText().isEmpty())
        return refuse("Please enter a value for the criteria", field);
    if (Input() == Radius && !db1->DoesTableRowExist("CodeGeoLocation", Sql("PostalCode = ? AND Latitude IS NOT NULL",
                                                                            field->GetEditText().section(u'-', 0, 0))))
        return refuse("This postal code isn't known. Please check it.", field);
    return true;
}
