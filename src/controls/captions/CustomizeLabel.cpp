#include "controls/captions/CustomizeLabel.h"

#include "controls/Hooks.h"
#include "controls/captions/CustomLabels.h"
#include "controls/captions/JexCustomLabel.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Colours.h"
#include "controls/layout/JexGroupBox.h"
#include "controls/layout/JexHoverLabel.h"
#include "controls/layout/JexLabel.h"
#include "controls/layout/Page.h"
#include "controls/layout/Visual.h"
#include "foundation/user/HereIAm.h"
#include "platform/forms/Form.h"
#include "platform/forms/MessageBox.h"

#include <QColorDialog>
#include <QComboBox>
#include <QCoreApplication>
#include <QLineEdit>
#include <QPainter>

bool AllowRequiredFieldsToBeHidden = false;

namespace
{
// What the dialog shows of a caption, and what the user makes of it.
struct Choice {
    const char *ScreenID;      // for the rights of the dialog
    QString Original, Current; // Current becomes the new text
    QColor Colour;
    bool Visible = true, MayHide = true;
    bool KeepsText = false; // its colour and visibility alone can change
    std::optional<bool> ReadOnly = {}, Required = {};
    bool MayRequire = true;
    std::optional<QColor> DefaultColour = {}; // of hover labels
};

enum class Answer { Cancel, Save, Restore };

QIcon Swatch(const QColor &colour)
{
    QPixmap picture(28, 14);
    picture.fill(colour);
    QPainter painter(&picture);
    painter.setPen(Qt::gray);
    painter.drawRect(0, 0, 27, 13);
    return picture;
}

class TfrmCustomizeLabel : public TForm
{
public:
    explicit TfrmCustomizeLabel(Choice &choice) : FChoice(choice)
    {
        setObjectName("frmchglab");
        HereIAm1->SetScreenID(choice.ScreenID);
    }

    void Design() override
    {
        SetCaption("Customize Label");
        Page page(this);
        page.Add(edOriginal, "Original Label:").Disabled();
        page.Add(edPreview, "Current Label:").Disabled();
        page.Add(edNew, "New Label:").Length(TJexCustomLabelList::CaptionLength).OnExit([this] { Preview(); });
        for (TJexPanel *text : {edOriginal, edPreview, edNew})
            SetVisible(text, !FChoice.KeepsText);
        page.Add(cbColour, "New Color:").NoClear();
        Page &flags = page.Row();
        flags.Add(ckVisible, "&Visible").CaptionRight();
        flags.Add(ckReadOnly, "&Read Only").CaptionRight();
        flags.Add(ckRequired, "Re&quired").CaptionRight();
        page.Gap();
        Page &buttons = page.Buttons();
        buttons.Add(bSave, "&Save").OnClick([this] { SetModalResult(mrOk); });
        buttons.Add(bClose, "&Close").OnClick([this] { SetModalResult(mrCancel); });
        buttons.Add(bRestore, "Restore &Original Label").OnClick([this] { SetModalResult(mrIgnore); });
        bSave->setDefault(true);
        SetCancelButton(bClose);
        if (FChoice.DefaultColour)
            buttons.Add(Own<TJexButton>("bDefault"), "Restore &Default Color").OnClick([this] {
                SelectColour(*FChoice.DefaultColour);
            });
        if (ControlHooks::ShowHelp)
            buttons.Add(Own<TJexButton>("bHelp"), "&Help").OnClick([this] { ControlHooks::ShowHelp(Caption()); });
    }

    void FormCreate() override
    {
        for (TJexPanel *field : All<TJexPanel>())
            field->CaptionLabel()->SetColour({}); // red are the captions that can be customised
        const bool blank = FChoice.Original.trimmed().isEmpty() || FChoice.Original == "(xx)";
        edOriginal->SetEditText(FChoice.Original);
        edNew->SetEditText(blank ? QStringLiteral("(xx)") : FChoice.Current);
        edNew->SetEn(!blank);
        for (const auto &[name, colour] : NamedColours())
            FColours->addItem(Swatch(colour), name, colour);
        FColours->addItem("Custom...");
        cbColour->SetOnClick([this] { ColourChosen(FColours->currentIndex()); });
        SelectColour(FChoice.Colour);
        ckVisible->SetChecked(FChoice.Visible);
        ckVisible->SetEn(FChoice.MayHide);
        SetVisible(ckReadOnly, FChoice.ReadOnly.has_value());
        SetVisible(ckRequired, FChoice.Required.has_value());
        ckReadOnly->SetChecked(FChoice.ReadOnly.value_or(false));
        ckRequired->SetChecked(FChoice.Required.value_or(false));
        ckRequired->SetEn(FChoice.MayRequire);
        Preview();
        SetActiveControl(edNew->GetEn() ? edNew->GetEdt() : FColours);
    }

    void TakeOver()
    {
        FChoice.Current = edNew->GetEditText();
        FChoice.Colour = FColour;
        FChoice.Visible = ckVisible->GetChecked();
        if (FChoice.ReadOnly)
            FChoice.ReadOnly = ckReadOnly->GetChecked();
        if (FChoice.Required)
            FChoice.Required = ckRequired->GetChecked();
    }

protected:
    void RunFormShow() override
    {
        HereIAm1->MyFormShow([this] { FormShow(); });
    }

private:
    void Preview()
    {
        edPreview->SetEditText(edNew->GetEditText());
        QPalette palette = edPreview->Box()->palette();
        palette.setColor(QPalette::Disabled, QPalette::Text, FColour);
        edPreview->Box()->setPalette(palette);
    }

    void SelectColour(const QColor &colour)
    {
        FColour = colour;
        int index = FColours->findData(colour);
        if (index < 0) {
            index = FColours->count() - 1;
            FColours->insertItem(index, Swatch(colour), colour.name().toUpper(), colour);
        }
        FColours->setCurrentIndex(index);
        Preview();
    }

    void ColourChosen(int index)
    {
        QColor colour = FColours->itemData(index).value<QColor>();
        if (!colour.isValid())
            colour = QColorDialog::getColor(FColour, this);
        SelectColour(colour.isValid() ? colour : FColour);
    }

    Choice &FChoice;
    QColor FColour;
    THereIAm *HereIAm1 = Own<THereIAm>("HereIAm1");
    TJexxEdit *edOriginal = Own<TJexxEdit>("edOriginal");
    TJexxEdit *edPreview = Own<TJexxEdit>("edPreview");
    TJexxEdit *edNew = Own<TJexxEdit>("edNew");
    TJexCombo *cbColour = Own<TJexCombo>("cbColour");
    QComboBox *FColours = static_cast<QComboBox *>(cbColour->GetEdt());
    TJexCheckbox *ckVisible = Own<TJexCheckbox>("ckVisible");
    TJexCheckbox *ckReadOnly = Own<TJexCheckbox>("ckReadOnly");
    TJexCheckbox *ckRequired = Own<TJexCheckbox>("ckRequired");
    TJexButton *bSave = Own<TJexButton>("bSave");
    TJexButton *bClose = Own<TJexButton>("bClose");
    TJexButton *bRestore = Own<TJexButton>("bRestore");
};

Answer Ask(Choice &choice)
{
    auto dialog = MakeDialog<TfrmCustomizeLabel>(choice);
    const int result = dialog->ShowModal();
    if (result == mrOk)
        dialog->TakeOver();
    return result == mrOk ? Answer::Save : result == mrIgnore ? Answer::Restore : Answer::Cancel;
}

TCustomLabel Customised(const Choice &choice)
{
    return {.Caption = choice.KeepsText ? QString(TCustomLabel::ColourOnly) : choice.Current,
            .Colour = choice.Colour,
            .Visible = choice.Visible,
            .ReadOnly = choice.ReadOnly.value_or(false),
            .Required = choice.Required.value_or(false)};
}

void Refuse(const char *message)
{
    ShowMessageBox({.Text = message, .Type = TMsgType::Error});
}

QString ScreenOf(const QObject &caption)
{
    const TForm *form = FormOf(&caption);
    return form ? Name(form) : QString();
}

// What the three kinds that stand outside of fields have in common.
template <class Caption>
void Customise(Caption &caption, const QWidget &control, Choice choice, const char *blankMessage)
{
    const QString screen = ScreenOf(control), name = Name(&control);
    const Answer answer = Ask(choice);
    if (answer == Answer::Restore) {
        LabelList.DeleteLabel(screen, name);
        caption.ResetCustomisation();
    } else if (answer == Answer::Save) {
        if (choice.Current.isEmpty() && !choice.KeepsText) {
            Refuse(blankMessage);
            return;
        }
        LabelList.AddLabel(screen, name, Customised(choice));
        caption.Customise(Customised(choice));
    }
}

void Customize(TJexPanel &field)
{
    const QString screen = ScreenOf(field);
    Choice choice{.ScreenID = "UT20",
                  .Original = field.OriginalLabel(),
                  .Current = field.CurrentLabel(),
                  .Colour = field.CaptionLabel()->LastColour.isValid() ? field.CaptionLabel()->LastColour
                                                                       : field.palette().color(QPalette::WindowText),
                  .Visible = Visible(&field),
                  .MayHide = AllowRequiredFieldsToBeHidden || !(field.Required() || field.A_JexMustBeVisible),
                  .ReadOnly = field.IsReadOnly(),
                  .Required = field.Required(),
                  .MayRequire = field.UserDefinedRequired() || !field.Required()};
    const Answer answer = Ask(choice);
    if (answer == Answer::Save) {
        const TCustomLabel changed = Customised(choice);
        LabelList.AddLabel(screen, Name(&field), changed);
        field.Customise(changed, changed.Caption);
        field.RefreshCaption();
    } else if (answer == Answer::Restore) {
        LabelList.DeleteLabel(screen, Name(&field));
        field.ResetCustomisation();
        if (field.UserDefinedRequired()) {
            field.SetUserDefinedRequired(false);
            field.SetRequired(false);
        }
    }
}

void Customize(TJexGroupBox &group)
{
    Customise(group, group,
              {.ScreenID = "UT21",
               .Original = group.OriginalLabel(),
               .Current = group.CurrentLabel(),
               .Colour = group.LastColour(),
               .Visible = Visible(&group),
               .MayHide = Enabled(&group)},
              "Labels may not be deleted");
}

void Customize(TLabelCaption &caption)
{
    Customise(caption, caption.Label(),
              {.ScreenID = "UT31",
               .Original = caption.OriginalLabel(),
               .Current = caption.CurrentLabel(),
               .Colour = caption.Colour(),
               .Visible = Visible(&caption.Label()),
               .MayHide = Enabled(&caption.Label()),
               .KeepsText = caption.KeepsText()},
              "Labels may not be deleted this way.\n\nPlease use the Visible checkbox to hide fields.");
}

void Customize(TJexHoverLabel &label)
{
    const TCustomLabel *custom = LabelList.InstanceLabel(ScreenOf(label), Name(&label));
    Customise(label, label,
              {.ScreenID = "UT31",
               .Original = label.OriginalLabel(),
               .Current = label.CurrentLabel(),
               .Colour = label.LastColour(),
               .Visible = custom ? custom->Visible : Visible(&label),
               .DefaultColour = QColor(TJexVisual::JexHoverLabelColor)},
              "Labels may not be deleted");
}

void CustomizeLabel(CustomCaption &caption)
{
    if (auto *field = dynamic_cast<TJexPanel *>(&caption))
        Customize(*field);
    else if (auto *group = dynamic_cast<TJexGroupBox *>(&caption))
        Customize(*group);
    else if (auto *link = dynamic_cast<TJexHoverLabel *>(&caption))
        Customize(*link);
    else if (auto *label = dynamic_cast<TLabelCaption *>(&caption))
        Customize(*label);
}

void OfferCustomizeLabel()
{
    CustomizeCaption = CustomizeLabel;
}
Q_COREAPP_STARTUP_FUNCTION(OfferCustomizeLabel)
} // namespace
