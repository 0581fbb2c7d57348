// The namespaces that contain both Thrift's own protocols and transports and those of this project.
#pragma once

#include <thrift/protocol/TProtocol.h>
#include <thrift/transport/TTransport.h>

#include <memory>

namespace Thrift::Transport {
using namespace apache::thrift::transport;
}

namespace Thrift::Protocol {
using namespace apache::thrift::protocol;

template <class Protocol>
class FactoryOf : public TProtocolFactory {
public:
    std::shared_ptr<TProtocol> getProtocol(std::shared_ptr<TTransport> transport) override {
        return std::make_shared<Protocol>(std::move(transport));
    }
};

} // namespace Thrift::Protocol
