#pragma once

#include <string>

class CGlobalData;

/// The pictures of the land around a village, which go by its age and civilisation. In the first age all look alike.
class Landscape {
public:
    explicit Landscape(const CGlobalData& village);

    // ---- On the map
    std::string ground() const;
    std::string brokenGround() const;
    std::string wall() const;
    std::string gate() const;
    /// The figure of all that moves on the ground by itself.
    std::string life() const;

    // ---- Behind it
    std::string sky() const;
    std::string hills() const;
    std::string clouds() const;
    bool cloudsDrift() const { return region_ != 1; }
    bool cloudsPassBeforeHills() const { return region_ == 3; }
    std::string groundBack() const;

private:
    int age_;
    int civil_;
    int gate_;
    int region_;  // 0 to 3
    int ground_;  // the region's, and three further with every age from the third
};
