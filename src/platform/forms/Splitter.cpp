#include "platform/forms/Splitter.h"

#include "platform/forms/Handler.h"

#include <QAction>
#include <QMouseEvent>

namespace
{
constexpr int Near = 20; // pixels

class Border : public QSplitterHandle
{
public:
    explicit Border(TSplitter &splitter) : QSplitterHandle(Qt::Horizontal, &splitter), FSplitter(splitter)
    {
        auto *restore = new QAction("Original splitter position", this);
        On(restore, &QAction::triggered, [&splitter] { splitter.Restore(); });
        addAction(restore);
        setContextMenuPolicy(Qt::ActionsContextMenu);
    }

private:
    void mouseDoubleClickEvent(QMouseEvent *) override { FSplitter.Restore(); }
    TSplitter &FSplitter;
};
} // namespace

TSplitter::TSplitter(QWidget *parent) : QSplitter(Qt::Horizontal, parent)
{
    setChildrenCollapsible(false);
    On(this, &QSplitter::splitterMoved, [this] {
        if (std::abs(sizes()[0] - FOriginal) < Near)
            Restore();
    });
}

QSplitterHandle *TSplitter::createHandle()
{
    return new Border(*this);
}

void TSplitter::SetOriginalWidth(int left)
{
    FOriginal = left;
    setStretchFactor(1, 1); // the right half gets what is left
    Restore();
}

void TSplitter::Restore()
{
    const int all = sizes()[0] + sizes()[1]; // nothing before it is shown
    setSizes({FOriginal, all > FOriginal ? all - FOriginal : FOriginal});
}
