// What the downloadable bundles are called and where they lie on the content server. The content build makes them under
// the same names, so this header includes nothing of the app.
//
//   SceneBundle("ants", 2).FileName()     "ants_2.scene": on the server, and as a loaded bundle
//   SceneBundle("ants", 2).CachedName()   "ants_2-scene": in the cache on the device
//   SceneBundle("ants", 2).stem           "ants_2": in the list of checksums
#pragma once

#include <string>

namespace catalogue {

struct BundleName {
  std::string stem, kind;
  std::string FileName() const { return stem + "." + kind; }
  std::string CachedName() const { return stem + "-" + kind; }
};

inline BundleName SceneBundle(const std::string& episode, int game) {
  return {episode + "_" + std::to_string(game), "scene"};
}
// The language by its id in the list of offered ones, such as "german": one word without "_".
inline BundleName VoiceBundle(const std::string& episode, int game, const std::string& localizationId) {
  return {episode + "_game" + std::to_string(game) + "_" + localizationId, "audio"};
}
inline BundleName VideoBundle(const std::string& episode, int video, const std::string& resolution) {
  return {episode + "_" + std::to_string(video) + resolution, "video"};
}
inline BundleName GameVideoBundle(const std::string& episode, int video, const std::string& resolution) {
  return {"game-" + episode + "_" + std::to_string(video) + resolution, "video"};
}

// Below the server's address. Each build has its own folder, with one folder an episode and the list of checksums.
inline std::string ServerFolder(const std::string& appIdentifier, const std::string& platform,
                                const std::string& buildNumber) {
  return appIdentifier + "/" + platform + "/" + buildNumber + "/";
}
inline constexpr const char* kChecksumFile = "checksum.json";

// Bundles that come with the app lie here in its content.
inline constexpr const char* kBuiltInBundles = "android/";

}  // namespace catalogue
