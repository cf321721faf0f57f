import type { Graph } from '../graph';

/** Handles and other marks make way while cells are shown in other places than theirs. */
export function showHandles({ view }: Graph, visible: boolean): void {
  for (const pane of [view.getDecoratorPane(), view.getOverlayPane()]) pane.style.opacity = visible ? '' : '0';
}
