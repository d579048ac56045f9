/*
 * Builds a frameless window around a single pane of rolling text. The constructor gives the pane
 * its text first, then the speed, then a height and a color for each line style, and sets it in
 * motion last. Nothing here keeps a pointer to the pane: the layout makes it a child of the
 * dialog, which deletes it.
 */
#include "shell/help/CDlgCredits.h"

#include "controls/widgets/CCreditStatic.h"

#include <QVBoxLayout>

namespace zelto {
namespace {

constexpr QSize kPaneSize(420, 240);
constexpr int kBorder = 3;
constexpr int kSpeedSlot = 2;
constexpr int kStepMilliseconds = 20;
constexpr int kTextHeights[] = {28, 20, 16, 14};
/// They lift the last line of the text into view.
constexpr int kEmptyLinesAtEnd = 5;

constexpr char kCredits[] =
    QT_TRANSLATE_NOOP("zelto::CDlgCredits", "Zelto\t|A modeller for the POV-Ray ray tracer|||"
                                            "Made by\n|the contributors to the Zelto project|||"
                                            "Rendering\n|POV-Ray\r|the Persistence of Vision Raytracer|||"
                                            "Built with\n||"
                                            "Qt\r|windows, menus and dialogs||"
                                            "OpenGL\r|the panes||"
                                            "libpng and libjpeg\r|pictures||"
                                            "Fontconfig\r|finding fonts||"
                                            "{fmt}\r|numbers as text|||"
                                            "Thank you for modelling with Zelto\r|||"
                                            "(ESC to continue)");

} // namespace

CDlgCredits::CDlgCredits(QWidget* parent) : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint)
{
    setWindowTitle(tr("Credits"));
    auto* pane = new CCreditStatic;
    pane->setObjectName("credits");
    pane->setFixedSize(kPaneSize);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(kBorder, kBorder, kBorder, kBorder);
    // Keeps the window at the size its layout asks for: the pane of 420 by 240 with 3 pixels on
    // each side makes 426 by 246.
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addWidget(pane);

    // The empty lines are added after the translation, so a translated text need not carry them.
    pane->SetCredits(tr(kCredits) + QString(kEmptyLinesAtEnd, u'|'), u'|');
    pane->SetSpeed(kSpeedSlot, kStepMilliseconds);
    // The place in the array is the number of the style: 28 goes to style 0 and 14 to style 3.
    // Another order of heights restyles the text.
    for (int index = 0; const int height : kTextHeights) {
        const auto style = CCreditStatic::LineStyle(index++);
        pane->SetTextHeight(style, height);
        pane->SetColor(style, Qt::white);
    }
    pane->StartScrolling();
}

} // namespace zelto
