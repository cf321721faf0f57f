/*
 * Builds floating windows out of plain elements and keeps their order in one stack for the whole
 * module. The constructor creates the elements and buttons, adds the window to the page and leaves
 * it hidden; `show` puts it on the stack, `hide` and `destroy` take it off. Position and size live
 * in the inline styles of the outer element, from which `updateContentHeight` derives the height
 * of the content. Minimising and maximising save such styles and write them back later. Moving and
 * resizing share `follow`, which turns a press into offsets from where it began.
 */
import { defaults } from '../compose';
import { qzClient } from './qzClient';
import { qzEvent } from './qzEvent';
import { qzEventObject } from './qzEventObject';
import { qzEventSource } from './qzEventSource';
import { qzRectangle } from './qzRectangle';
import { qzResources } from './qzResources';
import { qzUtils } from './qzUtils';

/** The shown windows, from back to front. */
const stack: qzWindow[] = [];
/** Above the page, below menus and tooltips. */
const Z_INDEX = 1000;

/**
 * Inline style strings rather than numbers, so that an empty value, which leaves the size to the
 * content, comes back as it was.
 */
interface Place {
  left: string;
  top: string;
  width: string;
  height: string;
}

/** A window that floats in the page, with a title bar that moves it. */
export class qzWindow extends qzEventSource {
  closeImage!: string;
  minimizeImage!: string;
  normalizeImage!: string;
  maximizeImage!: string;
  resizeImage!: string;
  visible!: boolean;
  minimumSize!: qzRectangle;
  /** Closing removes the window for good instead of hiding it. */
  destroyOnClose!: boolean;
  /** What borders take from the height of the content. */
  contentHeightCorrection!: number;

  /** The outer element, also known as the table. */
  div!: HTMLElement;
  table!: HTMLElement;
  title!: HTMLElement;
  content!: HTMLElement;
  contentWrapper!: HTMLElement;
  buttons!: HTMLElement;
  closeButton!: HTMLImageElement;
  minimizeButton!: HTMLImageElement;
  maximizeButton!: HTMLImageElement;
  resizeGrip: HTMLImageElement | null = null;

  minimized!: boolean;
  /** How the content was shown, and how high the window was, before it was minimised. */
  maxDisplay!: string | null;
  height!: string | null;
  /** Where the window was before it filled the page. */
  private normalPlace: Place | null = null;

  constructor(
    title: string,
    content: HTMLElement | null,
    x: number,
    y: number,
    width?: number | null,
    height?: number | null,
    minimizable?: boolean | null,
    movable = true,
  ) {
    minimizable ??= true;
    super();
    this.createElements(title, content);
    this.installMinimizeHandler();
    this.installMaximizeHandler();
    this.installCloseHandler();
    this.setMinimizable(minimizable);
    if (movable) this.installMoveHandler();
    qzEvent.addGestureListeners(this.div, () => this.activate());
    // The window has to be in the page and displayed while it is measured: otherwise `offsetWidth`
    // and `offsetHeight` are 0 and `updateContentHeight` gives up. Hence it is hidden last.
    document.body.append(this.div);
    this.setLocation(x, y);
    if (width != null || height != null) this.setSize(width ?? this.div.offsetWidth, height ?? this.div.offsetHeight);
    this.div.style.display = 'none';
  }

  private createElements(title: string, content: HTMLElement | null): void {
    const create = (className: string, parent?: HTMLElement): HTMLElement => {
      const element = document.createElement('div');
      element.className = className;
      parent?.append(element);
      return element;
    };
    this.div = this.table = create('qzWindow');
    this.div.style.position = 'absolute';
    this.div.role = 'dialog';
    this.div.ariaLabel = title;
    this.title = create('qzWindowTitle', this.div);
    const text = create('qzWindowTitleText', this.title);
    qzUtils.write(text, title);
    text.title = title;
    this.buttons = create('qzWindowButtons', this.title);
    this.contentWrapper = create('qzWindowPane', this.div);
    this.content = content ?? create('');
    this.contentWrapper.append(this.content);
  }

  /**
   * Buttons start out hidden. `setMinimizable`, `setMaximizable` and `setClosable` show them, and
   * the constructor calls just the first, so the other two wait for the caller.
   */
  private createButton(image: string, key: string, press: (event: any) => void): HTMLImageElement {
    const button = document.createElement('img');
    button.src = image;
    button.title = button.alt = qzResources.get(key);
    button.role = 'button';
    button.tabIndex = 0;
    button.draggable = false;
    button.style.cssText = 'cursor:pointer;margin-left:2px;display:none';
    // An image doesn't react to keys by itself, so Enter and the space bar are made to press it;
    // other keys go on unconsumed.
    button.addEventListener('keydown', event => {
      if (event.key !== 'Enter' && event.key !== ' ') return;
      press(event);
      qzEvent.consume(event);
    });
    qzEvent.addGestureListeners(button, event => {
      press(event);
      qzEvent.consume(event);
    });
    qzEvent.keepTap(button);
    this.buttons.append(button);
    return button;
  }

  setTitle(title: string): void {
    // Relies on the text element being added to the title bar before the buttons.
    this.title.firstElementChild!.textContent = title;
    this.div.ariaLabel = title;
  }

  getElement(): HTMLElement {
    return this.div;
  }

  /** Moves the window inside the visible page. */
  fit(): void {
    qzUtils.fit(this.div);
  }

  /**
   * Reads the inline style and cuts off fractions: "12.5px" gives 12. An empty style would give
   * NaN, but the constructor has set a location.
   */
  getX(): number {
    return Number.parseInt(this.div.style.left, 10);
  }

  getY(): number {
    return Number.parseInt(this.div.style.top, 10);
  }

  setLocation(x: number, y: number): void {
    this.div.style.left = `${x}px`;
    this.div.style.top = `${y}px`;
  }

  /**
   * Neither dimension goes below `minimumSize`: with 50 by 40, a call with 30 and 200 gives 50px
   * and 200px.
   */
  setSize(width: number, height: number): void {
    this.div.style.width = `${Math.max(this.minimumSize.width, width)}px`;
    this.div.style.height = `${Math.max(this.minimumSize.height, height)}px`;
    this.updateContentHeight();
  }

  private updateContentHeight(): void {
    const height = Number.parseFloat(this.div.style.height);
    // There is nothing to compute while the window is minimised, has no height in its style, or is
    // hidden, where the title bar measures 0. `show` calls this again, which makes up for a size
    // set in the meantime.
    if (this.minimized || Number.isNaN(height) || this.title.offsetHeight === 0) return;
    // With a height of 200, a title bar of 26 and a correction of 2, the content gets 172px.
    const rest = height - this.title.offsetHeight - this.contentHeightCorrection;
    this.contentWrapper.style.height = `${Math.max(0, rest)}px`;
  }

  /** The size of a minimised window; a width of 0 stands for the present one. */
  getMinimumSize(): qzRectangle {
    return new qzRectangle(0, 0, 0, this.title.offsetHeight);
  }

  /** Puts the window in front of the others. */
  activate(): void {
    const index = stack.indexOf(this);
    // The check for `index >= 0` matters when the stack is empty: `indexOf` gives -1 and so does
    // `stack.length - 1`, so without it the first window would return here and not be entered.
    if (index >= 0 && index === stack.length - 1) return;
    if (index >= 0) stack.splice(index, 1);
    stack.push(this);
    // Numbers the whole stack anew, so three windows get 1000, 1001 and 1002 however often they
    // change places.
    stack.forEach((other, position) => {
      other.div.style.zIndex = String(Z_INDEX + position);
    });
  }

  isVisible(): boolean {
    return this.visible;
  }

  setVisible(visible: boolean): void {
    if (visible === this.visible) return;
    if (visible) this.show();
    else this.hide();
  }

  show(): void {
    this.visible = true;
    // The element must be displayed before the content height is worked out, since a hidden title
    // bar measures 0.
    this.div.style.display = '';
    this.activate();
    this.updateContentHeight();
    this.fireEvent(new qzEventObject(qzEvent.SHOW));
  }

  hide(): void {
    this.visible = false;
    this.div.style.display = 'none';
    this.leaveStack();
    this.fireEvent(new qzEventObject(qzEvent.HIDE));
  }

  /**
   * Finds nothing the second time, as when `close` runs `hide` and then `destroy`. The others keep
   * their z-index, whose order still holds.
   */
  private leaveStack(): void {
    const index = stack.indexOf(this);
    if (index >= 0) stack.splice(index, 1);
  }

  installCloseHandler(): void {
    this.closeButton = this.createButton(this.closeImage, 'close', () => this.close());
  }

  setClosable(closable: boolean): void {
    this.closeButton.style.display = closable ? '' : 'none';
  }

  close(): void {
    if (!this.destroyOnClose) {
      this.setVisible(false);
      return;
    }
    // `destroy` fires no event, so listeners learn of the closing through HIDE, while the elements
    // are still in the page.
    if (this.visible) this.hide();
    this.destroy();
  }

  installMinimizeHandler(): void {
    this.minimizeButton = this.createButton(this.minimizeImage, 'minimize', event => this.toggleMinimized(event));
    this.minimized = false;
    this.maxDisplay = null;
    this.height = null;
  }

  setMinimizable(minimizable: boolean): void {
    this.minimizeButton.style.display = minimizable ? '' : 'none';
  }

  /** Leaves only the title bar, or brings back the rest. */
  toggleMinimized(_event?: any): void {
    const { div, contentWrapper, minimizeButton } = this;
    this.minimized = !this.minimized;
    minimizeButton.src = this.minimized ? this.normalizeImage : this.minimizeImage;
    minimizeButton.title = minimizeButton.alt = qzResources.get(this.minimized ? 'normalize' : 'minimize');
    if (this.resizeGrip) this.resizeGrip.style.visibility = this.minimized ? 'hidden' : '';
    if (this.minimized) {
      this.maxDisplay = contentWrapper.style.display;
      this.height = div.style.height;
      const size = this.getMinimumSize();
      contentWrapper.style.display = 'none';
      // A title bar without layout measures 0; the height then stays as it is instead of
      // collapsing.
      if (size.height > 0) div.style.height = `${size.height}px`;
      if (size.width > 0) div.style.width = `${size.width}px`;
      this.fireEvent(new qzEventObject(qzEvent.MINIMIZE));
    } else {
      contentWrapper.style.display = this.maxDisplay ?? '';
      div.style.height = this.height ?? '';
      this.updateContentHeight();
      this.fireEvent(new qzEventObject(qzEvent.NORMALIZE));
    }
  }

  /** For whoever asks for what is in the window: it may be closed, or only its title be left. */
  showContent(): void {
    this.setVisible(true);
    if (this.minimized) this.toggleMinimized();
  }

  installMaximizeHandler(): void {
    this.maximizeButton = this.createButton(this.maximizeImage, 'maximize', () => this.toggleMaximized());
    this.title.addEventListener('dblclick', () => {
      // The double click goes by the button: while that is hidden, as it is at first, the window
      // can't be maximised this way.
      if (this.maximizeButton.style.display !== 'none') this.toggleMaximized();
    });
  }

  setMaximizable(maximizable: boolean): void {
    this.maximizeButton.style.display = maximizable ? '' : 'none';
  }

  /** Lets the window fill the page, or puts it back. */
  toggleMaximized(): void {
    // Brings the full height back first; otherwise that of the title bar would be saved as the
    // normal place.
    if (this.minimized) this.toggleMinimized();
    const { style } = this.div;
    // Also serves as the state: it is set while the window is maximised and null otherwise.
    const place = this.normalPlace;
    this.maximizeButton.src = place ? this.maximizeImage : this.normalizeImage;
    this.maximizeButton.title = this.maximizeButton.alt = qzResources.get(place ? 'maximize' : 'normalize');
    if (this.resizeGrip) this.resizeGrip.style.visibility = place ? '' : 'hidden';
    if (place) {
      this.normalPlace = null;
      Object.assign(style, place);
      this.updateContentHeight();
      this.fireEvent(new qzEventObject(qzEvent.NORMALIZE));
      return;
    }
    const { left, top, width, height } = style;
    this.normalPlace = { left, top, width, height };
    const page = qzUtils.getDocumentSize();
    this.setLocation(0, 0);
    this.setSize(page.width, page.height);
  }

  private installMoveHandler(): void {
    this.title.style.cursor = 'move';
    this.follow(this.title, () => {
      if (this.normalPlace) return null;
      const x = this.getX();
      const y = this.getY();
      // The offsets count from the press, not from the last move. From x 30, an offset of -50
      // gives 0, and going back to -20 gives 10. The right and bottom edges set no limit.
      return (dx, dy) => this.setLocation(Math.max(0, x + dx), Math.max(0, y + dy));
    });
  }

  setResizable(resizable: boolean): void {
    if (!this.resizeGrip) {
      const grip = document.createElement('img');
      grip.className = 'qzWindowGrip';
      grip.src = this.resizeImage;
      grip.alt = '';
      grip.draggable = false;
      this.div.append(grip);
      this.resizeGrip = grip;
      this.follow(grip, () => {
        const width = this.div.offsetWidth;
        const height = this.div.offsetHeight;
        return (dx, dy) => this.setSize(width + dx, height + dy);
      });
    }
    // Uses `display`, while minimising and maximising use `visibility`, so neither undoes the
    // other.
    this.resizeGrip.style.display = resizable ? '' : 'none';
  }

  /** Calls what `start` gives with the way of the pointer since its press on the element. */
  private follow(element: HTMLElement, start: () => ((dx: number, dy: number) => void) | null): void {
    qzEvent.addGestureListeners(element, press => {
      const update = qzEvent.isPopupTrigger(press) ? null : start();
      if (!update) return;
      const x = qzEvent.getClientX(press);
      const y = qzEvent.getClientY(press);
      const move = (event: any): void => {
        update(qzEvent.getClientX(event) - x, qzEvent.getClientY(event) - y);
        qzEvent.consume(event);
      };
      // Each press has its own `move` and `end`; removing them takes the same functions that were
      // added.
      const end = (): void => {
        qzEvent.removeGestureListeners(document, null, move, end);
        document.removeEventListener('pointercancel', end);
      };
      qzEvent.addGestureListeners(document, null, move, end);
      // A browser that takes over the gesture, for example to scroll, sends this in place of the
      // release. Without it the window would go on following the pointer.
      document.addEventListener('pointercancel', end);
      this.activate();
      qzEvent.consume(press);
    });
  }

  destroy(): void {
    this.leaveStack();
    qzEvent.release(this.div);
    this.div.remove();
    this.visible = false;
  }
}

/**
 * Reads the base path while the module loads, so a later change of `imageBasePath` doesn't reach
 * these defaults.
 */
const image = (name: string): string => `${qzClient.imageBasePath}/${name}.gif`;

defaults(qzWindow, {
  closeImage: image('close'),
  minimizeImage: image('minimize'),
  normalizeImage: image('normalize'),
  maximizeImage: image('maximize'),
  resizeImage: image('resize'),
  visible: false,
  minimumSize: new qzRectangle(0, 0, 50, 40),
  destroyOnClose: true,
  contentHeightCorrection: 2,
});
