import { extend, feature } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import type { qzWindow } from '../../core/util/qzWindow';
import { EditorUi } from '../../editor/ui/EditorUi';
import type { MenuElement } from '../../editor/ui/Menus/items';

/** Buttons, menus and floating windows in the forms in which plug-ins ask for them. */

const SIZE = 24;

function showPicture({ style }: HTMLElement, image: string, size: number): void {
  style.width = style.height = `${size}px`;
  style.background = `url("${image}") center / 100% 100% no-repeat`;
}

interface WindowOwner {
  window: qzWindow;
  destroy(): void;
}

/** The objects that keep floating windows, with the names of their fields. */
const getWindowFields = (ui: EditorUi): [keeper: any, fields: string[]][] => [
  [ui, ['sidebarWindow', 'formatWindow', 'freehandWindow']],
  [ui.actions, ['outlineWindow', 'layersWindow']],
  [ui.menus, ['chatWindow', 'tagsWindow', 'findWindow', 'findReplaceWindow', 'commentsWindow']],
];

const windowParts = feature<EditorUi>()({
  /** A button that never takes the keyboard. It does nothing while it has the attribute "disabled". */
  createToolbarButton(
    image: string,
    title: string,
    fn?: ((event: Event) => void) | null,
    size?: number | null,
  ): HTMLElement {
    const button = document.createElement('a');
    button.className = 'geToolbarButton geAdaptiveAsset';
    button.title = button.ariaLabel = title;
    button.role = 'button';
    Object.assign(button.style, { display: 'inline-block', flexShrink: '0', marginLeft: '6px', cursor: 'pointer' });
    showPicture(button, image, size ?? SIZE);
    if (!fn) return button;
    button.addEventListener('pointerdown', event => event.preventDefault());
    button.addEventListener('mousedown', event => event.preventDefault());
    button.addEventListener('click', event => {
      if (!button.hasAttribute('disabled')) fn(event);
      qzEvent.consume(event);
    });
    return button;
  },

  /** A button for a command, which looks as the command is unless `ignoreState`. */
  createMenuItem(key: string, image: string, ignoreState?: boolean): HTMLElement {
    const action = this.actions.get(key);
    const title = qzResources.get(key) + (action?.shortcut ? ` (${action.shortcut})` : '');
    const button = this.createToolbarButton(image, title, action && (event => action.funct(event, event)));
    if (!action || ignoreState) return button;
    const update = (): void => {
      const isEnabled = this.editor.graph.isEnabled() && action.isEnabled();
      button.toggleAttribute('disabled', !isEnabled);
      if (!isEnabled) button.setAttribute('disabled', 'disabled');
      button.style.cursor = isEnabled ? 'pointer' : 'default';
      button.style.opacity = isEnabled ? '' : '0.2';
    };
    this.editor.graph.addListener('enabledChanged', update);
    action.addListener('stateChanged', update);
    update();
    return button;
  },

  /** Adds a registered menu to the menubar, as a text or as a picture. */
  createMenu(
    key: string,
    image?: string | null,
    className?: string | null,
    clickFn?: ((event: Event) => void) | null,
  ): MenuElement {
    className ??= 'geToolbarButton';
    const title = qzResources.get(key);
    const menu = this.menus.get(key);
    const elt = this.menubar!.addMenu(image ? '' : title, menu?.funct.bind(menu), null, clickFn);
    elt.title = elt.ariaLabel = title;
    Object.assign(elt.style, { display: 'inline-block', height: `${SIZE}px`, cursor: 'pointer' });
    if (menu) this.menus.menuCreated(menu, elt, className);
    if (image) showPicture(elt, image, SIZE);
    return elt;
  },

  /** The floating windows but for the chat; null for those that nobody has opened yet. */
  getWindows(): (WindowOwner | null)[] {
    return getWindowFields(this).flatMap(([keeper, fields]) =>
      fields.filter(field => field !== 'chatWindow').map(field => keeper[field] ?? null),
    );
  },

  hideWindows(): void {
    for (const [keeper, fields] of getWindowFields(this)) {
      for (const field of fields) keeper[field]?.window.setVisible(false);
    }
  },

  destroyWindows(): void {
    for (const [keeper, fields] of getWindowFields(this)) {
      for (const field of fields) {
        keeper[field]?.destroy();
        keeper[field] = null;
      }
    }
  },
});

type WindowParts = typeof windowParts;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends WindowParts {}
}
extend(EditorUi, windowParts);
