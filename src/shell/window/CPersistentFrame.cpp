/*
 * Carries the window's rectangle, its bars and its minimised or maximised state from one run to
 * the next through a settings key. `SavePlacement` writes the values that `ActivateFrame` reads,
 * so names and formats in the two have to match. The derived class adds its own bars through the
 * two virtual methods, which get the same open key.
 */
#include "shell/window/CPersistentFrame.h"

#include "foundation/settings/RegistryKey.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/Text.h"

#include <QGuiApplication>
#include <QScreen>
#include <QStatusBar>

#include <fmt/format.h>

namespace zelto {
namespace {

constexpr char kSubKey[] = "Config";
constexpr QRect kDefaultRectangle(10, 10, 620, 460);

/// "left top right bottom". What is no rectangle on one of today's screens gives the default.
QRect ParsePlacement(const std::string& text)
{
    constexpr int kFarthest = 32767;
    const std::vector<std::string> words = Split(text, " ");
    std::array<int, 4> edges{};
    for (std::size_t i = 0; i < edges.size(); ++i) {
        if (i >= words.size() || !ParseInt(words[i], edges[i]) || edges[i] < -kFarthest || edges[i] > kFarthest)
            return kDefaultRectangle;
    }
    const auto [left, top, right, bottom] = edges;
    const QSize desktop = QGuiApplication::primaryScreen()->virtualSize();
    // Cuts the size to that of the whole desktop but leaves the corner alone. "10 10 630 470"
    // gives 620 by 460 at (10, 10); a right edge at or before the left one gives an invalid
    // rectangle, hence the default.
    const QRect rectangle({left, top}, QSize(right - left, bottom - top).boundedTo(desktop));
    const bool visible = std::ranges::any_of(
        QGuiApplication::screens(), [&](const QScreen* screen) { return screen->geometry().intersects(rectangle); });
    return rectangle.isValid() && visible ? rectangle : kDefaultRectangle;
}

} // namespace

void CPersistentFrame::ActivateFrame()
{
    std::string placement;
    std::string bars;
    bool iconized = false;
    bool maximized = true;
    bool hasStatusBar = true;
    RegistryKey key;
    key.Open(RegistryKeyPath(kSubKey));
    key.ReadString("Placement", placement);
    key.ReadString("BarPlacement", bars);
    key.ReadBool("Iconized", iconized);
    key.ReadBool("Maximized", maximized);
    key.ReadBool("Statusbar", hasStatusBar);

    // The plain rectangle is set before the window state, so that a maximised window has a place
    // to return to.
    setGeometry(ParsePlacement(placement));
    restoreState(QByteArray::fromBase64(QByteArray::fromStdString(bars)));
    statusBar()->setVisible(hasStatusBar);
    // Follows `restoreState`, which shows and hides toolbars itself and would otherwise override
    // what is set here.
    RestoreBarVisibility(key);
    setWindowState(Qt::WindowStates().setFlag(Qt::WindowMinimized, iconized).setFlag(Qt::WindowMaximized, maximized));
    show();
}

void CPersistentFrame::SavePlacement() const
{
    RegistryKey key;
    if (!key.Create(RegistryKeyPath(kSubKey)))
        return;
    if (const QRect normal = normalGeometry(); normal.isValid()) {
        // Writes x plus width, since `QRect::right()` is one less: 10 and 620 give 630, which is
        // read back as 620.
        key.WriteString("Placement", fmt::format("{} {} {} {}", normal.x(), normal.y(), normal.x() + normal.width(),
                                                 normal.y() + normal.height()));
    }
    key.WriteString("BarPlacement", saveState().toBase64().toStdString());
    key.WriteBool("Iconized", isMinimized());
    key.WriteBool("Maximized", isMaximized());
    // `isHidden` asks for the bar's own setting; `isVisible` would also be false whenever the
    // window itself is not shown.
    key.WriteBool("Statusbar", !statusBar()->isHidden());
    SaveBarVisibility(key);
}

} // namespace zelto
