#include "screens/register/WindowQueue.h"

#include "platform/forms/PageControl.h"

#include <algorithm>

TWindowQueue g_wq;

int TWindowQueue::NewWindow() const
{
    return IndexOfObject(nullptr);
}

int TWindowQueue::IndexOfObject(const TForm *form) const
{
    const auto found = std::find(FPlaces.begin() + 1, FPlaces.end(), form);
    return found == FPlaces.end() ? -1 : int(found - FPlaces.begin());
}

int TWindowQueue::AddForm(TForm *form)
{
    int place = IndexOfObject(form);
    if (place < 0 && (place = NewWindow()) > 0) {
        FPlaces[std::size_t(place)] = form;
        FNewestForm = form;
    }
    return place;
}

void TWindowQueue::NilForm(TForm *form)
{
    if (const int place = IndexOfObject(form); place > 0)
        FPlaces[std::size_t(place)] = nullptr;
    if (FCurrentForm == form)
        FCurrentForm = nullptr;
    if (FNewestForm == form)
        FNewestForm = nullptr;
}

std::vector<TForm *> TWindowQueue::Forms() const
{
    std::vector<TForm *> forms;
    std::copy_if(FPlaces.begin(), FPlaces.end(), std::back_inserter(forms), [](TForm *form) { return form; });
    return forms;
}

void TWindowQueue::ShowForm(TForm *form)
{
    if (IndexOfObject(form) < 0)
        return;
    FCurrentForm = form;
    if (form->Docked())
        for (QWidget *around = form->parentWidget(); around; around = around->parentWidget())
            if (auto *page = dynamic_cast<TTabSheet *>(around))
                page->PageControl()->SetActivePage(page);
    form->Show();
    if (QWidget *control = form->Docked() ? form->ActiveControl() : nullptr)
        control->setFocus(); // as a window's activation does
}

void TWindowQueue::SetFormParent(TForm *form, QWidget *page)
{
    form->Dock(page);
}
