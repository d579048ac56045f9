/*
 * Turns the paint items of a frame into instanced drawing calls. Prepare groups them into batches,
 * gives each batch that has instances a contiguous run of places in one instance array, and
 * uploads what changed there. Draw and GetItems then walk the batches of a layer in the same
 * order, so that places, selected runs and instance ranges refer to that one array. Both rely on
 * the latest Prepare, whose batches point at wire buffers kept from frame to frame.
 */
#include "views/opengl/MeshRenderer.h"

#include "foundation/IntRect.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/objects/TextureLink.h"
#include "views/opengl/FrameStatistics.h"
#include "views/opengl/TextureCache.h"
#include "views/paint/PaneArea.h"
#include "views/paint/SceneView.h"
#include "views/paint/WireGeometry.h"

#include <QOpenGLContext>

#include <algorithm>
#include <tuple>

namespace zelto {

namespace {

/// Until `glPopAttrib`.
void ShowBackFaces()
{
    // Culling and the polygon mode both belong to this attribute group, so one pop restores them.
    glPushAttrib(GL_POLYGON_BIT);
    glDisable(GL_CULL_FACE);
    glPolygonMode(GL_FRONT_AND_BACK, GL_FILL);
}

// An item without a material, or with one that has no texture, gets the name 0, which the shader
// takes as untextured.
TextureUse FindTexture(const PaintItem& item, TextureCache& textures, const CZeltoDoc& document)
{
    if (!item.material)
        return {};
    const MaterialTexture& texture = textures.FindTexture(*item.material, document);
    if (!texture.name)
        return {};
    // Vectors are rows here, so the inverse of the link's matrix applies first and the texture's
    // own matrix after it.
    const Matrix4 toPicture = item.link ? InverseOf(item.link->GetOwnMatrix()) * texture.toPicture : texture.toPicture;
    TextureUse use{.name = texture.name, .once = texture.once};
    // Row 2 is left out because texture coordinates have no third component; row 3 holds the
    // shift.
    for (int axis = 0; axis < 2; ++axis)
        use.toPicture[axis] = {float(toPicture[0][axis]), float(toPicture[1][axis]), float(toPicture[3][axis])};
    return use;
}

// Sorts the places and joins neighbors into half-open ranges: 5, 2, 3 become {2, 4} and {5, 6}.
// The places must be distinct, as a repeated one would open a range of its own.
std::vector<InstanceRange> JoinToRanges(std::vector<int> places)
{
    std::ranges::sort(places);
    std::vector<InstanceRange> ranges;
    for (const int place : places) {
        if (ranges.empty() || ranges.back().end != place)
            ranges.push_back({place, place});
        ranges.back().end = place + 1;
    }
    return ranges;
}

} // namespace

MeshRenderer::MeshRenderer() : m_gl(QOpenGLContext::currentContext())
{
    const QOpenGLContext& context = *QOpenGLContext::currentContext();
    // Drawing needs instanced calls and attribute divisors. OpenGL 3.3 has both in its core, older
    // versions only through these two extensions.
    const bool instancing =
        context.format().version() >= std::pair(3, 3) ||
        (context.hasExtension("GL_ARB_instanced_arrays") && context.hasExtension("GL_ARB_draw_instanced"));
    m_valid = instancing && m_lit.IsValid() && m_plain.IsValid() && m_instanceBuffer.create();
    m_instanceBuffer.setUsagePattern(QOpenGLBuffer::DynamicDraw);
}

// Works in three passes: the first counts the instances of each batch, the second turns the counts
// into first places, and the third writes each instance to its place. Counts of 3, 0 and 2 give
// the first places 0, none and 3, and five instances in total.
void MeshRenderer::Prepare(std::span<const PaintItem> items, const SceneView& view, TextureCache& textures,
                           bool leavesOutOutside, FrameStatistics& statistics)
{
    const PaneArea pane(view.projection, {0, 0, view.projection.width, view.projection.height});
    const double normalLength = view.document.GetContext().state.NormalLength;
    std::erase_if(m_wires, [&](const auto& wire) { return wire.second.IsStale(normalLength); });
    m_batches.clear();
    m_drawingOrder.clear();
    m_batchOfItem.clear();
    auto last = m_batches.end();
    for (const PaintItem& item : items) {
        const BatchKey key{item.layer,
                           item.shape,
                           item.geometry,
                           item.part,
                           item.mirrored,
                           item.twoSided,
                           FindTexture(item, textures, view.document)};
        // A run of items with equal keys reuses the last batch without another search of the map.
        // A new batch joins the drawing order where its first item appears; its address stays
        // valid, as the nodes of a map do not move.
        if (last == m_batches.end() || last->first != key) {
            bool isNew = false;
            std::tie(last, isNew) = m_batches.try_emplace(key);
            if (isNew)
                m_drawingOrder[item.layer].push_back(&*last);
        }
        // Also what is left out has its say in the order of the drawing calls.
        const bool isLeftOut = leavesOutOutside && pane.Misses(item);
        last->second.instanceCount += !isLeftOut;
        m_batchOfItem.push_back(isLeftOut ? nullptr : &last->second);
    }

    int first = 0;
    for (const auto& [layer, batches] : m_drawingOrder) {
        for (auto* entry : batches) {
            auto& [key, batch] = *entry;
            if (batch.instanceCount == 0)
                continue;
            // Batches that differ only in part, texture or the like share the buffers of their
            // geometry and shape. New buffers count as uploaded at once, existing ones only if
            // Renew says so.
            const auto [wire, isNew] =
                m_wires.try_emplace({key.geometry, key.shape}, *key.geometry, key.shape, normalLength);
            statistics.uploadedWires += isNew || wire->second.Renew();
            batch.buffers = &wire->second;
            ++statistics.drawCalls;
            batch.firstInstance = first;
            // The count goes back to zero because the third pass uses it as a cursor, which brings
            // it up to the full number again.
            first += std::exchange(batch.instanceCount, 0);
        }
    }
    m_instances.resize(first);
    std::map<PaintLayer, std::vector<int>> selected;
    double work = 0.0, selectedWork = 0.0;
    for (size_t i = 0; i < items.size(); ++i) {
        Batch* batch = m_batchOfItem[i];
        if (!batch)
            continue;
        const int place = batch->firstInstance + batch->instanceCount++;
        m_instances[place] = items[i].instance;
        if (items[i].selected)
            selected[items[i].layer].push_back(place);
        if (items[i].layer == PaintLayer::Faces) {
            const int corners = items[i].geometry->parts[items[i].part].indexCount;
            work += corners;
            selectedWork += items[i].selected ? corners : 0;
        }
    }
    // Work is measured in indices of the faces that were not left out: 300 selected ones of 1200
    // give 0.25. Without any faces the divisor is 1 and the share 0.
    m_selectedShare = selectedWork / std::max(work, 1.0);
    m_selected.clear();
    for (auto& [layer, places] : selected)
        m_selected[layer] = JoinToRanges(std::move(places));
    statistics.uploadedInstances = UploadInstances();
    // A buffer left bound would make OpenGL read the client-side pointers of later code as offsets
    // into it.
    QOpenGLBuffer::release(QOpenGLBuffer::VertexBuffer);
    QOpenGLBuffer::release(QOpenGLBuffer::IndexBuffer);
}

// Collects what a layer draws in a form that can be compared with another frame's. Places rise
// along the batches, so a single walk through the sorted runs is enough. With places 0 to 5, of
// which 2 and 3 are selected and left out, the result has the instances 0, 1, 4 and 5 and a gap at
// 2.
PreparedItems MeshRenderer::GetItems(PaintLayer layer, bool withSelected)
{
    PreparedItems items;
    const std::vector<InstanceRange> selected = withSelected ? std::vector<InstanceRange>() : m_selected[layer];
    auto run = selected.begin();
    for (const auto* entry : m_drawingOrder[layer]) {
        const auto& [key, batch] = *entry;
        const size_t before = items.instances.size();
        for (int place = batch.firstInstance; place < batch.firstInstance + batch.instanceCount; ++place) {
            while (run != selected.end() && run->end <= place)
                ++run;
            if (run == selected.end() || place < run->first)
                items.instances.push_back(m_uploaded[place]);
            else if (place == run->first)
                items.gaps.push_back(int(items.instances.size()));
        }
        if (const int count = int(items.instances.size() - before); count > 0)
            items.batches.push_back(
                {key.geometry->revision, key.shape, key.part, key.mirrored, key.twoSided, key.texture, count});
    }
    return items;
}

int MeshRenderer::UploadInstances()
{
    // Changes that lie this close together go in one piece.
    constexpr int kShortGap = 64;
    constexpr int kBytes = sizeof(PaintInstance);

    const int count = int(m_instances.size());
    int uploaded = 0;
    m_instanceBuffer.bind();
    // A different number of instances needs storage of a different size, so everything is sent
    // anew.
    if (m_instances.size() != m_uploaded.size()) {
        m_instanceBuffer.allocate(m_instances.data(), count * kBytes);
        uploaded = count;
    } else {
        for (int first = 0; first < count; ++first) {
            if (m_instances[first] == m_uploaded[first])
                continue;
            int last = first;
            // The limit moves on with each change found: from a change at 10 the search reaches
            // 73, and another at 70 extends it to 133. If no more follow, 10 to 70 go in one
            // write, including the unchanged ones between.
            for (int i = first + 1; i < std::min(count, last + kShortGap); ++i) {
                if (m_instances[i] != m_uploaded[i])
                    last = i;
            }
            m_instanceBuffer.write(first * kBytes, &m_instances[first], (last - first + 1) * kBytes);
            uploaded += last - first + 1;
            first = last;
        }
    }
    // From here on m_uploaded mirrors the buffer, for GetItems and for the next comparison. The
    // old values left in m_instances do not matter, since Prepare resizes it and writes every
    // place.
    m_uploaded.swap(m_instances);
    return uploaded;
}

void MeshRenderer::Draw(PaintLayer layer, const SceneView& view, const SceneLights& lights, InstanceRange range)
{
    const auto& batches = m_drawingOrder[layer];
    if (batches.empty())
        return;

    const bool lit = layer == PaintLayer::Faces;
    MeshShader& shader = lit ? m_lit : m_plain;
    shader.Bind(view.projection);
    if (lit) {
        shader.SetLights(lights, view.document.GetContext().state);
        shader.SetTexture({});
    }
    SwitchAttributes(true, lit);

    TextureUse texture;
    bool mirrored = false;
    for (const auto* entry : batches) {
        const auto& [key, batch] = *entry;
        // Cuts the batch to the range: places 10 to 14 and a range from 12 on give a first of 12
        // and a count of 3. A batch outside the range ends up with zero or less.
        const int first = std::max(batch.firstInstance, range.first);
        const int count = std::min(batch.firstInstance + batch.instanceCount, range.end) - first;
        if (count <= 0)
            continue;
        // Tracking starts with no texture, as set above, so the texture is bound only where it
        // differs from the previous batch drawn.
        if (std::exchange(texture, key.texture) != key.texture) {
            m_gl.glBindTexture(GL_TEXTURE_2D, texture.name);
            shader.SetTexture(texture);
        }
        // A mirroring placement reverses the winding of its triangles; without the switch, their
        // front and back would be confused in culling and lighting.
        if (std::exchange(mirrored, key.mirrored) != key.mirrored)
            m_gl.glFrontFace(mirrored ? GL_CW : GL_CCW);
        PointAtInstances(first);
        if (key.twoSided)
            ShowBackFaces();
        batch.buffers->Draw(m_gl, key.part, count);
        if (key.twoSided)
            glPopAttrib();
    }

    m_gl.glFrontFace(GL_CCW);
    SwitchAttributes(false, lit);
    QOpenGLBuffer::release(QOpenGLBuffer::VertexBuffer);
    QOpenGLBuffer::release(QOpenGLBuffer::IndexBuffer);
    shader.Release();
}

// The drawing call is given only a count, so the attribute pointers themselves have to start at
// the first instance. They refer to the buffer bound at this moment, hence the bind before them.
void MeshRenderer::PointAtInstances(int first)
{
    const auto point = [&](int attribute, GLenum type, size_t offset) {
        // Floats pass unchanged, while color bytes are normalized, so that 255 arrives as 1.0.
        m_gl.glVertexAttribPointer(attribute, 4, type, type != GL_FLOAT, sizeof(PaintInstance),
                                   reinterpret_cast<const void*>(first * sizeof(PaintInstance) + offset));
    };
    m_instanceBuffer.bind();
    for (int column = 0; column < 3; ++column)
        point(MeshShader::kColumn + column, GL_FLOAT, offsetof(PaintInstance, columns) + column * 4 * sizeof(float));
    point(MeshShader::kColor, GL_UNSIGNED_BYTE, offsetof(PaintInstance, color));
}

// Lines go without normals and texture coordinates. A divisor of 1 advances an attribute once per
// instance; it goes back to 0 afterwards, as it would otherwise disturb later drawing that uses
// the same slots.
void MeshRenderer::SwitchAttributes(bool on, bool faces)
{
    for (int attribute = 0; attribute < MeshShader::kAttributeCount; ++attribute) {
        const bool perInstance = attribute >= MeshShader::kColumn;
        if (on && (faces || perInstance || attribute == MeshShader::kPosition))
            m_gl.glEnableVertexAttribArray(attribute);
        else
            m_gl.glDisableVertexAttribArray(attribute);
        if (perInstance)
            m_gl.glVertexAttribDivisor(attribute, on ? 1 : 0);
    }
}

} // namespace zelto
