#pragma once
#include <QObject>
#include <QString>
#include <algorithm>
#include <type_traits>
#include <utility>
#include <vector>

class QWidget;
class TForm;
class ComponentOwner;
void ForgetComponent(const QObject *component);

// A component is any QObject (field, label, menu, timer ...) that a form or a frame owns under a name. Names are stored
// data: captions, rights and layouts hang on them. What follows works for every widget, owned or not.

QString Name(const QObject *component);
int Tag(const QObject *component);
void SetTag(QObject *component, int tag);
QString Hint(const QWidget *control);
void SetHint(QWidget *control, const QString &hint);

// A control's own settings, whatever its parents' state. (isVisible() and isEnabled() answer another question.)
bool Visible(const QWidget *control);
void SetVisible(QWidget *control, bool visible);
bool Enabled(const QWidget *control);
void SetEnabled(QWidget *control, bool enabled);
void ScrollIntoView(QWidget *control); // in all scrolled areas around it, once the layout is up to date

// The form or frame that owns a component; for a part of a component, the owner of that component.
ComponentOwner *OwnerOf(const QObject *component);
// The form it belongs to, through all frames; none when there is none.
TForm *FormOf(const QObject *component);
// True while the form that holds the component is being built, before its FormCreate.
bool Loading(const QObject *component);

// A control whose Visible or Enabled is more than Qt's (a field that is read-only stays disabled, a page shows by its
// tab) derives from this as well; the functions above then ask it.
class OwnSettings
{
public:
    virtual ~OwnSettings() = default;
    virtual bool OwnVisible() const = 0;
    virtual void SetOwnVisible(bool visible) = 0;
    virtual bool OwnEnabled() const = 0;
    virtual void SetOwnEnabled(bool enabled) = 0;
};

// A component that has something to do when its form's design is complete. Called in the order of creation, before
// FormCreate.
class HasLoaded
{
public:
    virtual ~HasLoaded() = default;
    virtual void Loaded() = 0;
};

// On the letters or on the number pad.
inline bool IsEnter(int key)
{
    return key == Qt::Key_Return || key == Qt::Key_Enter;
}

// A component that answers keys of its form wherever the focus is (the letters of a menu). Asked after FormKeyDown.
class TakesFormKeys
{
public:
    virtual ~TakesFormKeys() = default;
    virtual bool TakeFormKey(int key, Qt::KeyboardModifiers shift) = 0; // true: done with it
};

// A field that was changed gives its loaded value back by Escape, a menu the keyboard. Only the next one is for its
// screen.
class TakesEscape
{
public:
    virtual ~TakesEscape() = default;
    virtual bool TakeEscape() = 0; // false: there is nothing to give back
};

// What a component offers so that a screen's rights reach it: a grid that can be printed, a menu with commands.
class HasRights
{
public:
    virtual ~HasRights() = default;
    virtual void AllowPrinting(bool) {}
    virtual void ForbidSaving() {}
    virtual void ForbidDeleting() {}
};

// What a form, and a frame inside a form, owns: its components in the order of their creation.
class ComponentOwner
{
public:
    // Declares a component as a member: TJexxEdit *pdeFName = Own<TJexxEdit>("pdeFName");
    // The component's constructor gets the owning widget as its parent, behind the arguments given here.
    template <class T, class... Arguments> T *Own(const char *name, Arguments &&...arguments);
    // Takes over a component that was made elsewhere (fields that users define, menus copied at run time).
    void Adopt(QObject *component, const QString &name);

    const std::vector<QObject *> &Components() const { return FComponents; }
    QObject *FindComponent(const QString &name) const; // without regard to case
    template <class T> T *Find(const QString &name) const { return dynamic_cast<T *>(FindComponent(name)); }
    // Every component of a type, in order. The list may change meanwhile.
    template <class T> std::vector<T *> All() const;

    QWidget *OwnerWidget() const { return FWidget; }

protected:
    explicit ComponentOwner(QWidget *widget) : FWidget(widget) {}
    ~ComponentOwner();
    ComponentOwner(const ComponentOwner &) = delete;
    ComponentOwner &operator=(const ComponentOwner &) = delete;
    void DestroyComponents(); // last one first

private:
    friend void ForgetComponent(const QObject *component);
    QWidget *FWidget;
    std::vector<QObject *> FComponents;
};

template <class T, class... Arguments> T *ComponentOwner::Own(const char *name, Arguments &&...arguments)
{
    T *component;
    if constexpr (std::is_constructible_v<T, Arguments..., QWidget *>)
        component = new T(std::forward<Arguments>(arguments)..., FWidget);
    else
        component = new T(std::forward<Arguments>(arguments)...);
    Adopt(component, QString::fromLatin1(name));
    return component;
}

template <class T> std::vector<T *> ComponentOwner::All() const
{
    std::vector<T *> found;
    for (QObject *component : FComponents)
        if (auto *wanted = dynamic_cast<T *>(component))
            found.push_back(wanted);
    return found;
}
