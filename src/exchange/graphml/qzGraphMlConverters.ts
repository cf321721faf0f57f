/**
 * Prepares values from a node's data for display in a template: splits long lines, shortens names,
 * picks border colours and adds a hash. Values arrive with unknown types, so each converter tests
 * the type itself and returns a fallback or the unchanged value if it does not fit.
 */
type Converter = (value: unknown, parameter?: string) => unknown;

const LINE_LENGTH = 20;
const NAME_LENGTH = 17;

/** "Ada Lovelace" gives "A. Lovelace". */
const abbreviate = (name: string): string => `${name.charAt(0)}.${name.replace(/^\s*\S+/, '')}`;

/** What templates of organization charts apply to the values that they show. */
export const qzGraphMlConverters: Readonly<Record<string, Converter>> = {
  'orgchartconverters.linebreakconverter': (value, parameter) => {
    if (typeof value !== 'string') return '';
    let head = value;
    // Drops whole words until the head fits: "Senior Vice President of Sales" gives "Senior Vice"
    // for `true` and " President of Sales" otherwise. A single long word stays whole.
    while (head.length > LINE_LENGTH && head.includes(' ')) head = head.slice(0, head.lastIndexOf(' '));
    return parameter === 'true' ? head : value.slice(head.length);
  },
  'orgchartconverters.borderconverter': value => {
    if (typeof value !== 'boolean') return '#FFF';
    return value ? '#FFBB33' : 'rgba(0,0,0,0)';
  },
  'orgchartconverters.addhashconverter': (value, parameter) =>
    typeof value === 'string' ? `#${value}${parameter ?? ''}` : value,
  'orgchartconverters.intermediateconverter': value =>
    typeof value === 'string' && value.length > NAME_LENGTH ? abbreviate(value) : value,
  'orgchartconverters.overviewconverter': value => (typeof value === 'string' && value ? abbreviate(value) : ''),
};
