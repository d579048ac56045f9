#include "dialogs/pages/camera/CDlgFocalBlur.h"

#include "controls/number/CSlider.h"
#include "model/objects/Camera.h"

#include <QLabel>

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

struct Quality {
    int samples;
    double confidence;
    double variance;
};
constexpr Quality kQualities[] = {{7, 0.5, 0.02}, {19, 0.9, 0.01}, {37, 0.975, 0.005}, {100, 0.999, 0.0001}};
constexpr int kSegments = std::size(kQualities) - 1;
constexpr int kPositionsPerSegment = 30;
constexpr int kLastPosition = kSegments * kPositionsPerSegment;
constexpr int kTickSpacing = 9;

Quality QualityAt(int position)
{
    const int segment = std::min(position / kPositionsPerSegment, kSegments - 1);
    const Quality& low = kQualities[segment];
    const Quality& high = kQualities[segment + 1];
    const int past = position - segment * kPositionsPerSegment;
    const double share = static_cast<double>(past) / kPositionsPerSegment;
    return {low.samples + (high.samples - low.samples) * past / kPositionsPerSegment,
            std::lerp(low.confidence, high.confidence, share), std::lerp(low.variance, high.variance, share)};
}

/// The lowest position that takes so many samples.
int PositionOf(int samples)
{
    int position = 0;
    while (position < kLastPosition && QualityAt(position).samples < samples)
        ++position;
    return position;
}

} // namespace

CDlgFocalBlur::CDlgFocalBlur(const PageContext& context) : CDialogBase(tr("Focal Blur Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Camera);
    Form& form = GetForm();
    form.Check("focalBlur", tr("Enabled"), Field(&Camera::GetFocalBlur, &Camera::SetFocalBlur));
    const auto addRows = [&] {
        form.Number("aperture", tr("Aperture:"), {0, 0, 3, 4}, Field(&Camera::GetAperture, &Camera::SetAperture));
        form.Integer("samples", tr("Samples:"), 1, 200, Field(&Camera::GetSamples, &Camera::SetSamples));
        form.Number("confidence", tr("Confidence:"), {0, 1, 4}, Field(&Camera::GetConfidence, &Camera::SetConfidence));
        form.Number("variance", tr("Variance:"), {0, 1, 4}, Field(&Camera::GetVariance, &Camera::SetVariance));
    };
    const auto isOn = [this] { return Bound<Camera>().GetFocalBlur(); };
    form.Grid({}, 1, addRows).EnabledWhen(isOn);
    form.Section(tr("Presets"), [this] { AddQualityRows(); }).EnabledWhen(isOn);
}

void CDlgFocalBlur::AddQualityRows()
{
    Form& form = GetForm();
    CSlider* slider = form.Custom("quality", {}, new CSlider(kLastPosition)).Get();
    slider->SetTicks({kTickSpacing});
    slider->setAccessibleName(tr("Quality"));
    form.OnReload([this, slider] {
        if (const int samples = Bound<Camera>().GetSamples(); samples != QualityAt(slider->value()).samples)
            slider->SetPos(PositionOf(samples));
    });
    connect(slider, &CSlider::valueChanged, this,
            [this](int position) { GetForm().Commit(Change::Value, [&] { SetQuality(position); }); });
    form.Line({}, [&] {
        form.Custom({}, {}, new QLabel(tr("Low")));
        form.Custom({}, {}, new QLabel(tr("Medium")))->setAlignment(Qt::AlignCenter);
        form.Custom({}, {}, new QLabel(tr("High")))->setAlignment(Qt::AlignRight);
    });
}

void CDlgFocalBlur::SetQuality(int position)
{
    const Quality quality = QualityAt(position);
    Camera& camera = Bound<Camera>();
    camera.SetSamples(quality.samples);
    camera.SetConfidence(quality.confidence);
    camera.SetVariance(quality.variance);
}

} // namespace zelto
