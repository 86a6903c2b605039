#include "controls/captions/JexCustomLabel.h"

#include "controls/captions/CustomLabels.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

#include <QMouseEvent>

TJexCustomLabel::TJexCustomLabel(QWidget *field) : QLabel(field)
{
    setTextFormat(Qt::PlainText);
    SetColour({});
}

void TJexCustomLabel::SetCaption(const QString &caption)
{
    const QString blank = QStringLiteral("(xx)");
    if (LabelList.Assigning())
        FCaption = caption.trimmed().isEmpty() ? blank : caption;
    else
        FCaption = caption.trimmed() == blank ? QString() : caption;
    setText(ShownCaption(FCaption));
}

QColor TJexCustomLabel::Colour() const
{
    return palette().color(QPalette::WindowText);
}

void TJexCustomLabel::SetColour(const QColor &colour)
{
    QPalette own;
    own.setColor(QPalette::Disabled, QPalette::WindowText, QColor(Look::Muted)); // what it names is still read
    if (colour.isValid()) {
        own.setColor(QPalette::Active, QPalette::WindowText, colour);
        own.setColor(QPalette::Inactive, QPalette::WindowText, colour);
    }
    setPalette(own);
}

void TJexCustomLabel::ChangeColor()
{
    SetColour(LabelList.Assigning() ? QColor(Qt::red) : LastColour);
}

void TJexCustomLabel::SetBold(bool bold)
{
    if (bold == Bold())
        return;
    QFont own = font();
    own.setBold(bold);
    setFont(own);
}

void TJexCustomLabel::mousePressEvent(QMouseEvent *event)
{
    Guarded([&] {
        if (LabelList.Assigning() && event->button() == Qt::RightButton)
            Fire(OnCustomise);
        else if (event->button() == Qt::LeftButton)
            Fire(OnClick);
    });
}
