#pragma once

#include "controls/number/CFloatEdit.h"

namespace zelto {

/// Takes no minus sign.
class CPositiveFloatEdit : public CFloatEdit {
public:
    explicit CPositiveFloatEdit(QWidget* parent = nullptr) : CFloatEdit(".,+", parent) {}
};

/// Takes no plus sign.
class CFloatEditNoPlus : public CFloatEdit {
public:
    explicit CFloatEditNoPlus(QWidget* parent = nullptr) : CFloatEdit(".,-", parent) {}
};

} // namespace zelto
