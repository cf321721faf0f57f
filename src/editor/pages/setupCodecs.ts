import type { qzCodec } from '../../core/io/qzCodec';
import { qzCodecRegistry } from '../../core/io/qzCodecRegistry';
import { qzObjectCodec } from '../../core/io/qzObjectCodec';
import { ChangeGridColor } from '../format/ChangeGridColor';
import { ChangePageSetup } from '../ui/ChangePageSetup';
import type { EditorUi } from '../ui/EditorUi';

const getPreviousName = (value: string): string => `previous${value[0].toUpperCase()}${value.slice(1)}`;

/**
 * Executed changes of what lies behind the diagram, read so that executing them applies the same in the reader's
 * window.
 */
class SetupCodec extends qzObjectCodec {
  constructor(
    name: string,
    template: object,
    private readonly values: string[],
    /** The names of the fields that hold the state which the next execution applies. */
    private readonly flags: string[] = [],
  ) {
    super(template, ['ui', 'page', ...values.map(getPreviousName)], [], {}, name);
  }

  override afterDecode(dec: qzCodec, _node: Element, obj: any): any {
    obj.ui = dec.ui;
    for (const value of this.values) obj[getPreviousName(value)] = obj[value];
    for (const flag of this.flags) if (obj[flag] != null) obj[flag] = !obj[flag];
    return obj;
  }
}

const noWindow = undefined as unknown as EditorUi;

qzCodecRegistry.register(
  new SetupCodec(
    'ChangePageSetup',
    new ChangePageSetup(noWindow),
    ['color', 'image', 'format', 'pageScale'],
    ['foldingEnabled', 'mathEnabled', 'shadowVisible'],
  ),
);
qzCodecRegistry.register(new SetupCodec('ChangeGridColor', new ChangeGridColor(noWindow), ['color']));
