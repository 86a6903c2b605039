#include "platform/forms/Application.h"
#include "platform/forms/Form.h"
#include "platform/forms/SmoothMenu.h"
#include <QHBoxLayout>

namespace
{
// Stands in for the main window until the desktop is there.
class TfrmStart : public TForm
{
public:
    TJexSmoothMenu *mnuUser = Own<TJexSmoothMenu>("mnuUser");

    void Design() override
    {
        SetCaption("Korvel");
        auto *layout = new QHBoxLayout(this);
        layout->addWidget(mnuUser, 0, Qt::AlignTop | Qt::AlignLeft);
        mnuUser->Add("&Close", 1, [this] { Close(); });
        resize(820, 675);
    }
};
} // namespace

int main(int argc, char **argv)
{
    Application application(argc, argv);
    auto *desktop = MakeForm<TfrmStart>();
    SetMainForm(desktop);
    desktop->Show();
    return application.exec();
}
