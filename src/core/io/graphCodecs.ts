import { qzCodecRegistry } from './qzCodecRegistry';
import { qzGraphCodec } from './qzGraphCodec';
import { qzGraphViewCodec } from './qzGraphViewCodec';

// Apart from the other codecs, so that reading a model doesn't load the graph
qzCodecRegistry.register(new qzGraphCodec());
qzCodecRegistry.register(new qzGraphViewCodec());
