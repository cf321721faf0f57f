/*
 * Builds the strip of page tabs and the controls around it, and keeps its height, scroll position
 * and focus. `updateTabContainer` is the centre: it makes a tab for each page, puts the tabs into
 * a scroller, adds the controls, restores the scroll position and then lets
 * `checkTabScrollerOverflow` decide whether the scroll buttons show. The window holds the shared
 * state. While `pressedTab` is set, that tab and its scroller are used again instead of being
 * replaced.
 */
import arrowLeft from '@tabler/icons/outline/chevron-left.svg?raw';
import arrowRight from '@tabler/icons/outline/chevron-right.svg?raw';
import dots from '@tabler/icons/outline/dots-vertical.svg?raw';
import plus from '@tabler/icons/outline/plus.svg?raw';
import { extend, feature } from '../../core/compose';
import type { MenuFactory } from '../../core/util/qzPopupMenu';
import { qzResources } from '../../core/util/qzResources';
import { iconUri } from '../pictures';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import type { DiagramPage } from './DiagramPage';

/** Room that the control tabs take from the scroller. */
const controlsWidth = 90;

/** Gives an element these children. Those that it has already never leave the page: Firefox forgets what is pressed then. */
function setChildren(element: HTMLElement, children: HTMLElement[]): void {
  // `children` is a live list, so a copy is walked while elements are removed.
  for (const child of [...element.children]) if (!children.includes(child as HTMLElement)) child.remove();
  // After step i the first i + 1 places are right. Turning A, B, C into X, B, Z first removes A
  // and C, then puts X before B, finds B in place and appends Z, so B is never touched.
  for (const [i, child] of children.entries()) {
    const next = element.children[i] ?? null;
    if (next !== child) element.insertBefore(child, next);
  }
}

/** Shows a tab, at best in the middle. `scrollIntoView` would scroll the page around the editor, too. */
function scrollTo(scroller: Element, tab: Element, isCentred: boolean): void {
  const [strip, place] = [scroller, tab].map(element => element.getBoundingClientRect());
  // `before` is negative if the tab starts left of the strip, and `after` is positive if it ends
  // right of it.
  const [before, after] = [place.left - strip.left, place.right - strip.right];
  // For a strip from 0 to 300 and a tab from 400 to 460 the offsets are 400 and 160. Centring
  // scrolls by 280, which puts the tab at 120 to 180. Otherwise 160 is enough to bring its right
  // edge into sight.
  if (isCentred) scroller.scrollLeft += (before + after) / 2;
  else scroller.scrollLeft += Math.min(0, before) || Math.max(0, after);
}

const pageTabs = feature<EditorUi>()({
  /** The strip shows while a document is open, unless the page was started for one page only. */
  updateTabContainerHeight(): void {
    const { tabContainer } = this;
    if (!tabContainer) return;
    const isHidden = !this.fileNode || !this.pages || (this.pages.length === 1 && urlParams.pages === '0');
    const height = `${isHidden ? 0 : this.tabContainerHeight}px`;
    // This runs whenever the background is validated, so an unchanged height must end here and not
    // refresh the window each time.
    if (tabContainer.style.height === height) return;
    tabContainer.style.height = height;
    this.refresh(false);
  },

  setTabContainerVisible(visible: boolean): void {
    // The prototype keeps the usual height while the window's own value is 0. Only the number
    // changes here; `updateTabContainerHeight` writes it to the element.
    this.tabContainerHeight = visible ? EditorUi.prototype.tabContainerHeight : 0;
    this.editor.updateGraphComponents();
    this.refresh();
  },

  /** Builds the strip anew. */
  updateTabContainer(): void {
    const { tabContainer, pages } = this;
    if (!tabContainer || !pages) return;
    // A press selects its page and so rebuilds the strip: the pressed tab stays, since it still gets the release, the
    // double click and the drag.
    const pressed = this.pressedTab;
    // The scroller of a pressed tab has to stay as well, since the tab would leave the page along
    // with it.
    const scroller = (pressed && this.tabScroller) ?? this.createTabScroller();
    const tabs = pages.map((page, index) => {
      const tab = pressed?.page === page ? pressed.tab : this.createTabForPage(page, index + 1);
      tab.className = `geTab gePageTab ${page === this.currentPage ? 'geActivePage' : 'geInactivePage'}`;
      tab.ariaSelected = String(page === this.currentPage);
      return tab;
    });
    setChildren(scroller, tabs);
    // Read while the old scroller is still on the page, because a detached element has no scroll
    // position. For the same reason it is written only after the new scroller has been inserted.
    const scrollLeft = this.tabScroller?.scrollLeft ?? 0;
    // Asked before the children are exchanged: removing the focused element would drop the focus.
    const hasFocus = tabContainer.contains(document.activeElement);
    this.pageMenuTab = this.createPageMenuTab();
    this.leftScrollTab = this.createLeftScrollTab();
    this.rightScrollTab = this.createRightScrollTab();
    const insertTab = this.isPageInsertTabVisible() ? [this.createPageInsertTab()] : [];
    setChildren(tabContainer, [this.pageMenuTab, scroller, ...insertTab, this.leftScrollTab, this.rightScrollTab]);
    this.tabScroller = scroller;
    scroller.scrollLeft = scrollLeft;
    // Needs the restored position, which decides whether a scroll button looks disabled.
    this.checkTabScrollerOverflow();
    // Who goes through the strip with the keyboard stays there.
    if (hasFocus) scroller.querySelector<HTMLElement>('.geActivePage')?.focus();
  },

  createTabScroller(): HTMLElement {
    const scroller = document.createElement('div');
    scroller.className = 'geTabScroller';
    scroller.role = 'tablist';
    scroller.ariaLabel = qzResources.get('pages');
    scroller.style.maxWidth = `calc(100% - ${controlsWidth}px)`;
    scroller.addEventListener('scroll', () => this.checkTabScrollerOverflow());
    return scroller;
  },

  isPageInsertTabVisible(): boolean {
    return !this.editor.isChromelessView() && this.editor.editable && this.editor.graph.isEnabled();
  },

  // Without a page, the current one is centred; a given page is scrolled only as far as needed. A
  // page that was the last one scrolled to is skipped unless `force` is set, so the user's own
  // scrolling is kept.
  scrollToPage(page?: DiagramPage | null, force = false): void {
    const shown = page ?? this.currentPage;
    const index = this.getPageIndex(shown);
    const scroller = this.tabScroller;
    const tab = index === null ? null : scroller?.children[index];
    if (!scroller || !tab || (!force && shown === this.lastScrollPage)) return;
    scrollTo(scroller, tab, !page);
    // During a press this marks the tab before its page is selected. The next `updateTabContainer`
    // sets the classes again from `currentPage`.
    tab.className = 'geTab gePageTab geActivePage';
    this.lastScrollPage = shown;
  },

  createTab(): HTMLElement {
    const tab = document.createElement('div');
    tab.className = 'geTab';
    tab.role = 'button';
    // A `div` can't be reached with the Tab key without this.
    tab.tabIndex = 0;
    return tab;
  },

  createControlTab(title: string | null, image: string, fn: (event: MouseEvent) => void): HTMLElement {
    const tab = this.createTab();
    tab.classList.add('geControlTab');
    if (title) tab.title = title;
    const icon = document.createElement('div');
    icon.className = 'geAdaptiveAsset';
    icon.style.backgroundImage = `url("${image}")`;
    tab.append(icon);
    tab.addEventListener('click', fn);
    tab.addEventListener('keydown', event => {
      if (event.key !== 'Enter' && event.key !== ' ') return;
      // A `div` doesn't turn keys into clicks by itself. Going through `click` gives `fn` a mouse
      // event in both cases, and preventing the default keeps the space bar from scrolling.
      tab.click();
      event.preventDefault();
    });
    return tab;
  },

  createScrollTab(image: string, direction: -1 | 1): HTMLElement {
    return this.createControlTab(null, image, event => {
      // Looked up at each click, since rebuilding the strip can replace the scroller.
      const scroller = this.tabScroller!;
      // Half of what is visible, but at least 60 pixels: a strip of 300 moves by 150, one of 100
      // by 60.
      scroller.scrollBy({ left: direction * Math.max(60, scroller.clientWidth / 2), behavior: 'smooth' });
      event.preventDefault();
    });
  },

  createLeftScrollTab(): HTMLElement {
    return this.createScrollTab(iconUri(arrowLeft), -1);
  },

  createRightScrollTab(): HTMLElement {
    return this.createScrollTab(iconUri(arrowRight), 1);
  },

  createPageInsertTab(): HTMLElement {
    return this.createControlTab(qzResources.get('insertPage'), iconUri(plus), () => this.insertPage());
  },

  /** Opens a menu above the strip, so that a second press reaches the tab again and no item of the menu. */
  showTabMenu(fill: MenuFactory, event: MouseEvent | KeyboardEvent, tab?: HTMLElement): void {
    // `currentTarget` is set only while the event is being handled, so this must be called
    // directly from a listener.
    const { left } = (event.currentTarget as Element).getBoundingClientRect();
    // Key events have no `clientX`, and a click made by `tab.click()` has 0. The menu then opens
    // at the left edge of the tab.
    const x = ('clientX' in event && event.clientX) || left;
    this.showPopupMenu(fill, x, 0, event, tab);
    const { div } = this.currentMenu!;
    // The menu is shown at the top first, because its height is known only once it is laid out.
    // With the strip at 700 and a menu of 200 it moves to 500; one too high for the room starts at
    // 0.
    const top = this.tabContainer!.getBoundingClientRect().top + window.scrollY - div.offsetHeight;
    div.style.top = `${Math.max(0, top)}px`;
  },

  /** All pages as a list, for documents with more than fit. */
  createPageMenuTab(): HTMLElement {
    return this.createControlTab(qzResources.get('pages'), iconUri(dots), event => {
      const fill = (menu: any, parent?: any): void => this.menus.addMenu('pages', menu, parent);
      this.showTabMenu(fill, event);
      event.preventDefault();
    });
  },
});

const overflow = feature<EditorUi>()({
  checkTabScrollerOverflow(): void {
    const { tabScroller, leftScrollTab, rightScrollTab } = this;
    // A scroll or resize can come before the strip has been built.
    if (!tabScroller || !leftScrollTab || !rightScrollTab) return;
    const { scrollWidth, clientWidth, scrollLeft } = tabScroller;
    const overflows = scrollWidth > clientWidth;
    for (const tab of [leftScrollTab, rightScrollTab]) tab.style.display = overflows ? '' : 'none';
    leftScrollTab.classList.toggle('geDisabledControlTab', scrollLeft === 0);
    // `scrollLeft` can be a fraction: at 699.5 of 1000 with 300 visible, rounding up gives 1000,
    // so the end is recognised.
    rightScrollTab.classList.toggle('geDisabledControlTab', Math.ceil(scrollLeft) + clientWidth >= scrollWidth);
  },
});

type PageTabs = typeof pageTabs;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends PageTabs {
    /** Height of the strip in pixels; 0 while it is switched off. */
    tabContainerHeight: number;
    tabScroller: HTMLElement | null;
    pageMenuTab: HTMLElement | null;
    leftScrollTab: HTMLElement | null;
    rightScrollTab: HTMLElement | null;
    lastScrollPage: DiagramPage | null;
    /** The tab under a pressed button. */
    pressedTab: { page: DiagramPage; tab: HTMLElement } | null;
  }
}
extend(EditorUi, pageTabs);
// These are shared starting values. A window gets its own as soon as it assigns one.
Object.assign(EditorUi.prototype, {
  tabContainerHeight: 34,
  tabScroller: null,
  pageMenuTab: null,
  leftScrollTab: null,
  rightScrollTab: null,
  lastScrollPage: null,
  pressedTab: null,
});
// `pageTabs` doesn't contain this method, so the `extend` call above hasn't added it.
EditorUi.prototype.checkTabScrollerOverflow = overflow.checkTabScrollerOverflow;
