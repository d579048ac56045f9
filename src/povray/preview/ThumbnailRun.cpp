#include "povray/preview/ThumbnailRun.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/files/WriteFailure.h"
#include "foundation/text/Text.h"
#include "materials/nodes/CTexData.h"
#include "povray/preview/MaterialPreview.h"

#include <QTimer>
#include <fmt/format.h>
#include <fmt/ranges.h>

namespace zelto {

ThumbnailRun::ThumbnailRun(MaterialPreview& preview, UserInterface& user,
                           const std::vector<const CTreeItem*>& materials, ThumbnailFolder folder)
    : m_preview(preview), m_user(user), m_folder(std::move(folder))
{
    for (const CTreeItem* material : materials)
        m_materials.push_back(material->Clone());
    connect(&preview, &MaterialPreview::ended, this, &ThumbnailRun::TakeOutcome);
}

const std::string& ThumbnailRun::GetName(int index) const
{
    return GetItemNode(*m_materials.at(index)).GetName();
}

void ThumbnailRun::Start(const PreviewSettings& settings, bool force)
{
    if (std::exchange(m_running, true))
        return;
    m_settings = settings;
    m_force = force;
    m_stopRequested = false;
    m_current = 0;
    m_failedNames.clear();
    m_whyEnded.clear();
    QTimer::singleShot(0, this, &ThumbnailRun::RenderNext);
}

void ThumbnailRun::RenderNext()
{
    while (m_current < GetCount() && !m_force && m_folder.Has(GetName(m_current)))
        ++m_current;
    if (m_stopRequested || m_current == GetCount())
        return Finish();

    const auto keep = [folder = m_folder, name = GetName(m_current)](const std::string& picture) {
        return folder.Store(name, picture);
    };
    if (const auto refusal = m_preview.Start(*m_materials[m_current], m_settings, keep)) {
        m_whyEnded = *refusal;
        return Finish();
    }
    m_awaitsEnd = true;
    emit materialStarted(m_current);
}

void ThumbnailRun::TakeOutcome(const RenderOutcome& outcome)
{
    using enum RenderOutcome::Status;
    if (!std::exchange(m_awaitsEnd, false))
        return;
    if (outcome.status == Stopped || outcome.status == Failed) {
        m_stopRequested = true;
        m_whyEnded = outcome.message;
    } else if (outcome.picture.empty()) {
        if (m_failedNames.empty())
            m_firstReason = outcome.message.empty()
                                ? fmt::format("Cannot write into {}.{}", m_folder.GetPath(),
                                              ExplainWriteFailure(AddBackslash(m_folder.GetPath()) + "any"))
                                : outcome.message;
        m_failedNames.push_back(GetName(m_current));
    }
    // Not from here: the others who hear of this end must do so before the next start.
    QTimer::singleShot(0, this, &ThumbnailRun::RenderNext);
    emit materialEnded(m_current++);
}

void ThumbnailRun::Finish()
{
    m_running = false;
    std::string text = m_whyEnded;
    if (!m_failedNames.empty()) {
        text += fmt::format("\n\nNo thumbnail could be rendered for: {}\n\n{}: {}", fmt::join(m_failedNames, ", "),
                            m_failedNames.front(), m_firstReason);
    }
    if (!text.empty())
        m_user.Tell(Trim(text), MessageIcon::Error);
    emit finished();
}

} // namespace zelto
