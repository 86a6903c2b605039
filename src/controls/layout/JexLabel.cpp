#include "controls/layout/JexLabel.h"

#include "controls/layout/JexPopupMenu.h"
#include "platform/forms/Clipboard.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"

#include <QContextMenuEvent>

TJexLabel::TJexLabel(QWidget *parent) : QLabel(parent)
{
    setTextFormat(Qt::PlainText);
}

void TJexLabel::SetCaption(const QString &caption)
{
    FCurrentLabel = caption;
    if (FOriginalLabel.isEmpty())
        FOriginalLabel = caption;
    const TForm *form = FormOf(this);
    if (const TCustomLabel *custom = form ? LabelList.InstanceLabel(Name(form), objectName()) : nullptr)
        Customise(*custom);
    else
        setText(QString(FCurrentLabel).replace("&&", "&"));
}

void TJexLabel::setLEditText(const QString &text)
{
    SetCaption(text);
    FOrigText = text;
}

void TJexLabel::SetColour(const QColor &colour)
{
    FOriginalColour = FLastColour = colour;
    ChangeColor();
}

void TJexLabel::ChangeColor()
{
    const QColor colour = LabelList.Assigning() ? QColor(Qt::red) : FLastColour;
    QPalette own;
    if (colour.isValid())
        own.setColor(QPalette::WindowText, colour);
    setPalette(own);
}

bool TJexLabel::KeepsText() const
{
    return A_ColorOnly || !FColumn.isEmpty() || FCurrentLabel.contains('\n') || objectName() == "lblStart" ||
           objectName() == "lblEnd";
}

void TJexLabel::Customise(const TCustomLabel &custom)
{
    if (!KeepsText() && !custom.IsColourOnly())
        FCurrentLabel = custom.Caption;
    FLastColour = custom.Colour;
    FRelabeled = true;
    SetVisible(this, custom.Visible);
    setText(QString(FCurrentLabel).replace("&&", "&"));
    ChangeColor();
}

void TJexLabel::ResetCustomisation()
{
    if (!FRelabeled)
        return;
    FLastColour = FOriginalColour;
    FCurrentLabel = FOriginalLabel;
    setText(QString(FCurrentLabel).replace("&&", "&"));
    SetVisible(this, true);
    ChangeColor();
}

void TJexLabel::Loaded()
{
    SetCaption(FCurrentLabel);
    ChangeColor();
}

void TJexLabel::mousePressEvent(QMouseEvent *event)
{
    if (LabelList.Assigning() && event->button() == Qt::RightButton)
        Guarded([this] { Fire(CustomizeCaption, *this); });
    else
        QLabel::mousePressEvent(event);
}

void TJexLabel::contextMenuEvent(QContextMenuEvent *event)
{
    if (LabelList.Assigning())
        return;
    TJexPopupMenu menu(this);
    menu.Add("&Copy Text", [this] { CopyText(QString(text()).replace("\r\n", " ").replace('\r', ' ').remove('\n')); });
    menu.exec(event->globalPos());
}
