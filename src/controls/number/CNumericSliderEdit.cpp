#include "controls/number/CNumericSliderEdit.h"

#include "controls/number/CNumericEdit.h"
#include "controls/number/CSlider.h"

#include <QHBoxLayout>

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

constexpr int kPositions = 30000;

} // namespace

CNumericSliderEdit::CNumericSliderEdit(Range range, Ticks ticks, QWidget* parent)
    : QWidget(parent), m_slider(new CSlider(kPositions)), m_edit(new CNumericEdit(range)), m_ticks(ticks)
{
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(4);
    layout->addWidget(m_slider, 1);
    layout->addWidget(m_edit);
    m_slider->setFocusPolicy(Qt::NoFocus);
    setFocusProxy(m_edit);

    connect(m_slider, &CSlider::sliderPressed, m_edit, &CNumericEdit::BeginLiveChange);
    connect(m_slider, &CSlider::valueChanged, this, &CNumericSliderEdit::EnterPosition);
    connect(m_slider, &CSlider::sliderReleased, m_edit, &CNumericEdit::EndLiveChange);
    connect(m_edit, &CNumericEdit::dragFinished, m_slider, [this] { m_slider->setSliderDown(false); });
    connect(m_edit, &CNumericEdit::valueShown, this, &CNumericSliderEdit::FollowEdit);
    FollowEdit();
}

CNumericSliderEdit::~CNumericSliderEdit()
{
    m_edit->disconnect(this); // it loses the focus only when this class is gone
}

void CNumericSliderEdit::SetTicks(Ticks ticks)
{
    m_ticks = ticks;
    FollowEdit();
}

void CNumericSliderEdit::FollowEdit()
{
    const Range& range = m_edit->GetRange();
    if (!range.IsBounded())
        return;
    const double perUnit = kPositions / (range.maximum - range.minimum);
    m_slider->SetTicks({m_ticks.major * perUnit, m_ticks.minor * perUnit, (m_ticks.start - range.minimum) * perUnit,
                        (m_ticks.minorStart - range.minimum) * perUnit});
    const double position = (m_edit->GetValue() - range.minimum) * perUnit;
    m_slider->SetPos(position > 0 ? static_cast<int>(std::min<double>(position, kPositions)) : 0);
}

void CNumericSliderEdit::EnterPosition(int position)
{
    const Range& range = m_edit->GetRange();
    if (!range.IsBounded()) {
        m_slider->SetPos(0);
        return;
    }
    // What is stored is what the field shows.
    const double digits = std::pow(10.0, range.decimals);
    const double value = range.minimum + position * (range.maximum - range.minimum) / kPositions;
    m_edit->EnterValue(std::round(value * digits) / digits);
}

} // namespace zelto
