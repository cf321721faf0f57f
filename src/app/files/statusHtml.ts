import { qzUtils } from '../../core/util/qzUtils';

/** The status bar's content as HTML. All values of attributes are escaped texts; those that are missing are left out. */

type Attributes = Record<string, string | null | undefined>;

const writeAttributes = (attributes: Attributes): string =>
  Object.entries(attributes)
    .map(([name, value]) => (value == null ? '' : ` ${name}="${value}"`))
    .join('');

export const writeIcon = (src: string, attributes: Attributes = {}): string =>
  ` <img${writeAttributes({ class: 'geAdaptiveAsset', alt: '', src: qzUtils.htmlEntities(src), ...attributes })}>`;

/** A part of the status bar, which acts on clicks by its attributes. Only alerts have a class. */
export const writeStatus = (text: string, attributes: Attributes, icon = ''): string =>
  `<div${writeAttributes({ title: text, ...attributes })}>${text}${icon}</div>`;

export const shorten = (text: string, length: number): string =>
  text.length > length ? `${text.slice(0, length)}...` : text;
