import { qzImage } from '../util/qzImage';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzCellCodec } from './qzCellCodec';
import { qzCodecRegistry } from './qzCodecRegistry';
import { qzGeometryCodec } from './qzGeometryCodec';
import { qzModelCodec } from './qzModelCodec';
import { qzObjectCodec } from './qzObjectCodec';

/** Plain data. The names stand in files. */
const data: [name: string, template: object][] = [
  ['Array', []],
  ['Object', {}],
  ['qzImage', new qzImage('', 0, 0)],
  ['qzPoint', new qzPoint()],
  ['qzRectangle', new qzRectangle()],
];

for (const [name, template] of data) qzCodecRegistry.register(new qzObjectCodec(template, [], [], {}, name));
for (const codec of [new qzGeometryCodec(), new qzCellCodec(), new qzModelCodec()]) qzCodecRegistry.register(codec);
