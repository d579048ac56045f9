#pragma once

#include "controls/number/Range.h"

#include <QWidget>

namespace zelto {

class CNumericEdit;
class CSlider;

/// A number field with a slider over its range. Value, range and signals are those of the field.
class CNumericSliderEdit : public QWidget {
    Q_OBJECT

public:
    explicit CNumericSliderEdit(Range range = {0, 1}, Ticks ticks = {}, QWidget* parent = nullptr);
    ~CNumericSliderEdit() override;

    CNumericEdit& GetEdit() const { return *m_edit; }
    CSlider& GetSlider() const { return *m_slider; }
    void SetTicks(Ticks ticks);

private:
    void FollowEdit();
    void EnterPosition(int position);

    CSlider* m_slider;
    CNumericEdit* m_edit;
    Ticks m_ticks;
};

} // namespace zelto
