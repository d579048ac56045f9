/*
 * Builds the page of render options and copies the outcome into the program's options. The rows
 * edit m_options, a private copy, while the output format is kept apart as an index into
 * m_formats. Small bindings translate between stored values and the lines of a list, and
 * FollowCameraAspect recomputes the height on reload. Nothing reaches the caller's options until
 * ApplyTo copies the members that this page looks after.
 */
#include "shell/render/COptPOVRayPage.h"

#include "controls/form/PathEdit.h"
#include "controls/widgets/WheelPassing.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"

#include <QApplication>
#include <QCheckBox>
#include <QLineEdit>
#include <QSpinBox>

#include <algorithm>
#include <bit>

namespace zelto {
namespace {

// Stands in for a camera aspect that is not positive, so FollowCameraAspect never divides by zero.
constexpr double kUsualAspect = 4.0 / 3.0;
constexpr int kMostRays = 9;
constexpr int kLargestMosaic = 64;

/// The first line stands for every size that has none of its own.
QStringList ResolutionLines()
{
    // Positions matter: ResolutionChoice uses the index of a line as the choice, and index 0 must
    // stay Custom.
    return QStringList{COptPOVRayPage::tr("Custom")} +
           QString("100x75,160x120,200x150,260x195,320x240,400x300,512x384,640x480,720x480 (NTSC),720x576 (PAL),"
                   "800x600,1024x768,1200x900,1600x1200,2048x1536,4096x3072")
               .split(',');
}

// Binds the list to the size itself, with no index stored. The line is looked up from width and
// height each time, so typing a listed size also selects its line.
Binding<int> ResolutionChoice(RenderSize& size)
{
    const auto get = [&size] {
        const QStringList lines = ResolutionLines();
        const QString start = QString("%1x%2").arg(size.width).arg(size.height);
        // Comparing only the start ignores remarks in brackets: 720 by 480 finds "720x480 (NTSC)",
        // index 9. Without a match the result is 0, Custom.
        const auto line = std::ranges::find_if(lines, [&](const QString& text) { return text.startsWith(start); });
        return line == lines.end() ? 0 : int(line - lines.begin());
    };
    const auto set = [&size](int index) {
        // Cuts the remark off at the blank: "720x576 (PAL)" becomes "720x576", then 720 and 576.
        const QString numbers = ResolutionLines()[index].section(' ', 0, 0);
        // Choosing Custom leaves the size as it is, for there are no numbers in that line.
        if (index > 0)
            size = {numbers.section('x', 0, 0).toInt(), numbers.section('x', 1).toInt()};
    };
    return {get, set};
}

/// A list whose lines stand for 1, 2, 3 and so on.
Binding<int> CountedFromOne(int& value)
{
    return {[&value] { return value - 1; }, [&value](int index) { value = index + 1; }};
}

Binding<double> FromZeroToOne(double& value)
{
    // An entry outside the range is corrected with a beep instead of being refused: 1.5 becomes 1.
    const auto set = [&value](double entered) {
        value = std::clamp(entered, 0.0, 1.0);
        if (value != entered)
            QApplication::beep();
    };
    return {[&value] { return value; }, set};
}

/// Steps along 1, 2, 4 ... 64; a value that is none of these stays.
class MosaicSpinBox : public WheelPassing<QSpinBox> {
public:
    MosaicSpinBox()
    {
        setRange(1, kLargestMosaic);
        // Typing is barred, as it could enter numbers between the powers of two.
        lineEdit()->setReadOnly(true);
    }

    void stepBy(int steps) override
    {
        // Only powers of two have a single bit set: 8 goes to 16 or 4, but 12 stays. The range
        // catches the ends, turning 128 into 64 and 0 into 1. The amount of steps is ignored, so a
        // page key also doubles or halves just once.
        if (std::has_single_bit(unsigned(value())))
            setValue(steps > 0 ? value() * 2 : value() / 2);
    }
};

} // namespace

COptPOVRayPage::COptPOVRayPage(const GlobalState& options, double cameraAspect)
    : m_options(options), m_cameraAspect(cameraAspect > 0 ? cameraAspect : kUsualAspect),
      m_formats(ReadOutputFormats(options.ProgramIniFile))
{
    // Looks up the stored code without regard to case. When no format has it, m_format keeps its
    // initial value.
    for (int i = 0; i < std::ssize(m_formats); ++i) {
        if (EqualNoCase(m_formats[i].code, options.OutputFormat))
            m_format = i;
    }

    UseOptions(options);
    // A new width or a newly ticked aspect box thus carries over to the height. Registered ahead
    // of the rows, whose fields show that height.
    OnReload([this] { FollowCameraAspect(); });
    Section(tr("Picture"), [this] { AddPictureRows(); });
    Section(tr("Edges"), [this] { AddAntialiasingRows(); });
    Section(tr("While rendering"), [this] { AddProgressRows(); });
    Section(tr("Files"), [this] { AddPathRows(); });
}

void COptPOVRayPage::AddPictureRows()
{
    // The list and both number fields work on this one size, so a change in one of them shows in
    // the others.
    RenderSize& size = m_options.Resolution;
    Choice("resolution", tr("R&esolution:"), ResolutionLines(), ResolutionChoice(size));
    Line(tr("Width:"), [&] {
        Integer("width", {}, 1, RenderSize::kLargestSide, size.width);
        // While the camera's aspect is in use the height is computed, and an entry would be
        // overwritten.
        Integer("height", tr("Height:"), 1, RenderSize::kLargestSide, size.height).EnabledWhen([this] {
            return !m_options.UseCamAspect;
        });
    });
    Check("useCameraAspect", tr("Use a&spect ratio of active camera"), m_options.UseCamAspect);

    // One line for each entry of m_formats in the same order, so that m_format fits both lists.
    QStringList formats;
    for (const OutputFormatEntry& format : m_formats)
        formats << ToQString(format.name);
    Line(tr("&File Format:"), [&] {
        Choice("format", {}, formats, m_format);
        Check("outputAlpha", tr("&Output Alpha"), m_options.OutputAlpha);
    });
}

void COptPOVRayPage::AddAntialiasingRows()
{
    const auto isOn = [this] { return m_options.Antialiasing; };
    QStringList rays;
    // A single arg() replaces both markers, as they have the same number: 3 gives "3 x 3".
    for (int n = 1; n <= kMostRays; ++n)
        rays << QString("%1 x %1").arg(n);

    Check("antialiasing", tr("&Antialiasing"), m_options.Antialiasing);
    Line(tr("&Threshold:"), [this] {
        Float("threshold", {}, FromZeroToOne(m_options.AntialiasThreshold))
            .Tip(tr("How much neighbouring pixels must differ to get more rays: 0 to 1"));
        Float("jitter", tr("&Jitter:"), FromZeroToOne(m_options.JitterRays))
            .Tip(tr("How far the extra rays stray from their grid: 0 to 1"));
    }).EnabledWhen(isOn);
    Choice("rays", tr("Ra&ys:"), rays, CountedFromOne(m_options.JitterNumRays)).EnabledWhen(isOn);
    Choice("samplingMethod", tr("Sampling Method:"), {tr("Adaptive, non-recursive"), tr("Adaptive, recursive")},
           CountedFromOne(m_options.SamplingMethod))
        .EnabledWhen(isOn);
}

void COptPOVRayPage::AddProgressRows()
{
    Check("display", tr("&Display image while rendering"), m_options.Display)
        .Tip(tr("In POV-Ray's own window. The camera's pane shows the picture either way."));
    Check("continue", tr("&Continue previous render"), m_options.Continue)
        .Tip(tr("Goes on where a render of this scene and size was stopped"));
    Check("mosaic", tr("&Mosaic"), m_options.MosaicInUse)
        .Tip(tr("Renders coarse blocks first. The camera's pane does not show such a render."));
    Line(tr("Start:"), [this] {
        AddMosaicSize("mosaicStart", {}, m_options.MosaicBegin);
        AddMosaicSize("mosaicStop", tr("Stop:"), m_options.MosaicEnd);
    }).EnabledWhen([this] { return m_options.MosaicInUse; });
}

// Custom takes a bare widget without a binding, so both directions are connected here by hand. The
// size must be a member of m_options, because the functions keep a reference to it.
void COptPOVRayPage::AddMosaicSize(const QString& key, const QString& caption, int& size)
{
    auto* spin = new MosaicSpinBox;
    Custom(key, caption, spin);
    OnReload([spin, &size] {
        // Without the blocker, setValue would send valueChanged and come back as an edit through
        // Commit.
        const QSignalBlocker quiet(spin);
        spin->setValue(size);
    });
    connect(spin, &QSpinBox::valueChanged, this,
            [this, &size](int value) { Commit(Change::Value, [&] { size = value; }); });
}

void COptPOVRayPage::AddPathRows()
{
    Path("povFolder", tr("Directory for &POV files:"), new CFolderNameCtrl(tr("Please select a folder")),
         m_options.PrintPathPOV)
        .Tip(tr("The exported scene and the finished picture go here"));
    Path("povExecutable", tr("POV-Ray e&xecutable:"),
         new CFileNameCtrl(CFileNameCtrl::Mode::ExistingFile, tr("Locate POV-Ray executable"),
                           tr("POV-Ray Executable (pvengine);;All Files (*)")),
         m_options.POVRayEXE)
        .Tip(tr("The pvengine that came with Zelto; it runs the installed povray"));
    Path("includeFile", tr("File to &write to every\nexported POV-Ray file:"),
         new CFileNameCtrl(CFileNameCtrl::Mode::ExistingFile, tr("Specify POV Script to include"),
                           tr("POV-Ray Scripts (*.pov *.inc *.POV *.INC);;All Files (*)")),
         m_options.IncludeFilePOV);
    // Shows a fact, not an option: the getter is fixed, the setter drops its value and the row is
    // never enabled.
    Check("activeRenderer", tr("Active Renderer"), {[] { return true; }, [](bool) {}})
        .EnabledWhen([] { return false; })
        .Tip(tr("POV-Ray is the only renderer"));
}

void COptPOVRayPage::FollowCameraAspect()
{
    RenderSize& size = m_options.Resolution;
    // Adding 0.5 makes the cut to int round to the nearest: width 100 at aspect 1.5 gives 67.17
    // and so 67. The clamp keeps extreme aspects within the range that the height field accepts.
    if (m_options.UseCamAspect)
        size.height = int(std::clamp<double>(size.width / m_cameraAspect + 0.5, 1, RenderSize::kLargestSide));
}

void COptPOVRayPage::ApplyTo(GlobalState& options) const
{
    // Takes pointers to members of differing types and assigns them one by one. A new row on this
    // page needs its member in the lists below, or its value is lost.
    const auto copy = [&](auto... members) { ((options.*members = m_options.*members), ...); };
    using G = GlobalState;
    copy(&G::IncludeFilePOV, &G::PrintPathPOV, &G::POVRayEXE);
    copy(&G::Resolution, &G::UseCamAspect, &G::OutputAlpha);
    copy(&G::Antialiasing, &G::AntialiasThreshold, &G::JitterRays, &G::JitterNumRays, &G::SamplingMethod);
    copy(&G::Display, &G::Continue, &G::MosaicInUse, &G::MosaicBegin, &G::MosaicEnd);
    // The depth has no row of its own and follows the number of rays.
    options.SamplingMethodDepth = m_options.JitterNumRays;
    // An index past the end, such as 0 in an empty list, leaves the format as it was.
    if (m_format < std::ssize(m_formats))
        options.OutputFormat = m_formats[m_format].code;
}

} // namespace zelto
