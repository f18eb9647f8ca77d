/*
 * Chamfers a polygon mesh in place. Nearly coplanar neighbours are merged first; then each face
 * shrinks away from its shared edges, strips fill the gaps along those edges, and caps fill the
 * gaps where three or more faces meet. Neighbours are found through a map of directed edges,
 * because the face beyond an edge holds the same two places in reverse order. This needs
 * consistent winding and exactly equal coordinates at shared corners.
 */
#include "engine/meshes/MeshBodies.h"

namespace engine
{
namespace
{
constexpr float widest = 0.035f;   // metres that an edge loses on each face
constexpr float largestShare = 0.2f;   // of the shortest edge, so that thin sheets keep their faces
constexpr float shade = 1.16f;
constexpr float flat = 0.97f;   // faces whose normals have this cosine count as coplanar

using Key = std::array<float, 3>;
Key KeyOf(Vec3 place) { return {place.x, place.y, place.z}; }

// Sums a fan of cross products around the first corner. Parts of the fan outside a concave outline
// count negatively, so the sum still points the right way.
Vec3 NormalOf(const std::vector<Vec3>& corners)
{
    Vec3 normal;
    for (size_t i = 1; i + 1 < corners.size(); ++i)
        normal += Cross(corners[i] - corners[0], corners[i + 1] - corners[0]);
    return Normalised(normal);
}

/// Merges a nearly coplanar neighbour into the face. Returns whether it did.
bool Join(std::vector<Vec3>& face, const std::vector<Vec3>& other)
{
    if (Dot(NormalOf(face), NormalOf(other)) < flat)
        return false;
    // Neighbours run along their shared edge in opposite directions, so corner i has to match the
    // other's j + 1, and i + 1 its j.
    for (size_t i = 0; i < face.size(); ++i)
        for (size_t j = 0; j < other.size(); ++j)
            if (face[i] == other[(j + 1) % other.size()] && face[(i + 1) % face.size()] == other[j])
            {
                // The shared edge now lies between the last and the first corner, so the other
                // face's remaining corners can be appended. Two quads give 4 + 2 = 6 corners.
                std::ranges::rotate(face, face.begin() + ptrdiff_t((i + 1) % face.size()));
                for (size_t k = 2; k < other.size(); ++k)
                    face.push_back(other[(j + k) % other.size()]);
                return true;
            }
    return false;
}

// The surviving face keeps its own band, side, shade and colour; those of the merged one are lost.
void JoinFlatFaces(std::vector<MeshFace>& faces)
{
    for (size_t i = 0; i < faces.size(); ++i)
        for (size_t j = i + 1; j < faces.size();)
            if (Join(faces[i].Corners, faces[j].Corners))
            {
                faces.erase(faces.begin() + ptrdiff_t(j));
                j = i + 1;   // the larger face has new neighbours
            }
            else
                ++j;
}

/// A face and the number of one of its corners.
struct Place
{
    size_t face, corner;
};

class Bevel
{
public:
    // One width serves the whole mesh. The search starts at 0.035 / 0.2 = 0.175 m, which caps the
    // width at 0.035 m; a shortest edge of 0.05 m gives 0.01 m.
    explicit Bevel(std::vector<MeshFace>& faces) : m_faces(faces)
    {
        float shortest = widest / largestShare;
        for (size_t face = 0; face < faces.size(); ++face)
            for (size_t corner = 0; corner < faces[face].Corners.size(); ++corner)
            {
                Vec3 from = At({face, corner});
                Vec3 to = At(Next({face, corner}));
                m_edges[{KeyOf(from), KeyOf(to)}] = {face, corner};
                shortest = std::min(shortest, Distance(from, to));
            }
        m_width = shortest * largestShare;
    }

    void Cut()
    {
        for (size_t face = 0; face < m_faces.size(); ++face)
        {
            std::vector<Vec3>& shrunk = m_shrunk.emplace_back();
            for (size_t corner = 0; corner < m_faces[face].Corners.size(); ++corner)
                shrunk.push_back(Shrunk({face, corner}));
        }
        std::vector<MeshFace> added;
        // A shared edge is in the map once for each direction; comparing its ends lets only one of
        // the two add the strip.
        for (const auto& [edge, place] : m_edges)
            if (const Place* other = Beyond(place); other && edge.first < edge.second)
                Add(added, place, {Inner(Next(place)), Inner(place), Inner(Next(*other)), Inner(*other)});
        std::set<Key> done;
        for (const auto& [edge, place] : m_edges)
            if (done.insert(edge.first).second)
                AddCorner(added, place);
        // The corners are replaced last, since the strips and caps above still look up neighbours
        // by the original places.
        for (size_t face = 0; face < m_faces.size(); ++face)
            m_faces[face].Corners = std::move(m_shrunk[face]);
        std::ranges::move(added, std::back_inserter(m_faces));
    }

private:
    Vec3 At(Place place) const { return m_faces[place.face].Corners[place.corner]; }
    Vec3 Inner(Place place) const { return m_shrunk[place.face][place.corner]; }
    Place Next(Place place) const { return {place.face, (place.corner + 1) % m_faces[place.face].Corners.size()}; }
    Place Before(Place place) const
    {
        size_t count = m_faces[place.face].Corners.size();
        return {place.face, (place.corner + count - 1) % count};
    }
    /// Returns the same edge in the neighbouring face, or null where the mesh is open.
    const Place* Beyond(Place place) const
    {
        auto other = m_edges.find({KeyOf(At(Next(place))), KeyOf(At(place))});
        return other == m_edges.end() ? nullptr : &other->second;
    }

    /// Returns the corner, inset from those of its two edges that have a neighbouring face.
    Vec3 Shrunk(Place place) const
    {
        Vec3 normal = NormalOf(m_faces[place.face].Corners);
        Vec3 arriving = Normalised(At(place) - At(Before(place)));
        Vec3 leaving = Normalised(At(Next(place)) - At(place));
        float before = Beyond(Before(place)) ? m_width : 0;
        float after = Beyond(place) ? m_width : 0;
        float turn = Dot(normal, Cross(arriving, leaving));
        // Near a straight line the division below would throw the corner more than ten widths
        // away, so it moves squarely inwards instead.
        if (std::abs(turn) < 0.1f)
            return At(place) + Cross(normal, arriving) * std::max(before, after);
        // The turn is the sine between the edges: 1 at a right angle moves the corner by one width
        // along each, 0.5 by two. At a concave corner it is negative, which reverses the move.
        return At(place) + (leaving * before - arriving * after) / turn;
    }

    void Add(std::vector<MeshFace>& added, Place like, std::vector<Vec3> corners) const
    {
        MeshFace& face = added.emplace_back(m_faces[like.face]);
        face.Corners = std::move(corners);
        face.Shade *= shade;
    }

    /// Adds the face that closes the gap at a bevelled corner.
    void AddCorner(std::vector<MeshFace>& added, Place first) const
    {
        std::vector<Vec3> corners;
        Place place = first;
        // Circles the corner from face to face across the arriving edge. The limit of 16 also ends
        // a walk that never returns to the first face.
        do
        {
            corners.push_back(Inner(place));
            const Place* other = Beyond(Before(place));
            if (!other || corners.size() > 16)
                return;   // the boundary of an open mesh
            place = *other;
        } while (place.face != first.face);
        if (corners.size() > 2)
            Add(added, first, std::move(corners));
    }

    std::vector<MeshFace>& m_faces;
    std::map<std::pair<Key, Key>, Place> m_edges;
    std::vector<std::vector<Vec3>> m_shrunk;
    float m_width;
};
}

void BevelEdges(std::vector<MeshFace>& faces)
{
    // This has to come first: Bevel stores face numbers, and edges inside a flat surface would get
    // strips too.
    JoinFlatFaces(faces);
    Bevel(faces).Cut();
}
}
