#pragma once
#include "framework/assets/AssetsLoader.h"
#include "localserver/LocalServer.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/TestAssetsGenerator.h"

namespace Tessane {

// A test of assets, with the local server as content server. It has the packed files, and those that the test adds.
class AssetsTest : public FrameworkTest {
protected:
    AssetsTest();

    // As the game starts: makes the service, installs the shipped files and fetches the lists. Again after a Restart.
    void StartAssets();
    AssetsLoader& Assets() { return *Core().GetService<AssetsLoader>(); }

    // Puts a file on the server as "<shortName>_<md5>.<extension>", and into the lists of all qualities.
    AssetInfo Publish(std::uint64_t id, const std::string& shortName, const std::string& extension, std::string bytes);
    AssetInfo PublishPicture(std::uint64_t id, const Pixels& pixels);         // its short name is "picture<id>"
    void Answer(const std::string& fileName, Server::HttpResponse response);  // from now on
    std::vector<std::string> RequestedFiles() const;                          // of the server, in order

    AssetRef Load(std::uint64_t id);  // and steps until the handle is completed
    void Settle();                    // steps until nothing is loading or downloading, better files included
    bool IsAnythingUnderWay() override;

    const std::shared_ptr<TestAssetsSetup> _setup = std::make_shared<TestAssetsSetup>();  // outlasts a Restart
    Ref<TestAssetsGenerator> _generator;

private:
    std::optional<Server::HttpResponse> Serve(const Server::HttpRequest& request);

    mutable std::mutex _mutex;  // the server asks on its own thread
    std::map<std::string, Server::HttpResponse> _answers;
    std::vector<std::string> _requested;

protected:
    Server::LocalServer _server;  // last: it ends before what it reads
};

}  // namespace Tessane
