/*
 * Stores in uv2 where each vertex lies within the bounding box of the mesh. The first pass finds
 * the box, the second fills in the fractions.
 */
#include "runtime/canvas/SpanningUv.h"

#include <limits>

namespace Quarrow::Runtime {

const Registered<SpanningUv> registeredSpanningUv;

void SpanningUv::ModifyMesh(Mesh& mesh) {
    Vector2 low(std::numeric_limits<float>::max()), high = -low;
    for (const Vertex& vertex : mesh.vertices) {
        low = glm::min(low, Vector2(vertex.position));
        high = glm::max(high, Vector2(vertex.position));
    }
    // With x from 10 to 30, a vertex at 15 gets 0.25. The lower limit keeps a mesh without width
    // or height from dividing by zero.
    for (Vertex& vertex : mesh.vertices)
        vertex.uv2 = (Vector2(vertex.position) - low) / glm::max(high - low, 1e-6f);
}

} // namespace Quarrow::Runtime
