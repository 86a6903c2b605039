#include "history/BranchTamsin.h"

#include "controls/captions/CustomLabels.h"
#include "controls/captions/LabelPassword.h"
#include "controls/layout/Page.h"
#include "history/history.h"
#include "platform/forms/DoubleClick.h"
#include "platform/forms/Style.h"

#include <QPainter>

namespace
{
// Where the three lines stand on the form, from its top.
constexpr std::array Places{0.62, 0.72, 0.82};

QPixmap PictureOfForm(const QSize &size)
{
    QPixmap picture(size);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    painter.setPen(QColor(Look::Muted));
    painter.drawRect(picture.rect().adjusted(0, 0, -1, -1));
    const int width = size.width(), height = size.height(), stroke = std::max(1, height / 50);
    for (const double text : {0.12, 0.22, 0.3, 0.38, 0.46})
        painter.fillRect(width / 8, int(height * text), width * 3 / 4, stroke, QColor(Look::Line));
    for (const double line : Places)
        painter.fillRect(width / 8, int(height * line), width * 3 / 4, stroke * 2, QColor(Look::Accent));
    return picture;
}
} // namespace

bool EditBranchTamsin(std::array<QString, 3> &lines)
{
    const auto dialog = MakeDialog<TfrmBranchTamsin>();
    for (std::size_t i = 0; i < lines.size(); ++i)
        dialog->Lines[i]->setLEditText(lines[i]);
    if (dialog->ShowModal() != mrOk)
        return false;
    for (std::size_t i = 0; i < lines.size(); ++i)
        lines[i] = dialog->Lines[i]->GetEditText();
    return true;
}

TfrmBranchTamsin::TfrmBranchTamsin()
{
    SetCaption("Program for Employee Satisfaction and Customer Service (Tamsin)");
}

void TfrmBranchTamsin::Design()
{
    Page page(this);
    Page &picture = page.Column(), &fields = page.Column();
    imgForm->setPixmap(PictureOfForm({Scaled(84, this), Scaled(112, this)}));
    OnDoubleClick(imgForm, [this] { ResetChangedLabelsWithPassword(this); });
    picture.Add(imgForm);
    for (std::size_t i = 0; i < Lines.size(); ++i)
        fields.Add(Lines[i], QString("Line %1").arg(i + 1)).Length(120).Width(480);
    Page &buttons = fields.Buttons();
    buttons.Add(bOK, "&OK").OnClick([this] { SetModalResult(mrOk); });
    buttons.Add(bCancel, "&Cancel").OnClick([this] { SetModalResult(mrCancel); });
    bOK->setDefault(true);
    SetCancelButton(bCancel);
    SetActiveControl(tamsinline1);
}

void TfrmBranchTamsin::paintEvent(QPaintEvent *event)
{
    TBForm::paintEvent(event);
    QPainter painter(this);
    painter.setPen(Qt::black);
    const int inset = Scaled(5, this);
    painter.drawRect(rect().adjusted(inset, inset, -inset - 1, -inset - 1));
    painter.setRenderHint(QPainter::Antialiasing);
    const QPoint corner = imgForm->mapTo(this, QPoint(0, 0));
    const QSize size = imgForm->pixmap().size();
    for (std::size_t i = 0; i < Lines.size(); ++i)
        painter.drawLine(corner + QPoint(size.width(), int(size.height() * Places[i])),
                         Lines[i]->mapTo(this, QPoint(-Scaled(4, this), Lines[i]->height() / 2)));
}
