import chevronRight from '@tabler/icons/outline/chevron-right.svg?raw';
import { defaults, extend, feature } from '../../core/compose';
import { qzStencilRegistry } from '../../core/shape/qzStencilRegistry';
import { qzClient } from '../../core/util/qzClient';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { makeTabStop } from '../../core/util/tabStop';
import { whenIdle } from '../../core/util/whenIdle';
import { dropDownImage, iconUri } from '../pictures';
import { Editor } from '../ui/Editor';
import { type EntryFunction, Sidebar } from './Sidebar';

type Fill = (content: HTMLElement, title?: HTMLElement) => void;

/** Milliseconds that opening and closing take. */
const TRANSITION = 200;
/** Items that are made before the window gets a chance to answer, and milliseconds for more of them. */
const FIRST_ITEMS = 6;
const FIRST_SLICE = 12;
/** Milliseconds after which the others no longer wait for the stencils of the first item. */
const PATIENCE = 100;

/** What contents that are opening or closing will be, and the timer that ends it. */
const transitions = new WeakMap<HTMLElement, { visible: boolean; timer: number }>();

const isContentVisible = (content: HTMLElement): boolean =>
  transitions.get(content)?.visible ?? content.style.display !== 'none';

/** Scrolls as many items into sight as fit below their title: palettes at the lower edge open out of sight. */
function revealItems(content: HTMLElement): void {
  // Unlike the items, what is around them doesn't unfold slowly
  content.parentElement?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
}

const palettes = feature<Sidebar>()({
  getEntryContainer(): HTMLElement {
    return this.wrapper;
  },

  appendChild(elt: HTMLElement): void {
    this.getEntryContainer().append(elt);
  },

  /** Adds a titled group of items, which are made when it opens first. Returns the element for the items. */
  addPalette(id: string | null, title: string, expanded: boolean, onInit?: Fill | null): HTMLElement {
    const titleElement = this.createTitle(title);
    this.appendChild(titleElement);
    const content = document.createElement('div');
    content.className = 'geSidebar';
    makeTabStop(content, '.geItem');
    const outer = document.createElement('div');
    outer.append(content);
    this.appendChild(outer);
    // In its place, the content can keep the room for items that follow later
    const isFilled = expanded && this.expandLibraries;
    if (isFilled) onInit?.(content);
    else content.style.display = 'none';
    this.addFoldingHandler(titleElement, content, isFilled ? null : onInit);
    if (id != null) this.palettes[id] = [titleElement, outer];
    return content;
  },

  addPaletteFunctions(id: string | null, title: string, expanded: boolean, fns: EntryFunction[]): void {
    this.addPalette(id, title, expanded, content => this.fillPalette(content, fns));
  },

  /**
   * Makes the first items at once and the others while the window is idle. Those whose stencils still have to load come
   * as soon as these are there; all of them keep their order.
   */
  fillPalette(content: HTMLElement, fns: EntryFunction[]): void {
    const toMake = [...fns.keys()];
    const items: HTMLElement[] = [];
    let shown = 0;
    let isWaiting = false;
    let isFirstMissing = false;
    const fill = (hasTime: () => boolean): void => {
      while (toMake.length > 0) {
        const index = toMake.shift()!;
        const retry = (): void => {
          toMake.push(index);
          toMake.sort((a, b) => a - b);
          // Further stencils that arrive may keep the window busy for long
          if (index === shown) fillFor(FIRST_SLICE);
          else fillLater();
        };
        const item = qzStencilRegistry.drawOrWait(() => fns[index](content), retry);
        if (item) items[index] = item;
        while (items[shown]) content.append(items[shown++]);
        // Until the stencils of the first item are there, making others would only delay it
        isFirstMissing = !item && index === 0;
        if (isFirstMissing || !hasTime()) break;
      }
      if (shown === fns.length) content.style.minHeight = '';
      else if (!content.style.minHeight) this.reserveRoom(content, fns.length);
      if (toMake.length === 0) return;
      if (isFirstMissing) window.setTimeout(fillLater, PATIENCE);
      else fillLater();
    };
    const fillLater = (): void => {
      if (isWaiting) return;
      isWaiting = true;
      whenIdle(freeTime => {
        isWaiting = false;
        fillFor(freeTime);
      }, 100);
    };
    const fillFor = (time: number): void => {
      const end = performance.now() + time;
      if (this.graph && this.container.contains(content)) fill(() => end - performance.now() > 2);
    };
    if (this.isOpening) {
      // The window is painted first
      fillLater();
      return;
    }
    const start = performance.now();
    fill(() => fns.length - toMake.length < FIRST_ITEMS || performance.now() - start < FIRST_SLICE);
  },

  /** Gives items that follow later their room, so that the palettes below don't move again and again. */
  reserveRoom(content: HTMLElement, count: number): void {
    const sample = content.firstElementChild ? null : content.appendChild(this.createItem(null));
    const items = Array.from(content.children) as HTMLElement[];
    const [first] = items;
    if (first.offsetHeight) {
      const columns = sample
        ? Math.max(1, Math.floor(content.clientWidth / first.offsetWidth))
        : items.filter(item => item.offsetTop === first.offsetTop).length;
      content.style.minHeight = `${Math.ceil(count / columns) * first.offsetHeight}px`;
    }
    sample?.remove();
  },

  createTitle(label: string): HTMLElement {
    const title = document.createElement('a');
    title.className = 'geTitle';
    title.title = label;
    title.tabIndex = 0;
    title.setAttribute('role', 'button');
    const text = document.createElement('span');
    text.textContent = label;
    title.append(text);
    return title;
  },

  /** Lets the title open and close the content, which is filled first when it isn't yet. */
  addFoldingHandler(title: HTMLElement, content: HTMLElement, funct?: Fill | null): void {
    let fill = funct;
    const showState = (visible: boolean): void => {
      const icon = visible ? this.expandedImage : this.collapsedImage;
      title.style.setProperty('--icon', `url("${icon}")`);
      title.setAttribute('aria-expanded', String(visible));
    };
    const toggle = (): void => {
      const visible = !isContentVisible(content);
      showState(visible);
      if (visible && fill) {
        const run = fill;
        fill = null;
        this.fillOnOpening(title, content, run);
      } else {
        this.setContentVisible(content, visible);
        if (visible) revealItems(content);
      }
    };
    showState(isContentVisible(content));
    title.addEventListener('click', event => {
      toggle();
      qzEvent.consume(event);
    });
    title.addEventListener('keydown', event => {
      if (event.target !== title || (event.key !== 'Enter' && event.key !== ' ')) return;
      toggle();
      qzEvent.consume(event);
    });
    // The focus stays in the diagram
    title.addEventListener(qzClient.IS_POINTER ? 'pointerdown' : 'mousedown', event => event.preventDefault());
    title.addEventListener('mousedown', event => event.preventDefault());
  },

  fillOnOpening(title: HTMLElement, content: HTMLElement, fill: Fill): void {
    const children = [...title.childNodes];
    title.style.cursor = 'wait';
    title.textContent = `${qzResources.get('loading')}...`;
    window.setTimeout(
      () => {
        // The window may be closed by now
        if (!this.graph) return;
        this.setContentVisible(content, true);
        title.style.cursor = '';
        title.replaceChildren(...children);
        const withoutForeignObjects = qzClient.NO_FO;
        qzClient.NO_FO = Editor.originalNoForeignObject;
        try {
          fill(content, title);
        } finally {
          qzClient.NO_FO = withoutForeignObjects;
        }
        revealItems(content);
      },
      qzClient.IS_FF ? 20 : 0,
    );
  },

  setContentVisible(content: HTMLElement, visible: boolean): void {
    const { style } = content;
    window.clearTimeout(transitions.get(content)?.timer);
    style.transition = `all ${TRANSITION / 1000}s linear`;
    style.transformOrigin = 'top left';
    style.transform = 'scaleY(0)';
    if (visible) {
      style.display = 'block';
      window.setTimeout(() => {
        if (isContentVisible(content)) style.transform = 'scaleY(1)';
      }, 0);
    }
    const timer = window.setTimeout(() => {
      transitions.delete(content);
      style.transform = style.transition = style.transformOrigin = '';
      if (!visible) style.display = 'none';
    }, TRANSITION);
    transitions.set(content, { visible, timer });
  },

  /** Makes a heading between the items, in lists of functions that make items. */
  createSection(title: string): EntryFunction {
    return () => {
      const section = document.createElement('div');
      section.className = 'geSidebarSection';
      section.title = title;
      section.textContent = title;
      return section;
    };
  },
});

type Palettes = typeof palettes;
declare module './Sidebar' {
  interface Sidebar extends Palettes {}
}
extend(Sidebar, palettes);
defaults(Sidebar, { collapsedImage: iconUri(chevronRight, 16), expandedImage: dropDownImage });
