/*
 * Lets the user lay a frame over a picture and turns it into a CSS inset clip path in percent of
 * the picture. The work starts when the picture has loaded: init scales it to fit the square,
 * creates a graph with the frame as its one cell, and reads back an earlier clip path. After that,
 * changes by pointer, key or kind lead to showFrame, which has calcClipPath keep the frame inside
 * the picture and puts the result into the frame's style. Applying hands the path and the frame's
 * size to the callback; nothing else leaves the dialog.
 */
import circle from '@tabler/icons/outline/circle.svg?raw';
import square from '@tabler/icons/outline/square.svg?raw';
import roundedSquare from '@tabler/icons/outline/square-rounded.svg?raw';
import { wrap } from '../../core/compose';
import { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzEvent } from '../../core/util/qzEvent';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../graph';
import { createDialogButton, createDialogTitle, placeCancel } from '../ui/dialogParts';
import type { EditorUi } from '../ui/EditorUi';
import { toStyleAddress } from '../ui/toStyleAddress';
import { createDialogGraph } from './createDialogGraph';

/** The side of the square in which the picture is shown. */
const IMAGE_SIZE = 250;
/**
 * In percent, as it goes into the clip path.
 */
const DEFAULT_ARC = 5;

/** The forms that a picture can be cut to, with their icons. */
const kinds = { rectangle: square, rounded: roundedSquare, ellipse: circle };
type Kind = keyof typeof kinds;

/** Gets the CSS clip path, or null for the whole picture, and a size in the proportions of what is left. */
type ApplyCrop = (clipPath: string | null, width: number, height: number) => void;

/** Cuts a picture to a rectangle or an ellipse. The picture itself stays whole, so that this can be changed again. */
export class CropImageDialog {
  readonly container = document.createElement('div');
  private readonly picture = document.createElement('img');
  private readonly area = document.createElement('div');
  private readonly arcInput = document.createElement('input');
  private readonly arcField = document.createElement('label');
  private readonly radios = new Map<Kind, HTMLInputElement>();
  /** There once the picture is loaded. */
  private graph: Graph | null = null;
  /**
   * The cell whose geometry is the cut, in the pixels of the area. It is created in init.
   */
  private frame!: qzCell;
  /**
   * Where the frame started, after an earlier clip path was read; choosing another kind goes back
   * to it.
   */
  private initialGeometry!: qzGeometry;
  /** Where the picture is in the area. */
  private shown!: qzRectangle;
  private arcSize = DEFAULT_ARC;

  constructor(
    private readonly editorUi: EditorUi,
    private readonly image: string,
    private readonly clipPath: string | null,
    private readonly fn: ApplyCrop,
  ) {
    this.container.className = 'geCropImageDialog';
    const square = document.createElement('div');
    square.className = 'geCropArea';
    square.style.width = square.style.height = `${IMAGE_SIZE}px`;
    this.picture.alt = '';
    // Both listeners are added before the address is set, so that neither event can be missed.
    this.picture.addEventListener('load', () => this.init());
    this.picture.addEventListener('error', () => {
      editorUi.hideDialog(true, false, this.container);
      editorUi.showError(qzResources.get('error'), qzResources.get('fileNotFound'), qzResources.get('ok'));
    });
    this.picture.src = image;
    this.area.tabIndex = 0;
    this.area.role = 'application';
    this.area.ariaLabel = qzResources.get('crop');
    square.append(this.picture, this.area);
    this.container.append(createDialogTitle(qzResources.get('crop')), square, this.createKinds(), this.createButtons());
  }

  private createKinds(): HTMLElement {
    const row = document.createElement('fieldset');
    row.className = 'geCropKinds';
    for (const [kind, icon] of Object.entries(kinds) as [Kind, string][]) {
      const label = document.createElement('label');
      label.className = 'geIconButton';
      label.title = qzResources.get(`cropKind_${kind}`);
      label.innerHTML = icon;
      const radio = document.createElement('input');
      radio.type = 'radio';
      radio.name = 'cropKind';
      radio.ariaLabel = label.title;
      // One radio is checked from the start, and they share a name, so the getter for the kind
      // finds exactly one.
      radio.checked = kind === 'rectangle';
      radio.addEventListener('change', () => this.typeChanged());
      this.radios.set(kind, radio);
      // Has to follow the setting of innerHTML, which would remove it again.
      label.prepend(radio);
      row.append(label);
    }
    const { arcInput, arcField } = this;
    Object.assign(arcInput, { type: 'number', min: '0', max: '50', step: '1', value: String(DEFAULT_ARC) });
    arcInput.addEventListener('change', () => {
      const value = Number.parseInt(arcInput.value, 10);
      // Kept from 0 to 50: 80 becomes 50, and a text that is no number gives the default. The
      // field then shows what was taken.
      this.arcSize = Math.min(50, Math.max(0, Number.isNaN(value) ? DEFAULT_ARC : value));
      arcInput.value = String(this.arcSize);
      // The frame stays where the user has put it, since just its corners change.
      this.typeChanged(true);
    });
    arcField.className = 'geNumberField';
    arcField.hidden = true;
    arcField.append(qzResources.get('arcSize'), arcInput, '%');
    row.append(arcField);
    return row;
  }

  private createButtons(): HTMLElement {
    // Closes this dialog before the callback runs, so that the callback may open another one.
    const finish = (clipPath: string | null, width: number, height: number): void => {
      this.editorUi.hideDialog();
      this.fn(clipPath, width, height);
    };
    const apply = createDialogButton(qzResources.get('apply'), () => {
      // Until the picture has loaded there is no frame, and the button does nothing.
      if (!this.graph) return;
      // Comes before the size is read, because it may first push the frame back into the picture.
      const clipPath = this.calcClipPath();
      const { width, height } = this.frame.geometry!;
      finish(clipPath, width, height);
    });
    apply.classList.add('gePrimaryBtn');
    const reset = createDialogButton(qzResources.get('reset'), () => {
      // Null with the size of the whole picture as shown takes the cut away.
      if (this.graph) finish(null, this.shown.width, this.shown.height);
    });
    const cancel = createDialogButton(qzResources.get('cancel'), () => this.editorUi.hideDialog(true));
    const row = document.createElement('div');
    row.className = 'geDialogButtons';
    row.append(reset, ...placeCancel(cancel, apply));
    return row;
  }

  private get kind(): Kind {
    return [...this.radios].find(([, radio]) => radio.checked)![0];
  }

  /** Lays the frame over the picture, whose size is known now. */
  private init(): void {
    // A second load event must not create a second graph.
    if (this.graph) return;
    const { naturalWidth, naturalHeight } = this.picture;
    // Some vector pictures have no size of their own.
    const [naturalW, naturalH] = naturalWidth && naturalHeight ? [naturalWidth, naturalHeight] : [1, 1];
    // The longer side fills the square: 1000 by 500 gets a scale of 0.25 and is shown as 250 by
    // 125, starting at (0, 62.5). Small pictures are enlarged in the same way.
    const scale = IMAGE_SIZE / Math.max(naturalW, naturalH);
    const [width, height] = [naturalW * scale, naturalH * scale];
    this.shown = new qzRectangle((IMAGE_SIZE - width) / 2, (IMAGE_SIZE - height) / 2, width, height);
    Object.assign(this.picture.style, { width: `${width}px`, height: `${height}px` });

    const graph = createDialogGraph(this.editorUi, this.area);
    this.graph = graph;
    // There is nothing to select but the frame, so dragging beside it should not draw a selection
    // box.
    graph.getRubberband().setEnabled(false);
    // Here for moving and below for resizing, the live preview is off. The clip path is worked out
    // when the frame has its new place, and until then it would not fit.
    graph.graphHandler.maxLivePreview = 0;
    wrap(
      graph,
      'createVertexHandler',
      previous => state => Object.assign(previous.call(graph, state), { livePreview: false }),
    );
    graph.dblClick = () => {};

    this.frame = new qzCell('', new qzGeometry(this.shown.x, this.shown.y, width, height), '');
    this.frame.vertex = true;
    // Needs the frame and the place of the picture, and may replace the frame's geometry, so the
    // copy to go back to is taken afterwards.
    this.readClipPath();
    this.initialGeometry = this.frame.geometry!.clone();
    this.frame.setStyle(this.getCropCellStyle(this.clipPath));
    graph.addCell(this.frame);
    graph.setSelectionCell(this.frame);

    for (const name of [qzEvent.CELLS_MOVED, qzEvent.CELLS_RESIZED]) graph.addListener(name, () => this.showFrame());
    graph.getSelectionModel().addListener(qzEvent.CHANGE, () => {
      // A click beside the frame would take its handles away. Selecting it again raises this event
      // once more, but then the test fails and it ends.
      if (!graph.isCellSelected(this.frame)) graph.setSelectionCell(this.frame);
    });
    // The whole picture can be seen while the frame is being moved.
    const dim = (isDimmed: boolean) => () => this.area.classList.toggle('geDimmed', isDimmed);
    graph.addMouseListener({ mouseDown: dim(false), mouseMove: () => {}, mouseUp: dim(true) });
    dim(true)();
    this.area.addEventListener('keydown', event => this.onKeyDown(event));
    this.showFrame();
  }

  /** Sets the frame and its kind from the clip path; one of another form than ours counts as none. */
  private readClipPath(): void {
    const text = /^inset\(([^)]*)\)/.exec(this.clipPath ?? '')?.[1].trim();
    if (!text) return;
    // "10% 20% 30% 5% round 5%" becomes six parts: the insets from the top, right, bottom and
    // left, the word "round" and the arc.
    const parts = text.split(/[\s,]+/);
    const [top, right, bottom, left] = parts.slice(0, 4).map(Number.parseFloat);
    // Shorter forms with fewer than four insets are valid CSS, but leave the frame on the whole
    // picture here.
    if (![top, right, bottom, left].every(Number.isFinite)) return;
    const { x, y, width, height } = this.shown;
    // With those insets and a picture of 250 by 125 at (0, 62.5), the frame is at (12.5, 75) with
    // a size of 187.5 by 75.
    this.frame.geometry = new qzGeometry(
      x + (left / 100) * width,
      y + (top / 100) * height,
      ((100 - right - left) / 100) * width,
      ((100 - bottom - top) / 100) * height,
    );
    const arc = Number.parseInt(parts[5], 10);
    const isRounded = parts[4] === 'round' && !Number.isNaN(arc);
    // A radius of exactly 50% stands for the ellipse, as calcClipPath writes it.
    const kind = parts[5] === '50%' && isRounded ? 'ellipse' : isRounded ? 'rounded' : 'rectangle';
    this.radios.get(kind)!.checked = true;
    if (kind === 'rounded') {
      this.arcSize = arc;
      this.arcInput.value = String(arc);
    }
  }

  /** The frame shows its part of the picture, which is dimmed everywhere else, in the form that it is cut to. */
  private getCropCellStyle(clipPath: string | null): string {
    const clip = clipPath ? `clipPath=${clipPath};` : '';
    return `shape=image;imageAspect=0;rotatable=0;editable=0;connectable=0;image=${toStyleAddress(this.image)};${clip}`;
  }

  /** Shows another kind of frame. It goes back to where it was at first, unless `noGeoReset`. */
  typeChanged(noGeoReset = false): void {
    // A kind that is chosen before the picture has loaded is taken up at the end of init, unless a
    // clip path that was read sets its own.
    if (!this.graph) return;
    if (!noGeoReset) {
      this.graph.model.setGeometry(this.frame, this.initialGeometry.clone());
      this.arcSize = DEFAULT_ARC;
      this.arcInput.value = String(DEFAULT_ARC);
    }
    this.showFrame();
    this.graph.setSelectionCell(this.frame);
  }

  private showFrame(): void {
    // The arc size means something for rounded corners only.
    this.arcField.hidden = this.kind !== 'rounded';
    this.graph!.model.setStyle(this.frame, this.getCropCellStyle(this.calcClipPath()));
  }

  /** The clip path for the frame, which is kept inside of the picture. */
  calcClipPath(): string {
    const { shown } = this;
    const frame = this.frame.geometry!;
    // Cuts a span to the picture but leaves at least 1. Within 0 to 250, a span from -10 to 100
    // becomes [0, 100], and one from 260 to 300 becomes [249, 1].
    const limit = (start: number, end: number, from: number, to: number): [start: number, size: number] => {
      const first = Math.min(Math.max(start, from), to - 1);
      return [first, Math.max(1, Math.min(end, to) - first)];
    };
    const geometry = frame.clone();
    [geometry.x, geometry.width] = limit(frame.x, frame.x + frame.width, shown.x, shown.x + shown.width);
    [geometry.y, geometry.height] = limit(frame.y, frame.y + frame.height, shown.y, shown.y + shown.height);
    // The frame itself is corrected too, so that what is seen and the size handed over agree with
    // the path.
    if (!geometry.equals(frame)) this.graph!.model.setGeometry(this.frame, geometry);

    const left = ((geometry.x - shown.x) / shown.width) * 100;
    // Measured from the far side: in a picture 250 wide, a frame at 25 with a width of 200 gives
    // 10 on the left and 100 - 90 = 10 on the right.
    const right = 100 - ((geometry.x + geometry.width - shown.x) / shown.width) * 100;
    const top = ((geometry.y - shown.y) / shown.height) * 100;
    const bottom = 100 - ((geometry.y + geometry.height - shown.y) / shown.height) * 100;
    // In the order of CSS, which readClipPath relies on. Math.abs removes the minus sign that
    // rounding can leave on a zero.
    const insets = [top, right, bottom, left].map(value => `${Math.abs(qzUtils.format(value))}%`).join(' ');
    // An inset with round corners keeps to the sides of the picture when the shape changes its proportions.
    const corners = { rectangle: '', rounded: ` round ${this.arcSize}%`, ellipse: ' round 50%' };
    return `inset(${insets}${corners[this.kind]})`;
  }

  /** Arrow keys move the frame; with Shift, they move its right and its lower side. */
  private onKeyDown(event: KeyboardEvent): void {
    const directions: Record<string, [number, number]> = {
      ArrowLeft: [-1, 0],
      ArrowRight: [1, 0],
      ArrowUp: [0, -1],
      ArrowDown: [0, 1],
    };
    const direction = directions[event.key];
    if (!direction) return;
    event.preventDefault();
    const { shown } = this;
    const geometry = this.frame.geometry!.clone();
    const [dx, dy] = direction;
    if (event.shiftKey) {
      // May reach beyond the picture for a moment; showFrame below cuts it to size.
      geometry.width = Math.max(1, geometry.width + dx);
      geometry.height = Math.max(1, geometry.height + dy);
    } else {
      // Stops at the edge with the size unchanged: a frame 100 wide in a picture of 250 gets no
      // further than 150 from its left side. Left to calcClipPath, it would shrink at the edge
      // instead.
      geometry.x = Math.max(shown.x, Math.min(geometry.x + dx, shown.x + shown.width - geometry.width));
      geometry.y = Math.max(shown.y, Math.min(geometry.y + dy, shown.y + shown.height - geometry.height));
    }
    this.graph!.model.setGeometry(this.frame, geometry);
    // Changing the geometry alone would leave the clip path of the old place in the style.
    this.showFrame();
  }
}
