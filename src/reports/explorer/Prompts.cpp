#include "reports/explorer/Prompts.h"

#include "controls/fields/DateRange.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Decimal.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "orders/orders.h"
#include "screens/lookups/CodeTree.h"
#include "screens/lookups/List.h"

#include <QLabel>

namespace
{
constexpr char Everything[] = "(ALL)";

QString ShortDate(QDate date)
{
    return date.isNull() ? QString() : DateText(date);
}

[[noreturn]] void Refuse(TJexPanel *field, const QString &why)
{
    SetControlFocus(field);
    throw Exception(why);
}

// The kinds of keys: what they are called, and who looks them up.
struct KeyKind {
    const char *Type, *Name;
    void (*Lookup)(TJexxEdit &field, QLabel &description);
};

void ChooseOrder(TJexxEdit &field, QLabel &description, bool assignment)
{
    const auto chosen = LookUpOrder(assignment ? TOrderLookup::AnyAssignment : TOrderLookup::AnyOrder);
    if (!chosen)
        return;
    field.SetEditText(assignment ? chosen->AssignmentID : chosen->OrderID);
    description.setText(assignment                      ? chosen->AssignmentName
                        : chosen->Description.isEmpty() ? chosen->OrderID + " - No Job Description Available"
                                                        : chosen->Description);
}

// Several skills stand behind each other, with "/" between them.
void ChooseSkill(TJexxEdit &field, QLabel &description)
{
    const QString before = field.GetEditText();
    const bool several = before.contains('/');
    if (several)
        field.SetEditText({});
    if (!LoadSkillLookUp(field, &description) || !several)
        return several && field.GetEditText().isEmpty() ? field.SetEditText(before) : void();
    field.SetEditText(before + (before.endsWith('/') ? "" : "/") + field.GetEditText());
    description.setText("Multiple skills selected");
}

const KeyKind KeyKinds[] = {
    {"ASSIGNKEY", "Assignment", [](TJexxEdit &field, QLabel &text) { ChooseOrder(field, text, true); }},
    {"CONTACTKEY", "Contact", [](TJexxEdit &field, QLabel &) { LookUpContact(field); }},
    {"CUSTOMERKEY", "Customer",
     [](TJexxEdit &field, QLabel &text) {
         if (QString name; LookUpCustomer(field, name))
             text.setText(name);
     }},
    {"EMPLOYEEKEY", "Employee",
     [](TJexxEdit &field, QLabel &text) {
         if (const auto employee = LookupEmployee()) {
             field.SetEditText(employee->Key);
             text.setText(employee->Name);
         }
     }},
    {"EVENTKEY", "Event", nullptr},
    {"PASTEMPLOYERKEY", "Past Employer", nullptr}, // of an employee, who is asked for first
    {"SKILLKEY", "Skill", ChooseSkill},
    {"TEMPORDERKEY", "Order", [](TJexxEdit &field, QLabel &text) { ChooseOrder(field, text, false); }},
    {"VENDORKEY", "Vendor",
     [](TJexxEdit &field, QLabel &text) {
         if (QString name; LookUpVendor(field, name))
             text.setText(name);
     }},
};

void ChoosePastEmployer(const TJexxEdit &employee, TJexxEdit &field, QLabel &text)
{
    if (employee.GetEditText().isEmpty())
        return void(ShowMessageBox({.Text = "Please select an employee"}));
    if (QString name; LookUpPastEmployer(employee.GetEditText(), field, name))
        text.setText(name);
}
} // namespace

TReportPrompts::TReportPrompts(const TReportData &report, const TReportCatalogue &catalogue, QWidget *parent)
    : TFrame(parent)
{
    {
        Page page(this);
        if (report.CanSuppressDetails)
            FSuppressDetails = page.New<TJexCheckbox>("SuppressDetails", "Suppress Details").CaptionRight();
        for (const TReportParameterData &parameter : report.Params)
            FPrompts.push_back({&parameter, AddControl(page, parameter, catalogue)});
    }
    for (QObject *component : std::vector(Components()))
        if (auto *field = dynamic_cast<HasLoaded *>(component))
            field->Loaded();
}

TReportPrompts::Read TReportPrompts::AddControl(Page &page, const TReportParameterData &parameter,
                                                const TReportCatalogue &catalogue)
{
    const QString name = "Param" + QString::number(parameter.ParamNumber), &type = parameter.ControlType,
                  &prompt = parameter.ParamPrompt;
    if (parameter.ParamType == "DATE_RANGE_END") { // the range before it has both days
        const auto *range = FPrompts.empty() || FPrompts.back().Parameter->ParamType != "DATE_RANGE_START"
                                ? nullptr
                                : Find<TDateRange>("Param" + QString::number(FPrompts.back().Parameter->ParamNumber));
        if (!range)
            throw Exception("Invalid Parameter.\n\nAn End Date parameter must follow a Start Date parameter.");
        return [range] { return ShortDate(range->GetEndDate()); };
    }
    if (type == "DATE_RANGE") {
        TDateRange *range = page.New<TDateRange>(name);
        range->SetLabel(' ' + prompt + ' ');
        range->ThisMonth();
        const bool end = parameter.ParamType != "DATE_RANGE_START";
        return [=] { return ShortDate(end ? range->GetEndDate() : range->GetStartDate()); };
    }
    if (type == "DROP_DOWN")
        return AddDropDown(page, parameter, catalogue);
    if (type == "LOOK_UP")
        return AddLookup(page, parameter);
    if (type == "DATE") {
        TJexxDate *date = page.New<TJexxDate>(name, prompt);
        if (parameter.ParamSQLName.endsWith(u"week", Qt::CaseInsensitive))
            date->SetDate(LastDayOfPreviousTimecardWeek());
        return [date] { return ShortDate(date->GetDate()); };
    }
    if (type == "INTEGER" || type == "FLOAT") {
        TJexxEdit *number = page.New<TJexxEdit>(name, prompt).Width(100).AlignRight();
        const bool whole = type == "INTEGER";
        const auto read = [whole](const QString &text) {
            const auto value = ReadNumber(text);
            return value && whole && *value != value->Rounded(0) ? std::nullopt : value;
        };
        if (read(parameter.DefaultValue))
            number->SetEditText(parameter.DefaultValue);
        return [=] {
            const QString text = number->GetEditText();
            const auto value = read(text);
            if (!value)
                Refuse(number,
                       QString("Please enter a valid %1 value for %2").arg(whole ? "integer" : "number", prompt));
            return text.isEmpty() || !value ? text : value->ToString();
        };
    }
    if (type == "TEXT") {
        TJexxEdit *text = page.New<TJexxEdit>(name, prompt);
        text->SetEditText(parameter.DefaultValue);
        return [text] { return text->GetEditText(); };
    }
    if (type == "CHECKBOX") {
        TJexCheckbox *box = page.New<TJexCheckbox>(name, prompt).CaptionRight();
        const bool words = parameter.ParamType == "YESNO";
        return [=] { return QString(box->GetChecked() ? words ? "YES" : "1" : words ? "NO" : "0"); };
    }
    throw Exception("Invalid control parameter \"" + type + "\"");
}

TReportPrompts::Read TReportPrompts::AddDropDown(Page &page, const TReportParameterData &parameter,
                                                 const TReportCatalogue &catalogue)
{
    TJexCombo *combo = page.New<TJexCombo>("Param" + QString::number(parameter.ParamNumber), parameter.ParamPrompt)
                           .NoClear()
                           .Width(200);
    QStringList items, codes;
    if (parameter.IncludeAll) {
        items << Everything;
        codes << Everything;
    }
    for (const TReportCode &code : catalogue.Codes(parameter.IOCode)) {
        items << (parameter.ShowCode ? code.Code + " - " + code.Description : code.Description);
        codes << code.Code;
    }
    combo->SetItems(items);
    combo->SetItemIndex(0);
    return [=] { return codes.value(combo->GetItemIndex()); };
}

TReportPrompts::Read TReportPrompts::AddLookup(Page &page, const TReportParameterData &parameter)
{
    const QByteArray name = "Param" + QByteArray::number(parameter.ParamNumber);
    const auto kind = std::ranges::find_if(KeyKinds, [&](const KeyKind &k) { return parameter.ParamType == k.Type; });
    const QString called = kind == std::end(KeyKinds) ? QString() : kind->Name;
    const QString invalid =
        called.isEmpty() ? "Invalid identifier. Please enter a valid identifier."
                         : QString("This %1 identifier is not valid. Please enter a valid %1 identifier.").arg(called);
    auto *description = Own<QLabel>(("lbl" + name).constData());
    if (parameter.ParamType == "SKILLKEY") { // may be several
        TJexxEdit *field = page.New<TJexxEdit>(name, parameter.ParamPrompt).Width(100);
        Field<TJexxEdit>(field).Lookup([=] { ChooseSkill(*field, *description); });
        page.Beside(description);
        return [=] {
            for (const QString &skill : field->GetEditText().split('/', Qt::SkipEmptyParts))
                if (!db1->DoesTableRowExist("IO_Skill", Sql("Code = ?", skill.trimmed())))
                    Refuse(field, invalid);
            return field->GetEditText();
        };
    }
    TJexxEditKey *employee = nullptr;
    if (parameter.ParamType == "PASTEMPLOYERKEY") {
        employee = page.New<TJexxEditKey>("pdeZZEmployeeKey", "Employee ID").Width(100);
        auto *who = Own<QLabel>("lblZZEmployeeKey");
        Field<TJexxEditKey>(employee).Lookup([=] { KeyKinds[3].Lookup(*employee, *who); },
                                             "EMPLOYEEMASTER-LASTNAMEFIRST");
        employee->SetDisplayLabel(who);
        page.Beside(who);
    }
    TJexxEditKey *field = page.New<TJexxEditKey>(name, parameter.ParamPrompt).Width(100);
    field->ValidationErrorMessage = invalid;
    field->SetDisplayLabel(description);
    field->SetLookupTableName(parameter.IOCode);
    if (employee)
        Field<TJexxEditKey>(field).Lookup([=] { ChoosePastEmployer(*employee, *field, *description); });
    else if (kind != std::end(KeyKinds) && kind->Lookup)
        Field<TJexxEditKey>(field).Lookup([=] { kind->Lookup(*field, *description); });
    page.Beside(description);
    return [=] {
        if (!field->IsValidKey())
            Refuse(field, invalid);
        return field->GetEditText();
    };
}

std::vector<TReportParameterData> TReportPrompts::ReadParamValuesFromControls() const
{
    std::vector<TReportParameterData> parameters;
    for (const Prompt &prompt : FPrompts) {
        parameters.push_back(*prompt.Parameter);
        parameters.back().Value = prompt.ReadValue();
    }
    return parameters;
}
