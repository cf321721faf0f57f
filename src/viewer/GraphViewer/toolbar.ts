import { extend, feature } from '../../core/compose';
import { placeInWindow } from '../../core/util/placeInWindow';
import { GraphViewer } from './GraphViewer';

/** How far a finger may move and still tap. */
const tapTolerance = 8;

const toolbar = feature<GraphViewer>()({
  addToolbar(): void {
    const { element } = this;
    if (!element) return;
    const bar = document.createElement('div');
    bar.className = 'qzViewerToolbar';
    bar.style.height = `${this.toolbarHeight}px`;
    bar.style.zIndex = String(this.toolbarZIndex);
    bar.classList.toggle('geDarkMode', this.darkMode);
    const title = document.createElement('div');
    title.className = 'qzViewerText qzViewerTitle';
    this.filename = title;
    this.toolbar = bar;
    const fill = (): void =>
      bar.replaceChildren(...this.toolbarItems.flatMap(item => this.createToolbarItem(item)), title);
    fill();
    this.addListener('xmlNodeChanged', fill);
    this.leaveRoomAbove();

    if (this.graphConfig['toolbar-nohide']) {
      this.showToolbar();
      return;
    }
    const { signal } = this.listening;
    const greet = ({ pointerType }: PointerEvent): void => {
      if (pointerType === 'mouse') this.showToolbar();
    };
    // The pointer may be there already when a diagram takes the place of another one
    element.addEventListener('pointerover', greet, { signal });
    this.addTouchToggle();
    this.addKeyboard(element, bar);
  },

  /**
   * Nobody could reach the toolbar above a diagram at the very top of its page, and one that is always there would lie on
   * what stands above.
   */
  leaveRoomAbove(): void {
    const { element, graphConfig, toolbarHeight } = this;
    if (!element || this.lightbox) return;
    if (!graphConfig['toolbar-nohide']) {
      const isAbove = !['inline', 'bottom'].includes(graphConfig['toolbar-position'] ?? '');
      const top = element.getBoundingClientRect().top + window.scrollY;
      if (!isAbove || top >= toolbarHeight) return;
    }
    const margin = Number.parseFloat(getComputedStyle(element).marginTop) || 0;
    element.style.marginTop = `${Math.max(margin, toolbarHeight)}px`;
  },

  /** A tap shows the toolbar or hides it. */
  addTouchToggle(): void {
    const container = this.graph!.container!;
    let start: number[] | null = null;
    const measure = (event: PointerEvent): number[] => [
      event.clientX,
      event.clientY,
      container.scrollLeft,
      container.scrollTop,
    ];
    container.addEventListener('pointerdown', event => {
      start = event.pointerType === 'mouse' ? null : measure(event);
    });
    container.addEventListener('pointerup', event => {
      const end = measure(event);
      if (!start?.every((value, index) => Math.abs(value - end[index]) < tapTolerance)) return;
      if (this.toolbar!.isConnected) this.hideToolbar();
      else this.showToolbar();
    });
  },

  /** Puts the toolbar onto an edge of the element. */
  placeToolbar(): void {
    const { element, graphConfig, toolbar: bar } = this;
    if (!element || !bar) return;
    const position = graphConfig['toolbar-position'];
    const { style } = bar;
    const { width } = style;
    style.width = position === 'inline' ? 'auto' : `${Math.max(this.minToolbarWidth, element.offsetWidth)}px`;
    if (graphConfig['toolbar-nohide']) {
      style.top = `-${this.toolbarHeight}px`;
      return;
    }
    const pressed = bar.matches(':hover') ? { place: bar.getBoundingClientRect(), width } : null;
    const { left, top, bottom } = element.getBoundingClientRect();
    style.marginTop = '';
    if (position === 'bottom') placeInWindow(bar, left, bottom - 1);
    else if (position === 'inline') placeInWindow(bar, left, top);
    else {
      placeInWindow(bar, left, top + 1);
      style.marginTop = `-${this.toolbarHeight}px`;
    }
    if (pressed) this.keepUnderPointer(pressed.place, pressed.width);
  },

  /**
   * Another page or scale may move the edges of a diagram, such as one in the middle of the page. The next click belongs
   * to the same button even so.
   */
  keepUnderPointer({ left, top }: DOMRect, width: string): void {
    const bar = this.toolbar!;
    const place = bar.getBoundingClientRect();
    if (Math.abs(place.left - left) < 1 && Math.abs(place.top - top) < 1) return;
    Object.assign(bar.style, { marginTop: '', width });
    placeInWindow(bar, left, top);
    bar.addEventListener('pointerleave', () => this.placeToolbar(), { once: true });
  },

  showToolbar(): void {
    const { element, toolbar: bar } = this;
    if (!element || !bar || bar.isConnected) return;
    bar.style.border = '1px solid #d0d0d0';
    if (this.graphConfig['toolbar-nohide']) {
      // Inside of the element, which is dark already.
      bar.classList.remove('geDarkMode');
      element.append(bar);
      this.placeToolbar();
      return;
    }
    const { border } = element.style;
    if (border === '1px solid transparent') element.style.border = '1px solid #d0d0d0';
    document.body.append(bar);
    this.placeToolbar();
    bar.animate({ opacity: [0, 1] }, 150);

    // For the document, all in the shadow of an element is that element
    const isInside = (event: Event): boolean =>
      [element, bar, this.layersMenu, this.tagsMenu?.div].some(part => part && event.composedPath().includes(part));
    const leave = (event: Event): void => {
      if (event.type !== 'mouseleave' && isInside(event)) return;
      // Somebody is there with the keyboard.
      if (bar.matches(':has(:focus-visible)') || this.getOpenMenu()?.matches(':has(:focus-visible)')) return;
      this.hideToolbar();
    };
    // The body, which the toolbar is in, stays where it is when a part of the page scrolls
    const follow = ({ target }: Event): void => {
      if (target === document || !(target as Node).contains(element)) return;
      this.closeMenus();
      this.placeToolbar();
    };
    this.hideToolbar = () => {
      document.removeEventListener('scroll', follow, true);
      document.removeEventListener('mousemove', leave);
      document.body.removeEventListener('mouseleave', leave);
      this.closeMenus();
      bar.remove();
      element.style.border = border;
    };
    document.addEventListener('scroll', follow, true);
    document.addEventListener('mousemove', leave);
    document.body.addEventListener('mouseleave', leave);
    window.addEventListener('beforeprint', () => this.hideToolbar(), { once: true });
  },
});

type Toolbar = typeof toolbar;
declare module './GraphViewer' {
  interface GraphViewer extends Toolbar {
    /** Takes the toolbar away; only while it shows. */
    hideToolbar: () => void;
  }
}
extend(GraphViewer, toolbar);
GraphViewer.prototype.hideToolbar = () => {};
