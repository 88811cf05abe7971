#pragma once

#include <string>

/// The choice of a login channel.
class SnsLoginLayer {
public:
    /// Which of the publisher's servers the account belongs to.
    static std::string getServerCode();
};
