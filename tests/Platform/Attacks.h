#pragma once

#include <string>
#include <vector>

//! What one client does to harm the others, each against a platform of its own on this machine. An attack
//! checks by itself what is refused or bounded.
namespace attacks {

//! How somebody else fared meanwhile, and what was left behind.
struct Outcome {
    int served = 0, failed = 0; //!< of his requests
    long long longestWaitMs = 0;
    long long stateBytes = 0;
};

std::vector<std::string> names();
Outcome run(const std::string& name);

} // namespace attacks
