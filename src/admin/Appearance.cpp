// "General Appearance": the colours of record screens and of the rows of lists, for the whole agency.
#include "admin/admin.h"
#include "controls/captions/LabelPassword.h"
#include "controls/fields/JexButton.h"
#include "controls/layout/Page.h"
#include "controls/layout/Visual.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BForm.h"
#include "screens/register/WindowQueue.h"

#include <QColorDialog>
#include <QListWidget>
#include <QWheelEvent>

namespace
{
constexpr std::pair<const char *, QColor TJexVisual::*> Colours[] = {
    {"Employee Screens", &TJexVisual::FEmployeeColor}, {"Customer Screens", &TJexVisual::FCustomerColor},
    {"Division Screens", &TJexVisual::FDivisionColor}, {"Contact Screens", &TJexVisual::FContactColor},
    {"Order Screens", &TJexVisual::FOrderColor},       {"Assignment Screens", &TJexVisual::FAssignmentColor},
    {"Vendor Screens", &TJexVisual::FVendorColor},     {"Odd Grid Rows", &TJexVisual::FRowOdd},
    {"Even Grid Rows", &TJexVisual::FRowEven}};

class TfrmGeneralAppearance : public TBForm
{
public:
    void Design() override;
    void FormShow() override
    {
        TBForm::FormShow();
        lbColours->setCurrentRow(0);
        ShowSample();
    }

protected:
    // All colours are in sight: the list has nothing to scroll.
    void wheelEvent(QWheelEvent *event) override
    {
        const int row = lbColours->currentRow() + (event->angleDelta().y() < 0 ? 1 : -1);
        lbColours->setCurrentRow(std::clamp(row, 0, lbColours->count() - 1));
    }

private:
    QColor &Chosen() { return FVisual.*Colours[std::max(0, lbColours->currentRow())].second; }
    void ShowSample();
    void EditColour();
    void Save();

    TJexVisual FVisual = Visual; // what is being chosen
    QListWidget *lbColours = Own<QListWidget>("lbColours");
    QLabel *lblSample = Own<QLabel>("lblSample");
    TStringGrid *gridSample = Own<TStringGrid>("gridSample");
    TJexButton *btnEdit = Own<TJexButton>("btnEditColor"), *btnOK = Own<TJexButton>("btnOK"),
               *btnCancel = Own<TJexButton>("btnCancel");
};

void TfrmGeneralAppearance::Design()
{
    SetCaption("General Appearance");
    Page page(this);
    DesignTitle(page, *this);
    Page &left = page.Column(), &right = page.Column();
    for (const auto &[name, colour] : Colours)
        lbColours->addItem(name);
    left.Add(lbColours);
    left.Add(btnEdit, "&Edit Color").OnClick([this] { EditColour(); });
    On(lbColours, &QListWidget::currentRowChanged, [this] { ShowSample(); });
    On(lbColours, &QListWidget::itemDoubleClicked, [this] { EditColour(); });
    right.Add(lblSample);
    lblSample->setAutoFillBackground(true);
    lblSample->setFrameShape(QFrame::Box);
    lblSample->setAlignment(Qt::AlignCenter);
    lblSample->setMinimumSize(Scaled(320, this), Scaled(70, this));
    right.Add(gridSample);
    gridSample->SetColCount(2);
    gridSample->SetRowTexts(0, {"Name", "City"});
    for (const auto &[name, city] : {std::pair("Ann Lee", "Salem"), std::pair("Ben Ortiz", "Dover"),
                                     std::pair("Cara Wolfe", "Albany"), std::pair("Dan Yu", "Helena")})
        gridSample->AddRow({name, city});
    gridSample->setMinimumHeight(Scaled(160, this));
    Page &buttons = page.Buttons();
    buttons.Add(btnOK, "&OK").OnClick([this] { Save(); });
    buttons.Add(btnCancel, "&Cancel").OnClick([this] { bExitClick(); });
    btnOK->setDefault(true);
    SetCancelButton(btnCancel);
}

void TfrmGeneralAppearance::ShowSample()
{
    QPalette look = palette();
    if (Chosen().isValid()) {
        look.setColor(QPalette::Window, Chosen());
        look.setColor(QPalette::WindowText, Chosen().lightness() < 128 ? Qt::white : Qt::black);
    }
    lblSample->setPalette(look);
    lblSample->setText(lbColours->currentItem() ? lbColours->currentItem()->text() : QString());
    gridSample->SetRowColors(FVisual.FRowOdd, FVisual.FRowEven);
}

void TfrmGeneralAppearance::EditColour()
{
    QColorDialog::setCustomColor(0, Chosen()); // to come back to
    const QColor colour = QColorDialog::getColor(Chosen(), this, lblSample->text());
    if (!colour.isValid())
        return;
    Chosen() = colour;
    ShowSample();
}

void TfrmGeneralAppearance::Save()
{
    for (const auto &[name, colour] : Colours)
        Visual.*colour = FVisual.*colour;
    Visual.WriteColors();
    Visual.ReadColors();
    WorkstationsChanged();
    SetModalResult(mrOk);
}
} // namespace

void LoadAppearanceForm()
{
    OpenModalInQueue<TfrmGeneralAppearance>([](auto &) {});
}
