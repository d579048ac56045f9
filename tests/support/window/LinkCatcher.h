#pragma once

#include <QDesktopServices>
#include <QTextBrowser>
#include <QUrl>

#include <string>
#include <vector>

namespace zelto::test {

/// Stands in for the user's browser, for one scheme of addresses.
class LinkCatcher : private QTextBrowser { // which lends a slot that takes an address
public:
    explicit LinkCatcher(QString scheme) : m_scheme(std::move(scheme))
    {
        QDesktopServices::setUrlHandler(m_scheme, this, "setSource");
    }
    ~LinkCatcher() override { QDesktopServices::unsetUrlHandler(m_scheme); }

    /// Files by their paths.
    std::vector<std::string> links;

private:
    void doSetSource(const QUrl& link, QTextDocument::ResourceType) override
    {
        links.push_back((link.isLocalFile() ? link.toLocalFile() + (link.hasFragment() ? '#' + link.fragment() : "")
                                            : link.toString())
                            .toStdString());
    }

    QString m_scheme;
};

} // namespace zelto::test
