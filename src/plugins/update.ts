/*
 * Polls a server and applies its answers to the open diagram. Loading a file or selecting a page
 * starts a chain: a request is sent at once, its answer is applied, and only then is the next one
 * scheduled. The address and the interval are shared by all steps, so the page address, the
 * diagram's root and each answer can set them for the requests that follow. With the address
 * "demo" the answers are made locally and take the same path.
 */
import type { qzCell } from '../core/model/qzCell';
import { qzEvent } from '../core/util/qzEvent';
import type { qzImage } from '../core/util/qzImage';
import { qzPoint } from '../core/util/qzPoint';
import { qzResources } from '../core/util/qzResources';
import { qzUtils } from '../core/util/qzUtils';
import { qzCellOverlay } from '../core/view/qzCellOverlay';

interface Overlay {
  image?: qzImage;
  tooltip: string | null;
  align: string | null;
  valign: string | null;
  offset: qzPoint | null;
}

/** What can be tried without a server: shapes with these ids change their labels. */
const createDemoResponse = (): string => {
  const updates = [2, 3, 4].map(id => `<update id="${id}" value="${Math.round(Math.random() * 100)} %"/>`);
  return `<updates>${updates.join('')}</updates>`;
};

/** The diagram follows a server, which is asked again and again what has changed. */
Kestle.loadPlugin(ui => {
  const { editor } = ui;
  const { graph } = editor;
  let updateUrl = urlParams['update-url'] ? decodeURIComponent(urlParams['update-url']) : null;
  let updateInterval = 60_000;
  let currentThread = 0;

  const createOverlay = ({ image, tooltip, align, valign, offset }: Overlay): qzCellOverlay => {
    const overlay = new qzCellOverlay(image ?? graph.warningImage, tooltip, align, valign, offset);
    overlay.addListener(qzEvent.CLICK, () => {
      if (tooltip) ui.alert(tooltip);
    });
    return overlay;
  };

  const overlays: [qzCell, qzCellOverlay][] = [];
  /** Signs on shapes, which are no part of the diagram: `<overlay id="2" tooltip="…" align="left" valign="top"/>`. */
  const showOverlays = (updates: Element): void => {
    // splice(0) empties the shared list and yields its former entries, so only the signs of the
    // latest answer remain.
    for (const [cell, overlay] of overlays.splice(0)) graph.removeCellOverlay(cell, overlay);
    for (const element of updates.querySelectorAll('overlay')) {
      const cell = graph.model.getCell(element.getAttribute('id') ?? '');
      const [tooltip, align, valign] = ['tooltip', 'align', 'valign'].map(name => element.getAttribute(name));
      // A missing or unreadable offset counts as 0.
      const [x, y] = ['dx', 'dy'].map(name => Number(element.getAttribute(name)) || 0);
      if (!cell) continue;
      const overlay = createOverlay({ tooltip, align, valign, offset: new qzPoint(x, y) });
      overlays.push([cell, graph.addCellOverlay(cell, overlay)]);
    }
  };

  const parseResponse = (xml: string): void => {
    const root = ui.updateDiagram(xml)?.documentElement;
    // Other documents still go through updateDiagram, but they change neither the signs nor the
    // polling.
    if (root?.nodeName !== 'updates') return;
    showOverlays(root);
    updateUrl = root.getAttribute('url') ?? updateUrl;
    // An interval that is missing, unreadable or 0 keeps the former one, so the polling cannot
    // turn into a loop without pause.
    updateInterval = Number.parseInt(root.getAttribute('interval') ?? '', 10) || updateInterval;
  };

  const scheduleUpdates = (): boolean => {
    // Cancels the round that is still waiting, so that the page shown before is not polled any
    // longer.
    window.clearTimeout(currentThread);
    const page = ui.currentPage;
    const root = graph.model.getRoot();
    // Only a root whose value is an XML node has attributes to read; where they are present, they
    // take precedence over the values known so far.
    if (qzUtils.isNode(root.value)) {
      updateInterval = Number.parseInt(root.getAttribute('updateInterval') ?? '', 10) || updateInterval;
      updateUrl = root.getAttribute('updateUrl') ?? updateUrl;
    }
    if (!updateUrl) return false;

    // Built once per chain: each of its requests posts the diagram as it was when the chain began.
    const body = `xml=${encodeURIComponent(qzUtils.getXml(editor.getGraphXml()))}`;
    const schedule = (): void => {
      currentThread = window.setTimeout(update, updateInterval);
    };
    const update = (): void => {
      if (updateUrl === 'demo') {
        parseResponse(createDemoResponse());
        schedule();
        return;
      }
      const receive = (request: { getStatus(): number | null; getText(): string }): void => {
        // The answer belongs to another page
        if (page !== ui.currentPage) return;
        const status = request.getStatus() ?? 0;
        if (status < 200 || status > 300) {
          // After an error the polling rests until a file is loaded or a page is selected again.
          ui.handleError({ message: `${qzResources.get('error')} ${status}` });
          return;
        }
        ui.tryAndHandle(() => {
          parseResponse(request.getText());
          // Comes after parsing, so an interval sent with this answer already applies to the next
          // request.
          schedule();
        });
      };
      const reportSilence = (): void => ui.handleError({ message: qzResources.get('noResponse') });
      qzUtils.post(updateUrl!, body, receive, reportSilence);
    };
    update();
    return true;
  };

  for (const name of ['fileLoaded', 'pageSelected']) editor.addListener(name, scheduleUpdates);
});
