/*
 * Builds the toolbar of a diagram and the elements of its buttons. `installToolbar` appends it to
 * the parent of the diagram's container, so the container needs a parent by then.
 * `addToolbarButton` fills it afterwards; the width is fixed before that from the number of
 * visible buttons.
 */
import { qzClient } from '../../core/util/qzClient';
import { Graph } from '../../editor/graph';
import type { CorvaneViewer } from './CorvaneViewer';
import type { CorvaneViewerButton } from './CorvaneViewerButton';

const CLASS_NAME = 'orvella-reader-toolbar';
const buttonWidth = 29;
const height = 30;
const gap = 4;
const fading = 100;

/** Adds the toolbar below the diagram; it shows while the pointer is there. */
export function installToolbar(viewer: CorvaneViewer): HTMLElement {
  const { graph, id, lightbox, paddingBottom } = viewer;
  const container = graph.container!;
  const parent = container.parentElement!;
  const toolbar = document.createElement('div');
  const width = viewer.countVisibleButtons() * buttonWidth;
  toolbar.id = `${CLASS_NAME}-${id}`;
  toolbar.className = CLASS_NAME;
  toolbar.style.cssText = `position:absolute;display:flex;height:${height}px;width:${width}px`;
  parent.append(toolbar);
  // The toolbar may reach beyond the parent, which would otherwise cut it off.
  parent.style.overflow = 'visible';
  if (lightbox) {
    // Half the width to the left centres it: three buttons are 87 wide, so the margin is −44.
    Object.assign(toolbar.style, { bottom: `${gap}px`, left: '50%', marginLeft: `-${Math.round(width / 2)}px` });
    return toolbar;
  }

  parent.style.paddingBottom = `${paddingBottom}px`;
  // Runs again whenever the pointer enters, because the container may have changed its size or
  // place since, as when a diagram arrives after the toolbar.
  const place = (): void => {
    const border = graph.getBorderSizes();
    toolbar.style.bottom = `${container.offsetTop + border.y + gap}px`;
    toolbar.style.left = `${container.offsetLeft + border.x}px`;
  };
  place();
  // Touch screens have no hovering pointer that could reveal the toolbar, so there it stays
  // visible.
  if (qzClient.IS_TOUCH) return toolbar;
  toolbar.style.opacity = '0';
  toolbar.style.transition = `opacity ${fading}ms`;
  parent.addEventListener('mouseenter', () => {
    place();
    toolbar.style.opacity = '1';
  });
  parent.addEventListener('mouseleave', () => {
    toolbar.style.opacity = '0';
  });
  return toolbar;
}

export function addToolbarButton(toolbar: HTMLElement, button: CorvaneViewerButton): HTMLElement {
  const element = document.createElement(button.linkButton ? 'a' : 'div');
  const className = `${CLASS_NAME}-button`;
  element.className = className;
  if (button.icon) {
    const image = document.createElement('img');
    image.src = button.icon;
    image.alt = '';
    image.style.cssText = 'vertical-align:middle;margin-right:2px';
    element.append(image);
    element.title = button.label;
  } else {
    element.textContent = button.label;
  }
  if (button.enabled) {
    const link = button.linkButton ? Graph.sanitizeLink(button.url) : null;
    // A link whose address is missing or refused by `sanitizeLink` gets no `href`, and its click
    // handler isn't used instead.
    if (link) (element as HTMLAnchorElement).href = link;
    else if (!button.linkButton && button.clickHandler) element.addEventListener('click', button.clickHandler);
    element.addEventListener('mouseenter', () => element.classList.add(`${className}-hover`));
    element.addEventListener('mouseleave', () => {
      // Sets the whole class name, so any other class added to the button in the meantime goes
      // too.
      element.className = className;
    });
  } else {
    // A disabled button is only dimmed; it gets neither link nor listeners.
    element.style.opacity = '0.2';
  }
  toolbar.append(element);
  return element;
}
