/*
 * Edits the scene's fog layers through one set of rows that serves whichever layer is current. The
 * only state of the page is m_current, the index of that layer, or -1 without fogs. Bindings made
 * by FogField look the layer up anew at each call: they read through GetFog and write through
 * ChangeFog. Choosing, adding or deleting a layer therefore just has to move m_current, and no row
 * must be bound again.
 */
#include "dialogs/settings/CSettingsFogPage.h"

#include "controls/number/CFloatEdit.h"
#include "imaging/color/ColorSpaces.h"

#include <QListWidget>

namespace zelto {
namespace {

constexpr char kNumberFormat[] = "%.4f";
// Compared with the length of the turbulence vector, so that a tiny remainder counts as no
// turbulence.
constexpr double kLeastTurbulence = 1e-7;
constexpr int kButtonWidthInLetters = 14;

} // namespace

CSettingsFogPage::CSettingsFogPage(SceneSettings& settings, const SceneContext& context)
    : SettingsPage(settings, context), m_current(settings.fogs.empty() ? -1 : 0)
{
    const auto isOn = [this] { return m_settings.fogOn; };
    // Both conditions are needed: m_current stays at 0 or above while the fog is switched off, and
    // the fog can be on with an empty list.
    const auto hasFog = [this] { return m_settings.fogOn && m_current >= 0; };
    Check("fogOn", tr("&Enabled"), Field(&SceneSettings::fogOn));
    Line({}, [this] { AddList(); }).EnabledWhen(isOn);
    Section(tr("Layer"), [this] { AddFogRows(); }).EnabledWhen(hasFog);
    Section(tr("Ground fog"), [this] { AddGroundRows(); }).EnabledWhen(hasFog).EnabledWhen([this] {
        return GetFog().type == FogType::Ground;
    });
    Section(tr("Turbulence"), [this] { AddTurbulenceRows(); }).EnabledWhen(hasFog);
}

template <class Value>
Binding<Value> CSettingsFogPage::FogField(Value Fog::*field)
{
    // Captures the member pointer and the page, but no reference to a fog: that would dangle as
    // soon as the vector of fogs grows or shrinks.
    return {[this, field] { return GetFog().*field; },
            [this, field](const Value& value) { ChangeFog([&](Fog& fog) { fog.*field = value; }); }};
}

void CSettingsFogPage::AddList()
{
    const auto rows = [this] {
        QStringList texts;
        // The number is the count of texts so far plus one, so layers are numbered by their place:
        // after the first of three is deleted, the former Layer 2 reads Layer 1.
        for (const Fog& fog : m_settings.fogs)
            texts << tr("Layer %1 (%2)")
                         .arg(texts.size() + 1)
                         .arg(fog.type == FogType::Ground ? tr("Ground") : tr("Constant"));
        return texts;
    };
    List("fogs", {}, rows, {[this] { return m_current; }, [this](int index) { Select(index); }})
        ->setAccessibleName(tr("Fog layers"));
    Grid({}, 1,
         [this] {
             Button("addFog", tr("&Add"), [this] { Commit(Change::Value, [this] { AddFog(); }); });
             Button("deleteFog", tr("&Delete"), [this] {
                 Commit(Change::Value, [this] { DeleteFog(); });
             }).EnabledWhen([this] { return m_current >= 0; });
         })
        .Narrow()
        ->setFixedWidth(kButtonWidthInLetters * fontMetrics().averageCharWidth());
}

void CSettingsFogPage::AddFogRows()
{
    // The rows count from 0 and the stored types from 1: row 1, "Ground Fog", is stored as
    // FogType(2), and the getter takes the 1 off again.
    const auto setType = [this](int index) { ChangeFog([&](Fog& fog) { fog.type = FogType(index + 1); }); };
    Choice("fogType", tr("&Type:"), {tr("Constant Fog"), tr("Ground Fog")},
           {[this] { return static_cast<int>(GetFog().type) - 1; }, setType})
        .Tip(tr("Constant fog fills all space; ground fog thins out with height"));
    Real("distance", tr("D&istance:"), FogField(&Fog::distance))
        .Tip(tr("At this distance about a third of an object's color is left: smaller is denser"));

    const auto getColor = [this] {
        const FogColor color = GetFog().color;
        return RgbftColor{color.red, color.green, color.blue, color.filter, color.transmit};
    };
    const auto setColor = [this](const RgbftColor& c) {
        ChangeFog([&](Fog& fog) { fog.color = {c.red, c.green, c.blue, c.filter, c.transmit}; });
    };
    ColorLine("fogColor", tr("Color of fog"), {getColor, setColor}, true)
        .Tip(tr("With Trans above 0 that much of the scene stays in sight, however far away"));
}

void CSettingsFogPage::AddGroundRows()
{
    Line(tr("O&ffset:"), [this] {
        Real("fogOffset", {}, FogField(&Fog::fogOffset)).Tip(tr("Up to this height the fog has its full density"));
        Real("fogAltitude", tr("Altitud&e:"), FogField(&Fog::fogAlt))
            .Tip(tr("This far above the offset a quarter of the density is left. 0 gives a black picture."));
    });
    VectorLine("up", tr("Up &Vector:"), FogField(&Fog::up))
        .Tip(tr("The direction in which the fog thins out. 0, 0, 0 gives a nearly black picture."));
}

void CSettingsFogPage::AddTurbulenceRows()
{
    // Asks for the length of the whole vector, so stirring along one axis is enough: 0, 0, 0.5 has
    // the length 0.5 and enables the rows, 0, 0, 0 disables them.
    const auto isTurbulent = [this] { return GetFog().turbulence.Length() > kLeastTurbulence; };
    VectorLine("turbulence", tr("T&urbulence:"), FogField(&Fog::turbulence))
        .Tip(tr("How much the fog is stirred along x, y and z"));
    Line(tr("Turbulence De&pth:"), [this] {
        Real("turbulenceDepth", {}, FogField(&Fog::turbDepth))
            .Tip(tr("Where along a ray the turbulence is taken: 0 at the camera, 1 at the object"));
        Unsigned("octaves", tr("O&ctaves:"), FogField(&Fog::octaves))
            .Tip(tr("How many layers of ever finer swirls there are"));
    }).EnabledWhen(isTurbulent);
    Line(tr("&Omega:"), [this] {
        Real("omega", {}, FogField(&Fog::omega))
            .Tip(tr("The strength of each layer of swirls, as a share of the one before"));
        Real("lambda", tr("&Lambda:"), FogField(&Fog::lambda))
            .Tip(tr("How much finer each layer of swirls is than the one before"));
    }).EnabledWhen(isTurbulent);
}

Form::Row<CFloatEdit> CSettingsFogPage::Real(const QString& key, const QString& caption, Binding<double> value)
{
    Row<CFloatEdit> row = Float(key, caption, value);
    // Sets the format ahead of the value at each reload, so that 0.5 shows as 0.5000. The editor
    // and the getter are captured by value because this runs long after Real has returned.
    OnReload([edit = row.Get(), get = value.get] {
        edit->SetFormat(kNumberFormat);
        edit->SetValue(get());
    });
    return row;
}

Form::Row<QWidget> CSettingsFogPage::VectorLine(const QString& key, const QString& caption, Binding<Vector3> value)
{
    return Line(caption, [&] {
        for (int axis = 0; axis < 3; ++axis) {
            // Reads the whole vector, replaces one component and writes all three back, so the
            // other axes keep their values: 5 entered for axis 1 turns 1, 2, 3 into 1, 5, 3. The
            // binding and the axis are copied, as the loop variable is gone when the user types.
            const auto set = [value, axis](double entered) {
                Vector3 vector = value.get();
                vector[axis] = entered;
                value.set(vector);
            };
            // Picks one letter out of "XYZ" for the key: "up" with axis 1 becomes "upY".
            Real(key + "XYZ" [axis], {}, {[value, axis] { return value.get()[axis]; }, set});
        }
    });
}

Fog CSettingsFogPage::GetFog() const
{
    // Returns a copy, so changing the result does not reach the settings; ChangeFog is the way to
    // do that. The default fog lets the getters of the disabled rows run while the list is empty.
    return m_current >= 0 ? m_settings.fogs[m_current] : Fog();
}

void CSettingsFogPage::ChangeFog(const std::function<void(Fog&)>& change)
{
    // Without a current layer the change is dropped, as there is no fog that could take it.
    if (m_current >= 0)
        change(m_settings.fogs[m_current]);
}

void CSettingsFogPage::Select(int index)
{
    CutColors();
    m_current = index;
}

void CSettingsFogPage::AddFog()
{
    m_settings.fogs.emplace_back();
    Select(static_cast<int>(m_settings.fogs.size()) - 1);
}

void CSettingsFogPage::DeleteFog()
{
    std::vector<Fog>& fogs = m_settings.fogs;
    // Needs a current layer, since an index of -1 would lie before the first element; the
    // condition on the Delete button sees to that.
    fogs.erase(fogs.begin() + m_current);
    // The index stays, and so names the layer that followed, unless the last one went. Deleting
    // index 2 of three leaves two, and min(2, 1) selects index 1. Deleting the only layer gives
    // min(0, -1), which is the -1 for no fog.
    m_current = std::min(m_current, static_cast<int>(fogs.size()) - 1);
}

} // namespace zelto
