/*
 * Runs a dialog of tabbed pages that are made on first sight. `OpenCurrentPage` is reached from
 * `setVisible` and from a change of tab; it lets the former page leave and makes, loads and wires
 * the new one. OK and Apply share one path: take in the typing, let the opened pages apply,
 * commit, reload them. A refused entry sets `m_held`, which blocks that path until the event loop
 * runs again.
 */
#include "controls/form/Sheet.h"

#include "controls/Keyboard.h"
#include "controls/form/ScreenRoom.h"
#include "controls/widgets/DialogButtons.h"

#include <QPushButton>
#include <QShortcut>
#include <QTabWidget>
#include <QTimer>
#include <QVBoxLayout>

#include <algorithm>
#include <utility>

namespace zelto {

namespace {

/// Of the screen's height, besides the tabs and the buttons.
constexpr double kShareOfPage = 0.75;

} // namespace

// The editor has to stand directly in the page's grid. Its row takes the spare height, and
// dropping the layout's alignment lets the grid fill the page instead of keeping to its preferred
// height.
void SheetPage::GiveSpareHeight(QWidget& editor)
{
    auto* rows = static_cast<QGridLayout*>(layout());
    int row = 0, unused = 0;
    rows->getItemPosition(rows->indexOf(&editor), &row, &unused, &unused, &unused);
    rows->setRowStretch(row, 1);
    rows->setAlignment({});
}

Sheet::Sheet(const QString& title, QSize pageSize, QWidget* parent)
    : QDialog(parent),
      m_pageSize(pageSize.width() * fontMetrics().averageCharWidth(), pageSize.height() * fontMetrics().height()),
      m_tabWidget(new QTabWidget),
      m_buttons(new DialogButtons(QDialogButtonBox::Ok | QDialogButtonBox::Cancel | QDialogButtonBox::Apply))
{
    setWindowTitle(title);
    // In a room 1000 high a page gets at most 750, however many lines were asked for.
    m_pageSize.setHeight(std::min(m_pageSize.height(), int(GetScreenRoom(*screen()).height() * kShareOfPage)));
    m_tabWidget->setObjectName("pages");
    m_tabWidget->setUsesScrollButtons(false);
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(m_tabWidget);
    layout->addWidget(m_buttons);

    m_buttons->button(QDialogButtonBox::Ok)->setObjectName("ok");
    m_buttons->button(QDialogButtonBox::Ok)->setDefault(true);
    m_buttons->button(QDialogButtonBox::Cancel)->setObjectName("cancel");
    QPushButton* apply = m_buttons->button(QDialogButtonBox::Apply);
    apply->setObjectName("apply");
    apply->setEnabled(false);
    connect(apply, &QPushButton::clicked, this, &Sheet::Apply);
    connect(m_buttons, &QDialogButtonBox::accepted, this, &Sheet::accept);
    connect(m_buttons, &QDialogButtonBox::rejected, this, &Sheet::reject);
    // Adding the first tab changes the current one too, but no page is to be made before the sheet
    // is shown.
    connect(m_tabWidget, &QTabWidget::currentChanged, this, [this] {
        if (isVisible())
            OpenCurrentPage();
    });

    // The tab widget knows these keys too, but gets them neither from the buttons nor from a text of several lines.
    for (const auto& [keys, step] : {std::pair{"Ctrl+Tab", 1}, {"Ctrl+Shift+Tab", -1}}) {
        new QShortcut(QKeySequence(keys), this, this, [this, step = step] {
            CommitTyping();
            // The count is added so that stepping back stays in range: of three pages, 0 leads to
            // (0 - 1 + 3) % 3 = 2.
            SetCurrentPage((GetCurrentPage() + step + m_tabWidget->count()) % m_tabWidget->count());
        });
    }
}

void Sheet::AddPage(const QString& title, HelpTopic topic, std::function<SheetPage*()> make)
{
    auto* holder = new QWidget;
    auto* layout = new QGridLayout(holder);
    layout->setContentsMargins(QMargins() + fontMetrics().height() * 2 / 3);
    layout->setColumnMinimumWidth(0, m_pageSize.width());
    layout->setRowMinimumHeight(0, m_pageSize.height());
    // Stored before `addTab`, which can report a new current tab at once, so that the entries
    // match the tabs by index.
    m_tabs.push_back({topic, std::move(make)});
    m_tabWidget->addTab(holder, title);
}

int Sheet::GetCurrentPage() const
{
    return m_tabWidget->currentIndex();
}

void Sheet::SetCurrentPage(int index)
{
    m_tabWidget->setCurrentIndex(index >= 0 && index < m_tabWidget->count() ? index : 0);
}

void Sheet::OpenCurrentPage()
{
    Tab& tab = m_tabs.at(GetCurrentPage());
    SetHelpTopic(*this, tab.topic);
    // For a page not made yet this sets null for a moment; a page that is merely shown again
    // doesn't leave.
    if (SheetPage* left = std::exchange(m_frontPage, tab.page); left && left != tab.page)
        left->Leave();
    if (tab.page)
        return;

    SheetPage* page = m_frontPage = tab.page = tab.make();
    // Loaded before `edited` is connected, so that loading can't enable Apply.
    page->Reload();
    static_cast<QGridLayout*>(m_tabWidget->currentWidget()->layout())->addWidget(page, 0, 0);
    page->show();
    ScrollIfTooHigh(*page);
    connect(page, &SheetPage::actedForGood, this, &Sheet::CancelToClose);
    connect(page, &SheetPage::entryRefused, this, &Sheet::HoldForThisEvent);
    if (page->OffersApply())
        connect(page, &Form::edited, this, [this] { m_buttons->button(QDialogButtonBox::Apply)->setEnabled(true); });

    // Joining anew puts the buttons behind the new rows in the order of the Tab key.
    m_buttons->setParent(nullptr);
    layout()->addWidget(m_buttons);
    m_buttons->button(QDialogButtonBox::Ok)->setDefault(true);
    // A change of parent hides a widget, and the sheet may already be open.
    m_buttons->show();
}

void Sheet::setVisible(bool visible)
{
    // First, so that a page made now is also activated below.
    if (visible)
        OpenCurrentPage();
    // Hidden, the rows rest: the values that they are bound to may die before them.
    for (const Tab& tab : m_tabs) {
        if (tab.page)
            tab.page->SetActive(visible);
    }
    QDialog::setVisible(visible);
}

void Sheet::ForEachOpenedPage(void (SheetPage::*step)())
{
    for (const Tab& tab : m_tabs) {
        if (tab.page)
            (tab.page->*step)();
    }
}

void Sheet::HoldForThisEvent()
{
    m_held = true;
    QTimer::singleShot(0, this, [this] {
        m_held = false;
        // The message has swallowed the release of the mouse.
        for (QAbstractButton* button : m_buttons->buttons())
            button->setDown(false);
    });
}

bool Sheet::Apply()
{
    // `m_held` is read second, so that a refusal signalled while the typing is taken in counts as
    // well.
    if (!TakeTyping(*this) || m_held)
        return false;
    ForEachOpenedPage(&SheetPage::Apply);
    Commit();
    ForEachOpenedPage(&SheetPage::Reload);
    // Comes after `Reload`, so an `edited` from loading can't leave the button enabled.
    m_buttons->button(QDialogButtonBox::Apply)->setEnabled(false);
    emit applied();
    return true;
}

void Sheet::accept()
{
    if (Apply())
        QDialog::accept();
}

void Sheet::reject()
{
    ForEachOpenedPage(&SheetPage::Cancel);
    QDialog::reject();
}

void Sheet::CancelToClose()
{
    m_buttons->button(QDialogButtonBox::Cancel)->setText(tr("Close"));
}

} // namespace zelto
