#pragma once

// The names under which a model file carries what glTF 2.0 has no place for, in the "extras" of its parts.
// The rest is ordinary glTF: right-handed, so x is negated, triangles turn the other way and cameras look
// along -z; vertex colours are display values with the baked shade in them and, as alpha, the SurfaceKind. A
// mesh that no node uses is a spare part, to be had by its name.
namespace engine::modelextras {

// Of a node.
inline constexpr const char* Layer = "layer";           // "Chanks": the layer of the object
inline constexpr const char* Tag = "tag";               // "Player"
inline constexpr const char* Walk = "walk";             // "pavement" or "zebra": where people walk
inline constexpr const char* Active = "active";         // false: the object starts switched off
inline constexpr const char* Components = "components"; // {"Class.Name": {"field": "text as in a template"}}
inline constexpr const char* Levels = "levels"; // [0.3, 0.1, 0.02]: the children are levels of detail, finest
                                                // first, each down to this height on screen (1 = full height)

// Of a material.
inline constexpr const char* Shader = "shader";   // "carpaint"
inline constexpr const char* Picture = "picture"; // "Pictures/skid": the texture, as a resource path

// Of an animation.
inline constexpr const char* Loop = "loop"; // true: the clip starts again at its end

} // namespace engine::modelextras
