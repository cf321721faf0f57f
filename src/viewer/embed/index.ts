import { EmbeddedDiagram } from './EmbeddedDiagram';

export { EmbeddedDiagram, embedSettings } from './EmbeddedDiagram';

/** Draws the diagrams that the page holds, or whose addresses it names in "data-url". */
export function showEmbeddedDiagrams(): void {
  for (const element of document.querySelectorAll<HTMLElement>('div.qzgraph:not([data-qzgraph])')) {
    const text = element.getElementsByTagName('div')[0]?.textContent?.trim();
    const url = element.getAttribute('data-url');
    if (!text && !url) continue;
    element.textContent = '';
    if (getComputedStyle(element).position === 'static') element.style.position = 'relative';
    const diagram = new EmbeddedDiagram(element);
    if (url) diagram.load(url);
    else diagram.showText(text);
  }
}
