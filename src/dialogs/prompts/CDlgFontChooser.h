#pragma once

#include "controls/form/FormDialog.h"
#include "foundation/files/SystemFonts.h"

namespace zelto {

class CNewListCtrl;

/// Lists the installed fonts, and shows a text in the selected one.
class CDlgFontChooser : public FormDialog {
    Q_OBJECT

public:
    /// The font with that path or bare file name is selected, whatever its case.
    CDlgFontChooser(std::vector<InstalledFont> fonts, const std::string& fontFile, const QString& sampleText,
                    QWidget* parent = nullptr);

    /// Empty while no row is selected.
    std::string GetChosenPath() const;

protected:
    void showEvent(QShowEvent* event) override;

private:
    const InstalledFont* GetSelectedFont() const;
    void RefreshSample();

    std::vector<InstalledFont> m_fonts;
    CNewListCtrl* m_list;
    QLabel* m_sample;
};

} // namespace zelto
