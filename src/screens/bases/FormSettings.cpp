#include "screens/bases/FormSettings.h"

#include <QScreen>

void GetFormSettings(TForm &form, const TFormSettings &settings)
{
    if (!settings.Place.isValid())
        return;
    const QSize desktop = form.screen()->availableGeometry().size();
    form.SetPosition(TPosition::Designed);
    form.setGeometry({settings.Place.topLeft(), settings.Place.size().boundedTo(desktop)});
    form.SetWindowState(settings.State);
}

void SaveFormSettings(const TForm &form, TFormSettings &settings)
{
    if (form.Docked())
        return;
    const bool fills = form.WindowState() == TWindowState::Maximized;
    settings = {fills ? form.normalGeometry() : form.geometry(),
                fills ? TWindowState::Maximized : TWindowState::Normal};
}
