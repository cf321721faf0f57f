import { extend, feature } from '../../core/compose';
import { GraphViewer } from './GraphViewer';

/** An event, since codes for other pages bring this script along: another copy of it may have made the viewer. */
const REPLACED = 'qzViewerReplaced';

/** Another diagram comes into an element that has been emptied for it: the viewer that was there leaves. */
export const replaceViewer = (element: HTMLElement): unknown => element.dispatchEvent(new Event(REPLACED));

type Side = 'width' | 'height';

/** Stands beside the length in the style, and so comes along when the page copies the element. */
const getMark = (side: Side): string => `--qz-viewer-${side}`;

export function chooseLength({ style }: HTMLElement, side: Side, length: number): void {
  style[side] = `${length}px`;
  style.setProperty(getMark(side), style[side]);
}

/** Leaves only the lengths that the page wants. */
export function forgetChosenLengths({ style }: HTMLElement): void {
  for (const side of ['width', 'height'] as const) {
    if (style[side] && style[side] === style.getPropertyValue(getMark(side))) style[side] = '';
  }
}

const replacing = feature<GraphViewer>()({
  /** From then on, the element and its toolbar belong to the next viewer. */
  leaveWhenReplaced(): void {
    const { element, listening } = this;
    const leave = (): void => {
      if (element!.contains(this.graph!.container)) return;
      this.hideToolbar();
      listening.abort();
    };
    element!.addEventListener(REPLACED, leave, { signal: listening.signal });
  },
});

type Replacing = typeof replacing;
declare module './GraphViewer' {
  interface GraphViewer extends Replacing {}
}
extend(GraphViewer, replacing);
