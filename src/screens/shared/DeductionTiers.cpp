#include "screens/shared/DeductionTiers.h"

#include "controls/layout/Page.h"

#include <QGridLayout>

static constexpr char Money[] = "$,0.00;($,0.00)", Percent[] = ",0.000;-,0.000";

TDeductionTiers::TDeductionTiers(ComponentOwner &screen)
    : lblLimit(screen.Own<QLabel>("lblLimit")), lblShare(screen.Own<QLabel>("lblShare"))
{
    for (std::size_t i = 0; i < size(); ++i) {
        const QByteArray level = "Level0" + QByteArray::number(int(i) + 1);
        at(i) = {screen.Own<TJexNumEdit>(("pdnum" + level + "Limit").constData()),
                 screen.Own<TJexNumEdit>(("pdnum" + level + "Amount").constData()),
                 screen.Own<TJexNumEdit>(("pdnum" + level + "Percent").constData()),
                 screen.Own<QLabel>(("lbl" + level + "Until").constData())};
    }
}

void TDeductionTiers::Design(QWidget *page, const QString &table)
{
    auto *cells = new QGridLayout(page);
    cells->setHorizontalSpacing(Scaled(24, page));
    cells->addWidget(lblLimit, 0, 0, 1, 2);
    lblShare->setAlignment(Qt::AlignRight);
    cells->addWidget(new QLabel("More Than"), 1, 0, Qt::AlignRight);
    cells->addWidget(new QLabel("But Not More Than"), 1, 1, Qt::AlignRight);
    cells->addWidget(lblShare, 1, 2);
    for (std::size_t i = 0; i < size(); ++i) {
        TDeductionTier &tier = at(i);
        const int row = int(i) + 2;
        for (const auto &[field, column] :
             {std::pair(tier.Limit, "Limit"), std::pair(tier.Amount, "Amount"), std::pair(tier.Percent, "Percent")}) {
            field->SetJexTable(table);
            field->SetJexTColumn(QString("Level0%1%2").arg(i + 1).arg(column));
            field->SetEditControlWidth(110);
        }
        tier.Limit->OnExit = [this] { Show(); };
        tier.Amount->SetDisplayFormat(Money);
        Field(tier.Percent).Kind(ntFloat).Rounding(ToThousandths).Format(Percent);
        cells->addWidget(tier.Limit, row, 0, Qt::AlignRight);
        cells->addWidget(tier.Until, row, 1, Qt::AlignRight | Qt::AlignVCenter);
        cells->addWidget(tier.Amount, row, 2, Qt::AlignRight);
        cells->addWidget(tier.Percent, row, 2, Qt::AlignRight);
    }
    ShowMethod(u'A', {});
    cells->setRowStretch(cells->rowCount(), 1);
    cells->setColumnStretch(3, 1);
}

void TDeductionTiers::ShowMethod(QChar method, const QString &limitCaption)
{
    lblLimit->setText(limitCaption);
    lblShare->setText(method == u'P' ? "Percent" : "Amount");
    for (TDeductionTier &tier : *this) {
        SetVisible(tier.Amount, method == u'A');
        SetVisible(tier.Percent, method == u'P');
        tier.Limit->SetDisplayFormat(method == u'P' ? Money : ",0.##"); // amounts go by months or hours
        if (method != u'A')
            tier.Amount->SetValue(0);
        if (method != u'P')
            tier.Percent->SetValue(0);
    }
}

void TDeductionTiers::Allow(bool editable)
{
    FEditable = editable;
    Show();
}

void TDeductionTiers::Clear()
{
    for (TDeductionTier &tier : *this)
        for (TJexNumEdit *field : {tier.Limit, tier.Amount, tier.Percent})
            field->SetValue(0);
}

// A range can be used once it has a lower end; what follows the last one isn't used.
void TDeductionTiers::Show()
{
    at(0).Limit->SetValue(0);
    for (std::size_t i = 0; i < size(); ++i) {
        TDeductionTier &tier = at(i);
        const auto used = [&](std::size_t which) {
            return which == 0 || (which < size() && at(which).Limit->GetValue() > Decimal(0));
        };
        if (!used(i)) {
            tier.Amount->SetValue(0);
            tier.Percent->SetValue(0);
        }
        tier.Until->setText(!used(i) ? "Not Used" : used(i + 1) ? at(i + 1).Limit->GetEditText() : "Or Higher");
        SetEnabled(tier.Limit, FEditable && i > 0 && used(i - 1));
        SetEnabled(tier.Amount, FEditable && used(i));
        SetEnabled(tier.Percent, FEditable && used(i));
    }
}
