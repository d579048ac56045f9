#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

class BaseView;

/// Tells what a pane's OpenGL driver offers, and how much its last frame drew.
class CDlgOpenGLInfo : public FormDialog {
    Q_OBJECT

public:
    CDlgOpenGLInfo(BaseView& pane, QWidget* parent);
};

} // namespace zelto
