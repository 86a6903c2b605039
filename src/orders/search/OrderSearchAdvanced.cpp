#include "orders/search/OrderSearchAdvanced.h"

#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "screens/lookups/BillingCode.h"
#include "screens/lookups/CodeTree.h"
#include "screens/lookups/List.h"

namespace
{
enum ValueField { Text, Code, Number, Date, YesNo, Key };

constexpr char Between[] = "BETWEEN - Values of";
const QStringList Equal{"= - Equals"};
const QStringList Compared{"< - Less Than", "<= - Less Than or Equal To", "= - Equals", "> - Greater Than",
                           ">= - Greater Than or Equal To"};
const QStringList ComparedCodes{"< - Less Than", "<= - Less Than or Equal To", "<> - Does Not Equal",
                                "= - Equals",    "> - Greater Than",           ">= - Greater Than or Equal To"};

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
} // namespace

// How columns of a data type are asked for.
struct TfrmOrderSearchAdvancedCriteria::DataType {
    QString Name;
    ValueField Field;
    QStringList Conditions;
    TNumberEditType NumberType = ntFloat;
    QString KeyTable = {}; // of a key, to check and describe it
    void (*LookUp)(TJexxEdit &key) = nullptr;
};

const TfrmOrderSearchAdvancedCriteria::DataType &TfrmOrderSearchAdvancedCriteria::TypeOf(const QString &name)
{
    static const std::vector<DataType> types{
        {"STRING", Text, {"LIKE - Containing the text"}},
        {"IOCODE", Code, ComparedCodes},
        {"MONEY", Number, Compared, ntCurrency},
        {"NUMBER", Number, Compared, ntInteger},
        {"FLOAT", Number, Compared, ntFloat},
        {"DATETIME", Date, Compared},
        {"YESNO", YesNo, Equal},
        {"CUSTOMERID", Key, Equal, {}, "CustomerMaster", ChooseCustomer},
        {"DIVISIONID", Key, Equal, {}, "DivisionMaster", ChooseDivision},
        {"CONTACTID", Key, Equal, {}, "ContactMaster", [](TJexxEdit &key) { LookUpContact(key); }},
        {"BILLINGCODE", Key, Equal, {}, "JobBillCode", [](TJexxEdit &key) { BillingCodeLookUp(key, {}); }},
        {"WCCODE", Key, Equal, {}, {}, ChooseWorkerComp},
        {"SKILLCODE",
         Key,
         {"LIKE - This or more detailed SKILL code"},
         {},
         "IO_Skill",
         [](TJexxEdit &key) { LoadSkillLookUp(key); }},
        {"DOTCODE", Key, {"LIKE - This or more detailed DOT code"}, {}, "IO_DOTCode", [](TJexxEdit &key) {
             LoadDOTLookUp(key);
         }}};
    const auto found = std::ranges::find(types, name, &DataType::Name);
    if (found == types.end())
        throw Exception("Invalid data type encountered when trying to save criteria to work table.");
    return *found;
}

TfrmOrderSearchAdvancedCriteria::TfrmOrderSearchAdvancedCriteria()
{
    SetScreenID("OS04");
    SetCaption("Order Search - Advanced Criteria");
    static constexpr const char *groups[] = {"radRequired", "radGroup1", "radGroup2", "radGroup3"};
    for (std::size_t i = 0; i < Groups.size(); ++i)
        Groups[i] = Own<TJexRadioButton>(groups[i]);
    for (QWidget *&panel : FPanels)
        panel = new QWidget(this);
}

void TfrmOrderSearchAdvancedCriteria::CreateID(const QString &sequence, const QString &columnKey,
                                               const QString &searchKey)
{
    FSequence = sequence;
    FColumnKey = columnKey;
    FSearchKey = searchKey;
}

// ---- Design

void TfrmOrderSearchAdvancedCriteria::Design()
{
    Page page(Content());
    Page &column = page.Group(" Criteria ");
    column.Add(pdcbCategory, "C&ategory").NoClear().Width(320).OnClick([this] { ShowColumns(); });
    column.Add(pdcbColumn, "C&riteria").NoClear().Width(320).OnClick([this] { ShowColumn(); });
    column.Add(pdcbCondition, "C&ondition").NoClear().Width(320).OnClick([this] { ShowBetween(); });

    Page &values = page.Group(" Value ").Stack();
    values.Panel(FPanels[Text]).Add(pdeText, "&Value").Length(100).Width(320);
    values.Panel(FPanels[Code]).Add(pdcbCode, "&Value").Width(320);
    Page &number = values.Panel(FPanels[Number]);
    number.Add(pdneFrom, "&Value");
    number.Beside(pdneTo, "and");
    Page &date = values.Panel(FPanels[Date]);
    date.Add(pddFrom, "&Value");
    date.Beside(pddTo, "and");
    Page &yesNo = values.Panel(FPanels[YesNo]).Row();
    yesNo.Add(radTrue, "&True").CaptionRight().InGroup(1);
    yesNo.Add(radFalse, "&False").CaptionRight().InGroup(1);
    Page &key = values.Panel(FPanels[Key]);
    key.Add(pdeKey, "&Value")
        .Length(10)
        .Lookup([this] {
            FType->LookUp(*pdeKey);
            ShowKey();
        })
        .OnExit([this] { ShowKey(); });
    key.Add(lblKey);
    pdeKey->ValidationErrorMessage = "This value is not valid. Please use the lookup button to select a valid one.";

    Page &groups = page.Group(" Group ").Row();
    static constexpr const char *captions[] = {"Re&quired", "Group &1", "Group &2", "Group &3"};
    for (std::size_t i = 0; i < Groups.size(); ++i)
        groups.Add(Groups[i], captions[i]).CaptionRight().InGroup(2);
}

// ---- Showing

void TfrmOrderSearchAdvancedCriteria::FormShow()
{
    TBaseOKCancelForm::FormShow();
    QStringList categories;
    for (const TOrderSearchColumn &column : FColumns)
        if (!categories.contains(column.Category))
            categories << column.Category;
    pdcbCategory->SetItems(categories);
    Groups[0]->SetStateWithNoEvent(true);
    radTrue->SetStateWithNoEvent(true);
    if (FColumnKey.isEmpty()) {
        pdcbCategory->SetItemIndex(0);
        ShowColumns();
    } else {
        ShowCriterion();
    }
    OfferGroups();
}

// A second group makes sense once there is a first one.
void TfrmOrderSearchAdvancedCriteria::OfferGroups()
{
    const int highest = db1->ExecuteCommand(Sql("SELECT MAX(Group_Number) FROM OrderSearchCriteria WHERE SearchKey = ? "
                                                "AND Criteria_Type = 'A'",
                                                FSearchKey))
                            .toInt();
    for (int group = 2; group <= 3; ++group)
        SetVisible(Groups[std::size_t(group)], highest >= group - 1);
}

void TfrmOrderSearchAdvancedCriteria::ShowCriterion()
{
    const auto column = std::ranges::find(FColumns, FColumnKey, &TOrderSearchColumn::Key);
    const QStringList stored = db1->GetArrayString(
        Sql("SELECT Group_Number, Condition, DataValue FROM OrderSearchCriteria WHERE SearchKey = ? AND "
            "Criteria_Type = 'A' AND Column_ID = ? AND Sequence = ?",
            FSearchKey, FColumnKey, FSequence));
    if (column == FColumns.end() || stored[1].isEmpty())
        throw Exception("This criterion does not exist any more.");
    pdcbCategory->SelectItem(column->Category);
    ShowColumns();
    pdcbColumn->SelectItem(column->Label);
    ShowColumn();
    pdcbCondition->SelectCode(stored[1]);
    ShowBetween();
    SetValue(stored[2]);
    Groups[std::size_t(qBound(0, stored[0].toInt(), 3))]->SetStateWithNoEvent(true);
    SetEnabled(pdcbCategory, false);
    SetEnabled(pdcbColumn, false);
}

void TfrmOrderSearchAdvancedCriteria::ShowColumns()
{
    QStringList labels;
    for (const TOrderSearchColumn &column : FColumns)
        if (column.Category == pdcbCategory->GetEditText())
            labels << column.Label;
    pdcbColumn->SetItems(labels);
    pdcbColumn->SetItemIndex(0);
    ShowColumn();
}

void TfrmOrderSearchAdvancedCriteria::ShowColumn()
{
    const auto column = std::ranges::find_if(FColumns, [this](const TOrderSearchColumn &one) {
        return one.Category == pdcbCategory->GetEditText() && one.Label == pdcbColumn->GetEditText();
    });
    if (column == FColumns.end())
        return;
    FColumn = &*column;
    FType = &TypeOf(FColumn->DataType);
    const bool mayBeBetween = FColumn->IsBetweenDriven && (FType->Field == Number || FType->Field == Date);
    pdcbCondition->SetItems(FType->Conditions + (mayBeBetween ? QStringList{Between} : QStringList{}));
    pdcbCondition->SelectItem(FType->Name == u"FLOAT"                     ? Compared.last()
                              : FType->Conditions.contains(Equal.first()) ? Equal.first()
                                                                          : FType->Conditions.first());
    for (std::size_t i = 0; i < FPanels.size(); ++i)
        SetVisible(FPanels[i], int(i) == FType->Field);
    if (FType->Field == Code) {
        pdcbCode->SetCodes(FColumn->CodeTable, ioCodeDescription);
        pdcbCode->FillCombo();
    }
    for (TJexNumEdit *number : {pdneFrom, pdneTo})
        number->SetNumberEditType(FType->NumberType);
    pdeKey->SetLookupTableName(FType->KeyTable);
    pdeKey->Clear();
    ShowKey();
    ShowBetween();
}

void TfrmOrderSearchAdvancedCriteria::ShowBetween()
{
    SetVisible(pdneTo, IsBetween());
    SetVisible(pddTo, IsBetween());
}

void TfrmOrderSearchAdvancedCriteria::ShowKey()
{
    lblKey->setText(FType->KeyTable.isEmpty() ? GetCodeInfo(pdeKey->GetEditText(), "WCCode")
                    : pdeKey->IsValidKey()    ? pdeKey->KeyDescription()
                                              : QString());
}

// ---- The value

void TfrmOrderSearchAdvancedCriteria::SetValue(const QString &value)
{
    const QString first = IsBetween() ? value.section('@', 0, 0) : value, last = value.section('@', 1);
    switch (FType->Field) {
    case Text:
        pdeText->SetEditText(value);
        break;
    case Code:
        pdcbCode->SelectCode(value);
        break;
    case Number:
        pdneFrom->SetEditText(first);
        pdneTo->SetEditText(last);
        break;
    case Date:
        pddFrom->SetEditText(first);
        pddTo->SetEditText(last);
        break;
    case YesNo:
        (value == u"1" ? radTrue : radFalse)->SetStateWithNoEvent(true);
        break;
    case Key:
        pdeKey->SetEditText(value);
        ShowKey();
    }
}

QString TfrmOrderSearchAdvancedCriteria::Value() const
{
    const auto number = [](const TJexNumEdit &field) { return field.GetValue().ToString(); };
    switch (FType->Field) {
    case Text:
        return pdeText->GetEditText();
    case Code:
        return pdcbCode->GetCDCode();
    case Number:
        return number(*pdneFrom) + (IsBetween() ? '@' + number(*pdneTo) : QString());
    case Date:
        return pddFrom->GetParamSQLText() + (IsBetween() ? '@' + pddTo->GetParamSQLText() : QString());
    case YesNo:
        return radTrue->GetChecked() ? "1" : "0";
    case Key:
        return pdeKey->GetEditText();
    }
    return {};
}

// ---- Saving

bool TfrmOrderSearchAdvancedCriteria::MayBeSaved()
{
    const std::size_t fields = IsBetween() ? 2 : 1;
    for (std::size_t i = 0; i < fields && FType->Field == Date; ++i)
        if (TJexxDate *date = i == 0 ? pddFrom : pddTo; !date->GetDate().isValid())
            return Refuse("Please enter a valid date before saving the criteria.", date);
    for (std::size_t i = 0; i < fields && FType->Field == Number; ++i)
        if (TJexNumEdit *number = i == 0 ? pdneFrom : pdneTo; number->GetValue() < 0)
            return Refuse("Please enter an amount greater than zero", number);
    if (pdcbCondition->GetCDCode().isEmpty() || Value().isEmpty())
        return Refuse("Please enter a value for the criteria", pdcbCondition);
    return true;
}

bool TfrmOrderSearchAdvancedCriteria::Save()
{
    const auto group = std::ranges::find_if(Groups, [](const auto *button) { return button->GetChecked(); });
    if (!FColumnKey.isEmpty())
        db1->ExecuteCommand(Sql("DELETE FROM OrderSearchCriteria WHERE SearchKey = ? AND Criteria_Type = 'A' AND "
                                "Column_ID = ? AND Sequence = ?",
                                FSearchKey, FColumnKey, FSequence));
    db1->ExecuteCommand(
        Sql("INSERT INTO OrderSearchCriteria (SearchKey, Sequence, Column_ID, Criteria_Type, "
            "Group_Number, Condition, DataValue) SELECT ?, ISNULL(MAX(Sequence), 0) + 21, ?, 'A', ?, ?, "
            "? FROM OrderSearchCriteria WHERE SearchKey = ?",
            FSearchKey, FColumn->Key, int(group - Groups.begin()), pdcbCondition->GetCDCode(), Value(), FSearchKey));
    return true;
}
