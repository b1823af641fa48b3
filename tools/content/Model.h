#pragma once

#include "tools/content/Facet.h"

#include <map>
#include <optional>
#include <string>

namespace content {

struct ModelMaterial {
    std::string name{};
    std::string shader = "lit";
    Color color = Color::White();
    bool isPainted = false; // starts with the paint of the model as its colour
    bool isRound = false;   // light runs softly over the edges between its faces
    std::string picture{};  // name of its texture among the pictures
};

struct ModelMesh {
    std::string name{};
    Facets facets{};
};

struct ModelCamera {
    float verticalDegrees = 50;
    float near = 0.05f;
    float far = 1000;
};

// An object of the model with its place below its parent.
struct ModelNode {
    std::string name{};
    int parent = -1;
    Vector3 position{};
    Quaternion rotation{};
    Vector3 scale{1, 1, 1};
    int mesh = -1;
    std::optional<ModelCamera> camera{};
    bool isBone = false;
    bool active = true;
    std::string layer{};
    std::string tag{};
    std::string walk{};          // what it is for people on foot
    int triangleLimit = 0;       // for it and all below it; 0 is none
    std::vector<float> levels{}; // heights on screen at which its children end as levels of detail
    std::map<std::string, std::map<std::string, std::string>> components{};
};

// How one node moves in a clip.
struct ModelTrack {
    int node = 0;
    std::vector<float> times{};
    std::vector<Quaternion> rotations{};
    std::vector<Vector3> positions{}; // as many as rotations, or none
};

struct ModelClip {
    std::string name{};
    bool loop = false;
    std::vector<ModelTrack> tracks{};
};

// Everything that goes into one model file.
struct Model {
    std::vector<ModelMaterial> materials{};
    std::vector<ModelMesh> meshes{};
    std::vector<ModelNode> nodes{}; // parents first
    std::vector<ModelClip> clips{};
    float shadeReach = 0.6f;          // metres within which corners darken
    bool onGround = true;             // the ground at y = 0 darkens it too
    Color paint{0.78f, 0.16f, 0.12f}; // of all surfaces of this kind, until the game chooses another

    int MeshNamed(const std::string& name); // made when there is none
    int NodeNamed(const std::string& name) const;
    int MaterialNamed(const std::string& name) const;
    Matrix4 WorldOf(int node) const;
    // The level of detail to which a node belongs, from 0; -1 for one that shows on all.
    int LevelOf(int node) const;
    // False for a spare part.
    bool IsUsed(int mesh) const;
    // Light passes through glass.
    bool IsClear(const Facet& facet) const;
};

int CountTriangles(const ModelMesh& mesh);

} // namespace content
