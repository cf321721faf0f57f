/*
 * Creates the codecs for models, their parts and their changes, and registers them as soon as the
 * module is loaded. It exports nothing, so it is imported for this effect alone, before anything
 * is encoded or decoded. Each codec for plain data or a simple change gets its name as a string
 * and an instance as its template.
 */
import {
  qzCellAttributeChange,
  qzCollapseChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
} from '../model/changes';
import { qzImage } from '../util/qzImage';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzCellCodec } from './qzCellCodec';
import { qzChangeCodec } from './qzChangeCodec';
import { qzChildChangeCodec } from './qzChildChangeCodec';
import { qzCodecRegistry } from './qzCodecRegistry';
import { qzGeometryCodec } from './qzGeometryCodec';
import { qzModelCodec } from './qzModelCodec';
import { qzObjectCodec } from './qzObjectCodec';
import { qzRootChangeCodec } from './qzRootChangeCodec';
import { qzStylesheetCodec } from './qzStylesheetCodec';

// The names stand in files.

const data: [name: string, template: object][] = [
  ['Array', []],
  ['Object', {}],
  ['qzImage', new qzImage('', 0, 0)],
  ['qzPoint', new qzPoint()],
  ['qzRectangle', new qzRectangle()],
];

/**
 * The names are passed explicitly, so they don't depend on what the classes are called at run
 * time. Simple changes share one codec class and differ in the template and the property that
 * holds the changed value.
 */
const codecs: qzObjectCodec[] = [
  ...data.map(([name, template]) => new qzObjectCodec(template, [], [], {}, name)),
  new qzGeometryCodec(),
  new qzCellCodec(),
  new qzModelCodec(),
  new qzStylesheetCodec(),
  new qzRootChangeCodec(),
  new qzChildChangeCodec(),
  new qzChangeCodec('qzTerminalChange', new qzTerminalChange(), 'terminal', ['terminal']),
  new qzChangeCodec('qzValueChange', new qzValueChange(), 'value'),
  new qzChangeCodec('qzStyleChange', new qzStyleChange(), 'style'),
  new qzChangeCodec('qzGeometryChange', new qzGeometryChange(), 'geometry'),
  new qzChangeCodec('qzCollapseChange', new qzCollapseChange(), 'collapsed'),
  new qzChangeCodec('qzVisibleChange', new qzVisibleChange(), 'visible'),
  new qzChangeCodec('qzCellAttributeChange', new qzCellAttributeChange(), 'value'),
];

for (const codec of codecs) qzCodecRegistry.register(codec);
