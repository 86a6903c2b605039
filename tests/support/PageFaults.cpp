#include "support/PageFaults.h"
#include "platform/forms/Pages.h"

QString PageFaults(const Pages &pages)
{
    QStringList faults;
    for (int page = 1; page <= pages.Count(); ++page) {
        const std::vector<Pages::Found> texts = pages.TextsWithPlaces(page);
        const QRectF paper = QRectF(QPointF(), pages.Paper(page)).adjusted(4, 4, -4, -4); // what printers reach
        const auto fault = [&](const QString &text, const char *what, const QString &other = {}) {
            faults << QString("page %1: \"%2\" %3%4").arg(page).arg(text, what, other);
        };
        for (auto text = texts.begin(); text != texts.end(); ++text) {
            if (!paper.contains(text->Capital))
                fault(text->Text, "leaves the paper");
            if (text->Drawn != text->Text)
                fault(text->Text, "is cut");
            for (auto other = texts.begin(); other != text; ++other)
                if (const QRectF common = text->Capital & other->Capital; common.width() > 0.3 && common.height() > 0.3)
                    fault(text->Text, "stands on ", other->Text);
        }
    }
    if (faults.size() > 8)
        faults = faults.mid(0, 8) << QString("and %1 more").arg(faults.size() - 8);
    return faults.join('\n');
}
