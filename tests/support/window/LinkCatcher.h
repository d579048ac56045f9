#pragma once

#include <QDesktopServices>
#include <QFile>
#include <QRegularExpression>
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
    void doSetSource(const QUrl& address, QTextDocument::ResourceType) override
    {
        const QUrl link = LedTo(address);
        links.push_back((link.isLocalFile() ? link.toLocalFile() + (link.hasFragment() ? '#' + link.fragment() : "")
                                            : link.toString())
                            .toStdString());
    }

    /// Follows a page that leads to another, as a browser does. Of a file's address, desktops hand on only the path.
    static QUrl LedTo(const QUrl& address)
    {
        QFile page(address.toLocalFile());
        if (!address.isLocalFile() || !page.open(QIODevice::ReadOnly))
            return address;
        static const QRegularExpression kRefresh("http-equiv=\"refresh\" content=\"0; url=([^\"]*)\"");
        const QRegularExpressionMatch match = kRefresh.match(QString::fromUtf8(page.readAll()));
        return match.hasMatch() ? QUrl(match.captured(1)) : address.adjusted(QUrl::RemoveFragment);
    }

    QString m_scheme;
};

} // namespace zelto::test
