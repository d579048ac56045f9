/*
 * Adds two kinds of rows to a settings page: whole numbers, and colors with their components as
 * text. The rows read and write through a Binding, a pair of getter and setter, so they work for a
 * field as well as for a converted value. Each color row also leaves a function in m_colorCutters,
 * and CutColors runs them all when the page is applied.
 */
#include "dialogs/settings/SettingsPage.h"

#include "controls/color/CColDispButton.h"
#include "controls/number/CNumericEdit.h"
#include "foundation/UserInterface.h"
#include "model/SceneContext.h"

#include <QLabel>
#include <QTimer>

#include <cmath>
#include <limits>
#include <span>

namespace zelto {
namespace {

constexpr Range kUnsigned = Range{0, std::numeric_limits<unsigned>::max(), 0, 100}.Soft();

RgbftColor CutToSteps(RgbftColor color)
{
    for (double* part : {&color.red, &color.green, &color.blue, &color.filter, &color.transmit})
        *part = CutToByte(*part);
    return color;
}

} // namespace

SettingsPage::SettingsPage(SceneSettings& settings, const SceneContext& context)
    : m_settings(settings), m_context(context)
{
    UseOptions(context.state);
}

// The setter and the handler below share one test: the setter drops a number that doesn't fit, and
// the handler reports it. After an entry of -5 the stored value is thus still the old one.
Form::Row<CNumericEdit> SettingsPage::Unsigned(const QString& key, const QString& caption, Binding<unsigned> value)
{
    // Tested as a double, before the cast: turning -5 or a number above the maximum into unsigned
    // would be undefined.
    const auto fits = [](double entered) { return entered >= 0 && entered <= kUnsigned.maximum; };
    const auto set = [fits, set = value.set](double entered) {
        if (fits(entered))
            set(static_cast<unsigned>(entered));
    };
    Row<CNumericEdit> row = Number(key, caption, kUnsigned, {value.get, set});
    connect(row.Get(), &CNumericEdit::valueEdited, this, [this, fits, edit = row.Get()](double entered) {
        if (fits(entered))
            return;
        edit->SetRange(kUnsigned); // the number has widened it
        m_context.user.Tell(tr("Please enter a positive integer.").toStdString(), MessageIcon::Warning);
        emit entryRefused();
        // Later, since the key or click that ended the entry still moves the focus.
        QTimer::singleShot(0, edit, [edit] {
            // The edit is also the timer's context, so the call is dropped if the edit is
            // destroyed before it runs.
            edit->setFocus();
            edit->selectAll();
        });
    });
    return row;
}

Form::Row<QWidget> SettingsPage::ColorLine(const QString& key, const QString& caption, Binding<RgbftColor> value,
                                           bool withTransparency)
{
    // Reads the value anew at each call, so the swatch, the numbers and the cutter all start from
    // the same current color.
    const auto cut = [get = value.get] { return CutToSteps(get()); };
    m_colorCutters.push_back([cut, set = value.set] { set(cut()); });

    const struct {
        const char* key;
        QString caption;
        double RgbftColor::*part;
    } components[] = {{"Red", tr("Red"), &RgbftColor::red},
                      {"Green", tr("Green"), &RgbftColor::green},
                      {"Blue", tr("Blue"), &RgbftColor::blue},
                      {"Filter", tr("Filter"), &RgbftColor::filter},
                      {"Trans", tr("Trans"), &RgbftColor::transmit}};
    return Line(caption, [&] {
        const Binding<CColorModel> model([cut] { return CColorModel(cut()); },
                                         [set = value.set](const CColorModel& color) { set(color.GetColor()); });
        Color(key, {}, model)->SetOptions(withTransparency, withTransparency);
        // Without transparency only the first three entries are used, so Filter and Trans must
        // stay at the end of the table.
        for (const auto& each : std::span(components).first(withTransparency ? 5 : 3)) {
            QLabel* number = Custom(key + each.key, ' ' + each.caption, new QLabel).Get();
            // Takes copies of cut and part, because a reload can come long after this function's
            // locals are gone.
            OnReload([number, cut, part = each.part] { number->setText(QString::number(cut().*part, 'f', 2)); });
        }
    });
}

Form::Row<QWidget> SettingsPage::ColorLine(const QString& key, const QString& caption, Binding<Vector3> value)
{
    // A vector has no filter or transmit: they are filled with 0 here and dropped again by the
    // setter. The other overload does the rest, so these colors are cut on applying as well.
    const auto get = [get = value.get] {
        const Vector3 color = get();
        return RgbftColor{color.x, color.y, color.z, 0, 0};
    };
    const auto set = [set = value.set](const RgbftColor& color) { set({color.red, color.green, color.blue}); };
    return ColorLine(key, caption, Binding<RgbftColor>(get, set), false);
}

void SettingsPage::CutColors()
{
    for (const auto& cut : m_colorCutters)
        cut();
}

} // namespace zelto
