import { Graph } from '../../graph';

/** Whether a font, or a style sheet with fonts, can be had from an address. */
export function loadsFont(address: string): Promise<boolean> {
  if (!Graph.isCssFontUrl(address)) {
    const font = new FontFace('probe', `url(${JSON.stringify(address)})`);
    return font.load().then(
      () => true,
      () => false,
    );
  }
  const element = Graph.createFontElement('probe', address);
  return new Promise(resolve => {
    const answer = ({ type }: Event): void => {
      element.remove();
      resolve(type === 'load');
    };
    element.addEventListener('load', answer);
    element.addEventListener('error', answer);
    document.head.append(element);
  });
}
