#include "screens/dialogs/AlertBox.h"

#include "controls/fields/JexButton.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/RoundedForm.h"

#include <QHBoxLayout>
#include <QLabel>

namespace
{
class TspaForm : public TRoundedForm
{
public:
    explicit TspaForm(const QString &message)
    {
        setObjectName("spaForm");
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

private:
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
