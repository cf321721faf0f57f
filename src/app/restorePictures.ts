import { keepTrying } from '../core/util/keepTrying';

/** Pictures that were tried again, with their addresses. Those that fail once more are broken themselves. */
const tried = new WeakMap<Element, string>();

async function restore(picture: Element): Promise<void> {
  const name = ['src', 'href', 'xlink:href'].find(name => picture.hasAttribute(name));
  const value = name && picture.getAttribute(name);
  if (!value || tried.get(picture) === value || !URL.canParse(value, document.baseURI)) return;
  const address = new URL(value, document.baseURI);
  if (address.origin !== location.origin) return;
  const { ok } = await keepTrying(() => fetch(address, { method: 'HEAD' }));
  if (!ok || picture.getAttribute(name) !== value) return;
  tried.set(picture, value);
  picture.setAttribute(name, value);
}

/** The program's own pictures, such as icons in diagrams, show once the network is back: browsers give them up for good. */
export function restorePictures(): void {
  const check = ({ target }: Event): void => {
    if (target instanceof HTMLImageElement || target instanceof SVGImageElement) void restore(target);
  };
  document.addEventListener('error', check, true);
}
