#include "platform/forms/Component.h"
#include "platform/forms/Form.h"
#include <QHash>
#include <QScrollArea>
#include <QStackedWidget>
#include <QTimer>

namespace
{
struct Record {
    ComponentOwner *owner = nullptr;
    int tag = 0;
};

QHash<const QObject *, Record> &Records()
{
    static QHash<const QObject *, Record> records;
    return records;
}

Record &RecordOf(QObject *component)
{
    auto found = Records().find(component);
    if (found == Records().end()) {
        found = Records().insert(component, {});
        QObject::connect(component, &QObject::destroyed, &ForgetComponent);
    }
    return *found;
}
} // namespace

void ForgetComponent(const QObject *component)
{
    if (ComponentOwner *owner = Records().take(component).owner)
        std::erase(owner->FComponents, component);
}

QString Name(const QObject *component)
{
    return component->objectName();
}

int Tag(const QObject *component)
{
    return Records().value(component).tag;
}

void SetTag(QObject *component, int tag)
{
    RecordOf(component).tag = tag;
}

QString Hint(const QWidget *control)
{
    return control->toolTip();
}

void SetHint(QWidget *control, const QString &hint)
{
    control->setToolTip(hint);
}

bool Visible(const QWidget *control)
{
    if (auto *own = dynamic_cast<const OwnSettings *>(control))
        return own->OwnVisible();
    if (auto *form = dynamic_cast<const TForm *>(control))
        return form->Showing();
    // A stack hides the pages behind the front one; that is its doing, not their setting.
    if (qobject_cast<QStackedWidget *>(control->parentWidget()))
        return true;
    return !control->testAttribute(Qt::WA_WState_ExplicitShowHide) || !control->isHidden();
}

void SetVisible(QWidget *control, bool visible)
{
    if (auto *own = dynamic_cast<OwnSettings *>(control))
        own->SetOwnVisible(visible);
    else if (auto *form = dynamic_cast<TForm *>(control))
        visible ? form->Show() : form->Hide();
    else
        control->setVisible(visible);
}

bool Enabled(const QWidget *control)
{
    if (auto *own = dynamic_cast<const OwnSettings *>(control))
        return own->OwnEnabled();
    return !control->testAttribute(Qt::WA_ForceDisabled);
}

void SetEnabled(QWidget *control, bool enabled)
{
    if (auto *own = dynamic_cast<OwnSettings *>(control))
        own->SetOwnEnabled(enabled);
    else
        control->setEnabled(enabled);
}

void ScrollIntoView(QWidget *control)
{
    QTimer::singleShot(0, control, [control] {
        for (QWidget *around = control->parentWidget(); around; around = around->parentWidget())
            if (auto *area = qobject_cast<QScrollArea *>(around))
                area->ensureWidgetVisible(control);
    });
}

ComponentOwner *OwnerOf(const QObject *component)
{
    for (; component; component = component->parent()) {
        if (ComponentOwner *owner = Records().value(component).owner)
            return owner;
        if (auto *owner = dynamic_cast<ComponentOwner *>(component->parent()))
            return owner;
    }
    return nullptr;
}

TForm *FormOf(const QObject *component)
{
    while (component) {
        if (auto *form = dynamic_cast<const TForm *>(component))
            return const_cast<TForm *>(form);
        ComponentOwner *owner = OwnerOf(component);
        component = owner ? owner->OwnerWidget() : nullptr;
    }
    return nullptr;
}

bool Loading(const QObject *component)
{
    const TForm *form = FormOf(component);
    return form && form->Loading();
}

void ComponentOwner::Adopt(QObject *component, const QString &name)
{
    component->setObjectName(name);
    Record &record = RecordOf(component);
    if (record.owner)
        std::erase(record.owner->FComponents, component);
    record.owner = this;
    FComponents.push_back(component);
}

QObject *ComponentOwner::FindComponent(const QString &name) const
{
    for (QObject *component : FComponents)
        if (component->objectName().compare(name, Qt::CaseInsensitive) == 0)
            return component;
    return nullptr;
}

ComponentOwner::~ComponentOwner()
{
    DestroyComponents();
}

void ComponentOwner::DestroyComponents()
{
    while (!FComponents.empty()) {
        QObject *last = FComponents.back();
        delete last; // leaves the list by its record
        if (!FComponents.empty() && FComponents.back() == last)
            FComponents.pop_back();
    }
}
