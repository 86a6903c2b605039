#pragma once

#include "foundation/Globals.h"
#include "platform/forms/Form.h"

#include <array>
#include <concepts>

// The open screens: fifty numbered places, one screen each. A screen enters while it is created and leaves when it is
// destroyed.
class TWindowQueue
{
public:
    static constexpr int MaxWindows = 50;

    int NewWindow() const;     // the lowest free place, -1 when all are taken
    int AddForm(TForm *form);  // its place, -1 when there is none
    void NilForm(TForm *form); // empties its place
    int IndexOfObject(const TForm *form) const;
    TForm *Form(int place) const { return FPlaces[std::size_t(place)]; }
    // The open screens in the order of their places.
    std::vector<TForm *> Forms() const;
    // The first screen of a class, and with this caption when one is given; none when there is none.
    template <class T> T *FindForm(const QString &caption = {}) const;
    // The open screen of a record: the first that the question answers true for.
    template <class T, std::predicate<T &> Which> T *FindForm(Which which) const;

    void ShowForm(TForm *form); // brings it forward, also from behind a tab
    void SetFormParent(TForm *form, QWidget *page);

    TForm *CurrentForm() const { return FCurrentForm; } // the one brought forward last
    TForm *NewestForm() const { return FNewestForm; }   // the one that entered last

private:
    std::array<TForm *, MaxWindows + 1> FPlaces{}; // the places count from 1
    TForm *FCurrentForm = nullptr, *FNewestForm = nullptr;
};

extern TWindowQueue g_wq;

template <class T, std::predicate<T &> Which> T *TWindowQueue::FindForm(Which which) const
{
    for (TForm *form : Forms())
        if (auto *found = dynamic_cast<T *>(form); found && which(*found))
            return found;
    return nullptr;
}

template <class T> T *TWindowQueue::FindForm(const QString &caption) const
{
    return FindForm<T>(
        [&](const T &form) { return caption.isEmpty() || form.Caption().compare(caption, Qt::CaseInsensitive) == 0; });
}

template <class T, class Prepare> bool Prepared(T &screen, Prepare &prepare)
{
    if constexpr (std::is_void_v<decltype(prepare(screen))>)
        return prepare(screen), true;
    else
        return bool(prepare(screen));
}

// How every loader opens its screen. One that is open for the same record comes forward; otherwise a new one is made,
// given its record and shown, as long as there is a free place.
//
//     OpenInQueue<TfrmWorkSite>([&](auto &open) { return open.FWorkSiteID == id; },
//                               [&](auto &screen) { screen.SetWorkSiteID(id); });
// Where the preparation answers, false means that there is nothing to show. What follows it goes to the constructor.
//
// While the main window builds its role tabs the screen is not shown: the main window docks and shows it.
template <class T, class IsSame, class Prepare, class... Arguments>
T *OpenInQueue(IsSame isSame, Prepare prepare, Arguments &&...arguments)
{
    if (T *open = g_wq.FindForm<T>([&](T &form) { return !form.Modal() && isSame(form); })) {
        g_wq.ShowForm(open);
        open->CalledAgain();
        return open;
    }
    if (g_wq.NewWindow() < 0)
        return nullptr;
    T *screen = MakeForm<T>(std::forward<Arguments>(arguments)...);
    try {
        if (!Prepared(*screen, prepare)) {
            screen->Free();
            return nullptr;
        }
        if (!RoleTabs)
            screen->Show();
    } catch (...) {
        screen->Free();
        throw;
    }
    return screen;
}

// The same for a modal screen: always a new one. Answers its modal result.
template <class T, class Prepare, class... Arguments> int OpenModalInQueue(Prepare prepare, Arguments &&...arguments)
{
    if (g_wq.NewWindow() < 0)
        return mrNone;
    const auto screen = MakeDialog<T>(std::forward<Arguments>(arguments)...);
    return Prepared(*screen, prepare) ? screen->ShowModal() : int(mrNone);
}
