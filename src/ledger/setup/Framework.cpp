#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/services/GLConfiguration.h"
#include "ledger/setup/Setup.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

#include <QLabel>

namespace
{
struct Segment {
    const char *Name, *Values, *Table; // whose largest number says how short the segment may be
};
constexpr Segment Segments[GL_SEGMENT_COUNT] = {{"Corporation", "company", "GL_CORPORATION"},
                                                {"Department", "department", "GL_DEPARTMENT"},
                                                {"Account", "account", "GL_ACCOUNT"},
                                                {"Subaccount", "subaccount", nullptr}};

// How account numbers are written: the order and length of their segments and what stands between them.
class TfrmGLFramework : public TBaseOKCancelForm
{
public:
    TfrmGLFramework() { SetScreenID("GL80"); }
    void Design() override
    {
        SetCaption(QString(GLConfigurationTitle) + "Framework");
        Page page(Content());
        for (int type = 0; type < GL_SEGMENT_COUNT; ++type) {
            const Segment &segment = Segments[type];
            const int least = FLeast[type] = segment.Table ? LengthInUse(segment) : 1;
            FOrders[type] = page.New<TJexCombo>(QString("pdcb") + segment.Name, segment.Name)
                                .Items({"1", "2", "3", "4"})
                                .NoClear()
                                .Width(60)
                                .OnClick([this, type] { OrderChanged(type); });
            FLengths[type] = page.NewBeside<TJexNumEdit>(QString("pdne") + segment.Name, "Length")
                                 .Kind(ntInteger)
                                 .Width(60)
                                 .OnChange([this] { ShowSample(); });
            FLengths[type]->SetUpDown(least, MAX_GL_SEGMENT_WIDTH);
            if (least > 1)
                SetHint(FLengths[type], QString("The minimum length is %1 to accommodate your current %2 values")
                                            .arg(QString::number(least), segment.Values));
        }
        page.Add(pdcbSeparator, "Separator").Items({"-  (Dash)", ".  (Period)"}).NoClear().Width(120).OnClick([this] {
            ShowSample();
        });
        page.Add(lblSample);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        for (int type = 0; type < GL_SEGMENT_COUNT; ++type) {
            const TSegmentOrderAndLength &segment = GLConfiguration.Segments()[std::size_t(type)];
            FOrders[type]->SetItemIndex(segment.Order - 1);
            FLengths[type]->SetValue(std::max(segment.Length, FLeast[type]));
            if (segment.Length < FLeast[type]) // the longer one is needed
                mnuMain->CloseMenu()->SetEnabled(false);
        }
        pdcbSeparator->SetItemIndex(GLConfiguration.SeparatorCharacter == u'.' ? 1 : 0);
        ShowSample();
    }

protected:
    bool Save() override
    {
        GLConfiguration.SetSegments(Chosen());
        GLConfiguration.PadCharacter = u'0';
        GLConfiguration.SeparatorCharacter = Separator();
        GLConfiguration.SaveToDatabase();
        return true;
    }

private:
    static int LengthInUse(const Segment &segment)
    {
        return std::max(
            1,
            int(db1->ExecuteCommand(QString("SELECT LEN(MAX(%1)) FROM %2").arg(segment.Name, segment.Table)).toInt()));
    }
    QChar Separator() const { return pdcbSeparator->GetEditText().isEmpty() ? u'-' : pdcbSeparator->GetEditText()[0]; }
    TGLSegments Chosen() const
    {
        TGLSegments segments;
        for (int type = 0; type < GL_SEGMENT_COUNT; ++type)
            segments[std::size_t(type)] = {FOrders[type]->GetItemIndex() + 1,
                                           std::max(FLeast[type], int(FLengths[type]->GetValue().ToDouble()))};
        return segments;
    }
    // Each place is taken once: who had this one gets the free one.
    void OrderChanged(int changed)
    {
        const int taken = FOrders[changed]->GetItemIndex();
        int free = 0;
        while (std::ranges::any_of(FOrders, [&](TJexCombo *order) { return order->GetItemIndex() == free; }))
            ++free;
        for (int type = 0; type < GL_SEGMENT_COUNT; ++type)
            if (type != changed && FOrders[type]->GetItemIndex() == taken)
                FOrders[type]->SetItemIndex(free);
        ShowSample();
    }
    // "0C-00D-000A-0S"
    void ShowSample()
    {
        if (!FLengths[GL_SEGMENT_COUNT - 1]) // the fields are still being made
            return;
        QStringList parts(GL_SEGMENT_COUNT);
        const TGLSegments segments = Chosen();
        for (int type = 0; type < GL_SEGMENT_COUNT; ++type)
            if (const auto [order, length] = segments[std::size_t(type)]; order > 0)
                parts[order - 1] = QString(length - 1, u'0') + Segments[type].Name[0];
        lblSample->setText("<b>" + parts.join(Separator()) + "</b>");
    }
    TJexCombo *FOrders[GL_SEGMENT_COUNT] = {}, *pdcbSeparator = Own<TJexCombo>("pdcbSeparator");
    TJexNumEdit *FLengths[GL_SEGMENT_COUNT] = {};
    int FLeast[GL_SEGMENT_COUNT];
    QLabel *lblSample = Own<QLabel>("lblSample");
};
} // namespace

void SetUpFramework()
{
    OpenModalInQueue<TfrmGLFramework>([](auto &) {});
}
