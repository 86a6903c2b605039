#include "controls/fields/SpellCheck.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "support/ScreenTest.h"

#include <QLineEdit>
#include <QListWidget>
#include <QPlainTextEdit>
#include <QTest>

class SpellCheckTest : public ScreenTest
{
protected:
    // One answer for each dialog: a button, or a text for the word.
    void Expect(const QString &word, const QString &answer)
    {
        WhenModal([=, this](TForm &dialog) {
            EXPECT_EQ(dialog.Caption(), "Spell Check for \"" + word + '"');
            if (answer.startsWith('b'))
                return Click(&dialog, answer);
            QTest::keyClicks(dialog.focusWidget(), answer.mid(1)); // the word is marked: the text takes its place
            QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
        });
    }
};

TEST_F(SpellCheckTest, ChangesWordsInPlace)
{
    QPlainTextEdit memo;
    memo.setPlainText("She don't recieve 2ndd calls; re-entr\nthe résumé wich is teh last.");
    memo.show();
    Expect("recieve", "=receive all of");
    Expect("ndd", "bIgnore");
    Expect("entr", "=enter");
    WhenModal([&](TForm &dialog) {
        auto *suggestions = dialog.Find<QListWidget>("lbSuggestions");
        const auto found = suggestions->findItems("which", Qt::MatchExactly);
        ASSERT_EQ(found.size(), 1) << dialog.Caption().toStdString();
        suggestions->setCurrentItem(found[0]);
        SavePicture(&dialog, "SpellCheck");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        Click(&dialog, "bChange");
    });
    Expect("teh", "bClose");
    EXPECT_EQ(CheckMemoTextSpelling(memo), 3);
    EXPECT_EQ(memo.toPlainText().toStdString(),
              "She don't receive all of 2ndd calls; re-enter\nthe résumé which is teh last.");
    EXPECT_EQ(Messages().last(), "Spell Check Complete\n\n3 words changed");
}

TEST_F(SpellCheckTest, KeepsToTheRoomOfAField)
{
    QLineEdit box;
    box.setMaxLength(15);
    box.setText("teh offr, mised");
    box.show();
    Expect("teh", "=these");
    Expect("offr", "bIgnore");
    Expect("mised", "=missed");
    EXPECT_EQ(CheckEditTextSpelling(box), 2);
    EXPECT_EQ(box.text(), "the offr, misse");

    TJexxMemo memo;
    memo.SetMaxLength(10);
    memo.SetMemoText("a wich way");
    memo.show();
    Expect("wich", "=which");
    CheckMemoTextSpelling(*memo.Box());
    EXPECT_EQ(memo.GetMemoText(), "a whic way");
}
