#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// The font, the words and the depth of a text.
class CDlgTrueType final : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgTrueType(const PageContext& context);

private:
    void AddFontRows();
    void AddTextRow();
    void ChooseFile();
    void ChooseFont();
    void UseFont(const std::string& path);
};

} // namespace zelto
