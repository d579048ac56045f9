#pragma once

#include "TextureEd/pages/CDlgTexData.h"

namespace zelto {

/// The base of the pages that are one text, as high as there is room.
class TextPage : public CDlgTexData {
protected:
    TextPage(const QString& title, const QString& tip, const PageHost& host);

    QWidget& GetEditor() const { return *m_editor; }

private:
    void SetText(const std::string& typed);

    QWidget* m_editor;
};

class CDlgTComment final : public TextPage {
public:
    explicit CDlgTComment(const PageHost& host);
};

class CDlgTDirectCode final : public TextPage {
public:
    explicit CDlgTDirectCode(const PageHost& host);
};

} // namespace zelto
