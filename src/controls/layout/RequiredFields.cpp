#include "controls/layout/RequiredFields.h"

#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/layout/WindowLib.h"
#include "platform/forms/Form.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/PageControl.h"

#include <array>

namespace
{
bool Same(const QString &a, const QString &b)
{
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

// A hidden group hides its fields; a page that isn't in front doesn't.
bool IsOffered(const TJexPanel &field)
{
    for (const QWidget *each = &field; each && !dynamic_cast<const TTabSheet *>(each); each = each->parentWidget())
        if (!Visible(each))
            return false;
    return true;
}

// Can the user reach the fields of a container: is its tab there, are the pages in it switched on?
bool TakesPart(const QWidget *container, const TJexPanel &field)
{
    if (!container)
        return true;
    if (!container->isAncestorOf(&field) || !Visible(container))
        return false;
    for (QObject *child : container->children())
        if (auto *pages = dynamic_cast<TPageControl *>(child); pages && !Enabled(pages))
            if (pages->ActivePage() && !pages->ActivePage()->isAncestorOf(&field))
                return false;
    return true;
}

// The agency may require a field that isn't open for every record and user.
bool IsEmpty(const TJexPanel &field)
{
    const bool isClosed = field.IsReadOnly() || !Enabled(&field);
    return field.Required() && field.RequiredText().trimmed().isEmpty() && !(isClosed && field.UserDefinedRequired());
}

// People read a screen in the order of Tab; its fields may be declared in another.
TJexPanel &FirstByTab(QWidget &form, const std::vector<TJexPanel *> &fields)
{
    for (QWidget *next = form.nextInFocusChain(); next != &form; next = next->nextInFocusChain())
        if (const auto found = std::ranges::find(fields, next); found != fields.end())
            return **found;
    return *fields.front();
}
} // namespace

bool MissingRequired(TForm *form, QWidget *container, bool show, const QString &message, const QString &table)
{
    ResetMissingFonts(form);
    std::vector<TJexPanel *> missing;
    for (TJexPanel *field : form->All<TJexPanel>()) {
        if (!field->A_IncludeWhenSave || !IsOffered(*field) || !TakesPart(container, *field) ||
            (!table.isEmpty() && !Same(field->GetJexTable(), table)))
            continue;
        if (IsEmpty(*field) || !field->ValidDataValue())
            missing.push_back(field);
    }
    if (missing.empty() || !show)
        return !missing.empty();

    for (TJexPanel *field : missing)
        field->MarkMissing(true);
    TJexPanel &reported = FirstByTab(*form, missing);
    if (IsEmpty(reported)) {
        SetRequiredComponentFocus(reported, message);
    } else {
        ShowMessageBox({.Text = reported.InvalidDataMessage(), .Type = TMsgType::Error});
        SetControlFocus(&reported);
    }
    return true;
}

void SetRequiredComponentFocus(TJexPanel &field, const QString &message)
{
    const QString caption = field.GetLabel().trimmed(), label = caption.isEmpty() ? field.A_JexErrorLabel : caption;
    QString text = message.isEmpty() ? "Field  \"" + label + "\"  is required" : message;
    if (auto *time = dynamic_cast<TJexDateTime *>(&field); time && caption.isEmpty() && !time->GetEnableDateField())
        text = "Please enter the start time for each day that this employee is available to work.";
    ShowMessageBox({.Text = text, .Caption = "A Required Field is Missing"});
    if (Visible(&field))
        SetControlFocus(&field);
}

void ResetMissingFonts(TForm *form)
{
    for (TJexPanel *field : form->All<TJexPanel>())
        field->MarkMissing(false);
}

bool InvalidNumEditBoxes(TForm *form, TEnumInvalidNumEditCheckType check, QWidget *container, bool show,
                         const QString &message, const QString &table)
{
    static constexpr std::array messages{"All values must be zero or greater",
                                         "All required values must be greater than zero",
                                         "All required values must be non-zero"};
    const auto fails = [check](const TJexNumEdit &field) {
        const Decimal value = field.GetValue();
        if (check == inNonNegative)
            return value < Decimal(0);
        return field.Required() && (value.IsZero() || (check == inRequiredGreaterThanZero && value.IsNegative()));
    };
    const auto fields = form->All<TJexNumEdit>();
    TJexNumEdit *reported = nullptr;
    bool invalid = false;
    for (auto field = fields.rbegin(); field != fields.rend(); ++field) {
        TJexNumEdit &candidate = **field;
        candidate.MarkMissing(false);
        const bool leftOut = candidate.Required() &&
                             (!Visible(&candidate) || (!table.isEmpty() && !Same(candidate.GetJexTable(), table)));
        if (leftOut || (container && !container->isAncestorOf(&candidate)) || !fails(candidate))
            continue;
        invalid = true;
        if (show) {
            candidate.MarkMissing(true);
            if (!reported)
                reported = &candidate;
        }
    }
    if (reported)
        SetRequiredComponentFocus(*reported, message.isEmpty() ? messages[check] : message);
    return invalid;
}
