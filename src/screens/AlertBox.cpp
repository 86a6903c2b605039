#include "screens/AlertBox.h"

#include "controls/JexButton.h"
#include "foundation/Database.h"
#include "foundation/SqlText.h"
#include "platform/forms/Style.h"
#include "screens/BForm.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPainter>
#include <QPainterPath>

namespace
{
constexpr int Corner = 18;

class TspaForm : public TBForm
{
public:
    explicit TspaForm(const QString &message)
    {
        setObjectName("spaForm");
        setWindowFlags(Qt::Dialog | Qt::FramelessWindowHint);
        SetPosition(TPosition::ScreenCenter);
        msg->setText(message);
    }

    void Design() override
    {
        SetCaption("Korvel Status Message");
        msg->setTextFormat(Qt::PlainText);
        msg->setWordWrap(true);
        msg->setMinimumWidth(msg->fontMetrics().averageCharWidth() * 45);
        Button1->setText("OK");
        Button1->setDefault(true);
        Button1->SetOnClick([this] { SetModalResult(mrOk); });
        SetCancelButton(Button1);
        SetActiveControl(Button1);
        auto *row = new QHBoxLayout(this);
        row->setContentsMargins(22, 20, 22, 20);
        row->setSpacing(16);
        row->addWidget(msg, 1);
        row->addWidget(Button1);
    }

protected:
    void resizeEvent(QResizeEvent *event) override
    {
        TBForm::resizeEvent(event);
        setMask(QRegion(Outline().toFillPolygon().toPolygon()));
    }

    void paintEvent(QPaintEvent *) override
    {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        QLinearGradient green(0, 0, 0, height());
        green.setColorAt(0, Qt::white);
        green.setColorAt(0.5, QColor(0xAA, 0xF0, 0xAD));
        green.setColorAt(1, Qt::white);
        painter.setPen(QPen(QColor(0x7D, 0xA2, 0x7D), 2));
        painter.setBrush(green);
        painter.drawPath(Outline());
    }

private:
    QPainterPath Outline() const
    {
        QPainterPath path;
        path.addRoundedRect(QRectF(rect()).adjusted(1, 1, -1, -1), Corner, Corner);
        return path;
    }

    QLabel *msg = Own<QLabel>("msg");
    TJexButton *Button1 = Own<TJexButton>("Button1");
};

void Alert(const QString &text)
{
    if (MessageBoxHook && MessageBoxHook({.Text = text, .Type = TMsgType::Warning}))
        return;
    MakeDialog<TspaForm>(text)->ShowModal();
}
} // namespace

void EmployeeAlert(const QString &employeeId, const QString &message)
{
    const QStringList name =
        db1->GetArrayString(Sql("SELECT First_Name, Last_Name FROM EmployeeMaster WHERE Employee_ID = ?", employeeId));
    Alert("Employee Alert: \n" + name.join(' ') + ": " + message);
}

void DivisionAlert(const QString &message)
{
    Alert("Division Alert: " + message);
}
