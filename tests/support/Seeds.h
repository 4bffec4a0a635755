#pragma once
#include <cstdlib>

/// How many rounds a random test plays: a few in the suite, or as many as asked for by SEEDS=10000 ./test …
inline int Seeds(int usual) {
  const char* asked = std::getenv("SEEDS");
  return asked ? std::atoi(asked) : usual;
}
