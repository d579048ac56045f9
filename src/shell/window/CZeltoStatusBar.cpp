/*
 * Shows one line of text on the left and a row of panes on the right. The setters store a piece of
 * state each and call `UpdatePanes`, which picks the line afresh: a prompt goes before news, and
 * news before the mouse hint. Signals of the edit session drop the news or just refresh the line.
 * Tips arrive as temporary messages of `QStatusBar`, which cover the line but not the permanent
 * panes, so `MakeRoomFor` hides the panes when a tip needs their space.
 */
#include "shell/window/CZeltoStatusBar.h"

#include "controls/commands/CommandList.h"
#include "controls/commands/CommandRouter.h"
#include "controls/number/ShownNumber.h"
#include "controls/user/StatusProgress.h"
#include "controls/widgets/ElidedLabel.h"
#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "model/CZeltoDoc.h"
#include "shell/window/AxisLockButton.h"
#include "shell/window/HeldKeyPanes.h"
#include "shell/window/MouseHint.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QMenu>
#include <QPainter>

namespace zelto {
namespace {

constexpr int kCoordinateDecimals = 4;
constexpr int kPaneSpacing = 4;
constexpr int kPromptMargin = 12;
// Pixels of the bar's width; below that the panes for held keys are hidden to leave room for the
// line.
constexpr int kNarrowestWithKeyPanes = 1000;
constexpr int kRoomForArrow = 24;
constexpr char kAxisLetters[] = "XYZ";

/// In the window's text color, thinned: not every desktop's palette has a color for faint text.
class FaintLabel : public QLabel {
public:
    using QLabel::QLabel;

protected:
    // Draws the text itself, as the opacity has to be set on the painter. Only plain text comes
    // out right: a label's picture, rich text or disabled look is not handled.
    void paintEvent(QPaintEvent*) override
    {
        constexpr double kOpacity = 0.6;
        QPainter painter(this);
        painter.setOpacity(kOpacity);
        painter.setPen(palette().color(QPalette::WindowText));
        painter.drawText(contentsRect(), int(alignment()), text());
    }
};

QWidget* MakeRow(int spacing, int margin = 4)
{
    auto* row = new QWidget;
    auto* layout = new QHBoxLayout(row);
    layout->setContentsMargins(margin, 0, margin, 0);
    layout->setSpacing(spacing);
    return row;
}

QLabel* AddLabel(QWidget& row, const QString& text)
{
    auto* label = new QLabel(text);
    row.layout()->addWidget(label);
    return label;
}

} // namespace

CZeltoStatusBar::CZeltoStatusBar(const EditSession& editor, CommandRouter& commands, QWidget* parent)
    : QStatusBar(parent), m_editor(editor), m_commands(commands), m_line(new ElidedLabel),
      m_progress(new StatusProgress), m_panes(MakeRow(kPaneSpacing, 0)),
      m_keyPanes(new HeldKeyPanes(commands.GetList().GetMouseModeModifiers()))
{
    setSizeGripEnabled(false);
    m_line->setObjectName("statusLine");
    // `Ignored` leaves the text's length out of the layout, so a long hint cannot force the window
    // to grow wider.
    m_line->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    QWidget* lineRow = MakeRow(0);
    lineRow->layout()->addWidget(m_line);
    addWidget(lineRow, 1);
    addPermanentWidget(m_progress);
    m_progress->ShowIdle();
    AddCoordinatePanes();
    AddSwitches(commands);
    m_panes->layout()->addWidget(m_keyPanes);
    addPermanentWidget(m_panes);
    // Qt sends this with an empty text too, when a tip goes away; that brings the panes back.
    connect(this, &QStatusBar::messageChanged, this, &CZeltoStatusBar::MakeRoomFor);

    // An empty text also goes through `UpdatePanes`, so these signals refresh the hint and the
    // level even when there is no news. `objectChanged` is connected to `UpdatePanes` alone and
    // leaves the news standing.
    const auto dropNews = [this] { ShowNews({}); };
    connect(&editor, &EditSession::selectionChanged, this, dropNews);
    connect(&editor.GetTools(), &MouseTools::changed, this, dropNews);
    connect(&editor, &EditSession::liveChangeEnded, this, dropNews);
    connect(&editor, &EditSession::sceneReplaced, this, dropNews);
    connect(&editor, &EditSession::objectChanged, this, &CZeltoStatusBar::UpdatePanes);
    UpdateCoordinatePanes({});
    UpdatePanes();
}

void CZeltoStatusBar::AddCoordinatePanes()
{
    QWidget* row = MakeRow(4);
    row->setToolTip(tr("The point under the mouse"));
    for (std::size_t axis = 0; axis < m_coordinates.size(); ++axis) {
        const QChar letter = QChar(kAxisLetters[axis]).toLower();
        row->layout()->addWidget(new FaintLabel(letter));
        m_coordinates[axis] = AddLabel(*row, {});
        m_coordinates[axis]->setObjectName(QString("coordinate%1").arg(kAxisLetters[axis]));
        // A minimum width keeps the panes from shifting as the numbers change under the mouse.
        // Longer numbers than the sample still widen the label.
        m_coordinates[axis]->setMinimumWidth(fontMetrics().horizontalAdvance("-00.0000 "));
    }
    m_panes->layout()->addWidget(row);
}

void CZeltoStatusBar::AddSwitches(CommandRouter& commands)
{
    m_visibility = new QToolButton;
    m_visibility->setObjectName("visibilityLevel");
    m_visibility->setToolTip(tr("Visibility level: objects of a higher level are not drawn"));
    m_visibility->setAutoRaise(true);
    // Measured with three digits, so the button keeps its width when the level changes; the extra
    // room is for the menu arrow.
    m_visibility->setMinimumWidth(fontMetrics().horizontalAdvance(tr("Level %1").arg(999)) + kRoomForArrow);
    m_visibility->setFocusPolicy(Qt::NoFocus);
    m_visibility->setPopupMode(QToolButton::InstantPopup);
    m_visibility->setMenu(new QMenu(m_visibility));
    // Counts through the ids from `VisibilityAll` to `Visibility9`, both included, so these have
    // to stay consecutive and in order of level.
    for (int level = 0; level <= CommandId::Visibility9 - CommandId::VisibilityAll; ++level)
        m_visibility->menu()->addAction(commands.GetAction(CommandId::VisibilityAll + level));
    m_panes->layout()->addWidget(m_visibility);

    QWidget* locks = MakeRow(2);
    // Relies on the lock commands for X, Y and Z following each other: axis 2 pairs the letter Z
    // with `LockX + 2`.
    for (int axis = 0; axis < 3; ++axis)
        locks->layout()->addWidget(new AxisLockButton(kAxisLetters[axis], commands.GetAction(CommandId::LockX + axis)));
    m_panes->layout()->addWidget(locks);
}

void CZeltoStatusBar::UpdateCoordinatePanes(const Vector3& point)
{
    clearMessage(); // Qt forgets to take back a button's tip when a dialog was closed while the mouse was on it.
    const std::array values{point.x, point.y, point.z};
    for (std::size_t axis = 0; axis < values.size(); ++axis)
        m_coordinates[axis]->setText(ShownNumber(values[axis], kCoordinateDecimals));
}

void CZeltoStatusBar::ShowGesture(Gesture gesture, bool throughCamera)
{
    m_throughCamera = throughCamera;
    m_gesture = gesture;
    UpdatePanes();
}

void CZeltoStatusBar::SetOverBrowser(bool on)
{
    m_overBrowser = on;
    UpdatePanes();
}

void CZeltoStatusBar::ShowNews(const QString& text)
{
    m_news = text;
    if (!text.isEmpty())
        clearMessage(); // the tip of the button that started the work
    UpdatePanes();
}

void CZeltoStatusBar::ShowPrompt(const QString& prompt)
{
    m_prompt = prompt;
    UpdatePanes();
}

void CZeltoStatusBar::SetEditsPoints(bool on)
{
    m_editsPoints = on;
    UpdatePanes();
}

void CZeltoStatusBar::resizeEvent(QResizeEvent* event)
{
    // `MakeRoomFor` measures the panes by their size hint, and a hidden widget takes no part in
    // that.
    m_keyPanes->setVisible(width() >= kNarrowestWithKeyPanes);
    QStatusBar::resizeEvent(event);
    UpdatePanes();
}

void CZeltoStatusBar::MakeRoomFor(const QString& tip)
{
    // What is left for a tip beside the panes and the progress, if that is shown. With a width of
    // 1000 and panes of 600 the room is 400: a tip of 387 pixels plus the margin of 12 fits, while
    // one of 388 reaches 400 and hides the panes.
    const int room = width() - m_panes->sizeHint().width() - (m_progress->isVisible() ? m_progress->width() : 0);
    m_panes->setVisible(tip.isEmpty() || fontMetrics().horizontalAdvance(tip) + kPromptMargin < room);
}

QString CZeltoStatusBar::GetMouseHint() const
{
    const CommandList& keys = m_commands.GetList();
    // The browser goes first, whatever gesture was last reported for the panes.
    return m_overBrowser ? BrowserHint(keys) : MouseHint(m_gesture, m_throughCamera, m_editsPoints, m_editor, keys);
}

void CZeltoStatusBar::UpdatePanes()
{
    // Such a gesture puts its hint before the news but does not drop it: `m_news` is kept and
    // shows again once the gesture is back to `None` or `Edit`.
    const bool keysHeld = m_gesture != Gesture::None && m_gesture != Gesture::Edit;
    const bool showNews = !m_news.isEmpty() && !keysHeld;
    if (!m_prompt.isEmpty())
        m_line->setText(tr("%1  ·  Escape cancels").arg(m_prompt));
    else if (showNews)
        m_line->setText(m_news);
    else
        m_line->setText(GetMouseHint());
    // Read from the document at each update instead of being stored, so a change of level shows
    // only after something has called this method.
    m_visibility->setText(tr("Level %1").arg(m_editor.GetDocument().GetVisibilityLevel()));
}

} // namespace zelto
