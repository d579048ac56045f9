/*
 * Builds the rows for colors and OpenGL. The color scheme, the palette and the texture size go
 * through `ChangeAtOnce`, which changes both `m_options` and the session's preferences, so they
 * take effect while the page is open. `Cancel` therefore has to write the earlier colors back,
 * from what `m_saved` took over in the constructor. The remaining options are handed to their rows
 * as fields of `m_options`.
 */
#include "shell/preferences/COptInterfacePage.h"

#include "controls/color/CColourPicker.h"
#include "editing/EditSession.h"
#include "foundation/settings/Preferences.h"
#include "foundation/text/QtText.h"

namespace zelto {
namespace {

constexpr int kSmallestTexture = 16;
constexpr int kLargestTexture = 2048;

QStringList ToList(const std::optional<std::vector<std::string>>& names)
{
    QStringList list;
    // A missing list is treated like an empty one, so the row then simply has no entries.
    for (const std::string& name : names.value_or(std::vector<std::string>()))
        list << ToQString(name);
    return list;
}

/// The line of that name, else the first that begins with it, in whatever case; -1 for none.
int LineOf(const QStringList& lines, const std::string& name)
{
    const QString wanted = ToQString(name);
    // The whole name is looked for in all lines first. With "Dark Blue" before "Dark", a single
    // search by beginnings would give "Dark Blue" for "Dark".
    auto line =
        std::ranges::find_if(lines, [&](const QString& each) { return !each.compare(wanted, Qt::CaseInsensitive); });
    if (line == lines.end())
        line = std::ranges::find_if(lines,
                                    [&](const QString& each) { return each.startsWith(wanted, Qt::CaseInsensitive); });
    return line == lines.end() ? -1 : static_cast<int>(line - lines.begin());
}

} // namespace

COptInterfacePage::COptInterfacePage(PreferenceValues& values, EditSession& session)
    : PreferencePage(values, session), m_saved(values.options)
{
    Section(tr("Colors"), [this] { AddColorRows(); });
    Section(tr("OpenGL"), [this] { AddOpenGLRows(); });
}

void COptInterfacePage::AddColorRows()
{
    const QStringList schemes = ToList(m_options.ListColorSchemes());
    // The list is captured by value, as the row calls this long after the method has returned.
    // `line` counts in the same list that fills the row, so the two must stay alike.
    const auto setScheme = [this, schemes](int line) {
        ChangeAtOnce([&](GlobalState& options) { options.SetColorScheme(schemes[line].toStdString()); });
        ShowNewColors();
    };
    Choice("scheme", tr("Color &Scheme of Views:"), schemes,
           {[this, schemes] { return LineOf(schemes, m_options.ColorScheme); }, setScheme});

    const QStringList palettes = ToList(m_options.ListColorPalettes());
    const auto setPalette = [this, palettes](int line) {
        ChangeAtOnce([&](GlobalState& options) { options.SetColorPalette(palettes[line].toStdString()); });
    };
    // Refers to the local list and `setPalette`, so it has to run before this method returns.
    Line(tr("&Palette colors:"), [&] {
        Choice("palette", {}, palettes,
               {[this, palettes] { return LineOf(palettes, m_options.ColorPalette); }, setPalette})
            .Tip(tr("The colors that are offered for objects in the panes"));
        auto* button = Custom("viewPalette", {}, new CColourPicker(m_session.GetState().PickerColourTable)).Get();
        button->setText(tr("View Palette"));
        button->SetAutomaticEntryText({});
        button->SetCustomEntryText({});
    });
}

void COptInterfacePage::AddOpenGLRows()
{
    const auto sizes = [] {
        std::vector<ChoiceEntry> entries;
        // Doubling gives the eight sizes 16, 32, 64 and so on up to 2048, the last included.
        for (int size = kSmallestTexture; size <= kLargestTexture; size *= 2)
            entries.push_back({QString::number(size), size});
        return entries;
    };
    const auto setSize = [this](int size) {
        ChangeAtOnce([size](GlobalState& options) { options.OpenGLMaxTextureSize = size; });
    };
    ValueChoice("textureSize", tr("Maximum Texture Size:"), sizes,
                {[this] { return m_options.OpenGLMaxTextureSize; }, setSize})
        .Tip(tr("The panes show larger image maps scaled down to this many pixels"));
    Check("antialiasTextures", tr("Antialias textures when rescaling"), m_options.OpenGLAntialiasTexture);
    Gap();
    Check("raytraceToBackdrop", tr("Raytrace to OpenGL backdrop"), m_options.RaytraceToOpenGLBackdrop)
        .Tip(tr("Keeps the rendered picture behind the scene in the camera's pane"));
    Line(tr("Update the backdrop\nduring rendering every"), [this] {
        Integer("refreshLines", {}, {1, 1000, 0, 100, true}, m_options.RefreshRateOpenGLBackdrop);
        Note(tr("lines"));
    }).EnabledWhen([this] { return m_options.RaytraceToOpenGLBackdrop; });
    // The row above follows the check box before it: the number of lines can be set only while
    // rendering goes to the backdrop.
    Gap();
    Check("forceSoftware", tr("Force Software Renderer (changing this requires restart of Zelto)"),
          m_options.ForceOpenGLSoftware)
        .Tip(tr("For a graphics driver that draws the panes wrongly"));
}

void COptInterfacePage::ChangeAtOnce(const std::function<void(GlobalState&)>& change)
{
    // The same change runs twice, first on the page's options, then on the preferences. It must
    // therefore give the same result both times and not use up what it captured.
    change(m_options);
    m_session.GetPreferences().Change(change);
}

void COptInterfacePage::ShowNewColors()
{
    // An edit of no object that does nothing; its only purpose is to announce `Change::Color`
    // through the session.
    m_session.Edit(nullptr, Change::Color, [] {});
}

void COptInterfacePage::Cancel()
{
    ChangeAtOnce([this](GlobalState& options) {
        // The colors themselves are put back along with the names. Choosing the scheme again by
        // its name would lose colors that differed from it.
        options.ColorScheme = m_saved.ColorScheme;
        options.SchemeColors = m_saved.SchemeColors;
        options.ColorPalette = m_saved.ColorPalette;
        options.PickerColourTable = m_saved.PickerColourTable;
    });
    // Comes last, so that whoever reacts to the announcement finds the restored colors.
    ShowNewColors();
}

} // namespace zelto
