#pragma once

#include "extension/link/FileDescriptor.h"

#include <QDir>

namespace zelto {

struct RenderRequest;
class WorkFolder;

/// Where povray runs: in the folder that the scene was exported to, in which no render may change a file, or in one
/// that this scene has to itself. That is made once the scene writes files, and then serves all its renders, since they
/// may read what it wrote.
class SceneFolder {
public:
    /// povray reads it in the folder that it runs in.
    static constexpr char kPovrayOptions[] = "povray.ini";

    /// A preview's own folder lies in `work`, and goes with it.
    SceneFolder(const RenderRequest& request, const WorkFolder& work);
    /// Leaves no empty one.
    ~SceneFolder();
    SceneFolder(const SceneFolder&) = delete;
    SceneFolder& operator=(const SceneFolder&) = delete;

    bool IsOwn() const { return m_isOwn; }
    /// False when povray runs there already, or when there can be no such folder.
    bool MakeOwn();
    /// The same for a file that the scene writes. It may name a folder that lies beside the exported scene.
    bool MakeRoomFor(const QString& name);
    QString GetOwnPath() const { return m_own.path(); }

    const QDir& GetExported() const { return m_exported; }
    const QDir& GetCurrent() const { return m_isOwn ? m_own : m_exported; }
    /// Leads to the exported files, by a path that povray can read.
    const QString& GetLink() const { return m_link; }

    /// Where povray must look besides its current folder to find what it would find from the exported files.
    QStringList GetLibraries() const;

    /// The file that the scene means by this name.
    QString PathOf(const QString& name) const;
    /// The name by which povray finds no other file than that, though one of its own may be called the same.
    QString NameFor(const QString& name) const;

    /// Before each start: the scene may have written some.
    void RemoveOptions() const;

private:
    /// If it is there.
    void EnterOwn();

    const QDir m_exported;
    const QDir m_own;
    const QString m_link;
    QStringList m_libraries;
    FileDescriptor m_lock; // on the own folder, shared by the renders that run there
    bool m_isOwn = false;
};

} // namespace zelto
