#include "screens/bases/FormSettings.h"

void GetFormSettings(TForm &form, const TFormSettings &settings)
{
    if (!settings.Place.isValid())
        return;
    form.SetPosition(TPosition::Designed);
    form.resize(settings.Place.size());
    form.move(settings.Place.topLeft());
    form.SetWindowState(settings.State);
}

void SaveFormSettings(const TForm &form, TFormSettings &settings)
{
    if (form.Docked())
        return;
    const bool fills = form.WindowState() == TWindowState::Maximized;
    // The place is that of the frame, which the window system adds again.
    const QPoint frame = form.geometry().topLeft() - form.pos();
    settings = {(fills ? form.normalGeometry() : form.geometry()).translated(-frame),
                fills ? TWindowState::Maximized : TWindowState::Normal};
}
