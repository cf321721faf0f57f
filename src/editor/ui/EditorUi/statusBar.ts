import { extend, feature } from '../../../core/compose';
import { Graph } from '../../graph';
import { Editor } from '../Editor';
import { editedText } from '../EditorKeyHandler';
import { EditorUi } from './EditorUi';

/** Texts marked "fade" come and go by themselves. */
function fadeInAndOut(element: HTMLElement): void {
  const show = (visible: boolean, seconds: number): void => {
    element.style.transition = `opacity ${seconds}s, transform ${seconds}s`;
    element.style.opacity = visible ? '1' : '0';
    element.style.transform = visible ? 'scaleX(1)' : 'scaleX(0)';
  };
  show(false, 0.2);
  setTimeout(() => {
    show(true, 1);
    setTimeout(() => {
      show(false, 1);
      setTimeout(() => element.remove(), 1000);
    }, Editor.updateStatusInterval / 2);
  });
}

/** Texts that answer to a click. Icons among them are short ways to commands of the menus. */
const pressable = ':scope > div:is([data-action], [data-message], [data-link])';

const statusBar = feature<EditorUi>()({
  createStatusContainer(): HTMLElement {
    const container = document.createElement('a');
    container.className = 'geItem geStatus';
    container.role = 'status';
    container.addEventListener('mousedown', event => {
      // Whoever saves or takes over changes while he types a label goes on typing it.
      if (document.activeElement?.closest(editedText)) event.preventDefault();
    });
    container.addEventListener('click', event => {
      let element = event.target as HTMLElement;
      while (element !== container && element.parentNode !== container) element = element.parentNode as HTMLElement;
      if (element.nodeName === 'A' && element !== container) return;
      this.runStatusAction(element);
      event.preventDefault();
    });
    container.addEventListener('keydown', event => {
      if (event.key !== 'Enter' && event.key !== ' ') return;
      (event.target as HTMLElement).click();
      event.preventDefault();
    });
    return container;
  },

  /** What a click on a part of the status text does: an action, the details of an error or a link. */
  runStatusAction(element: HTMLElement): void {
    const name = element.getAttribute('data-action');
    const title = element.getAttribute('data-title');
    const message = element.getAttribute('data-message');
    const link = element.getAttribute('data-link');
    if (name === 'statusFunction' && this.editor.statusFunction) this.editor.statusFunction();
    else if (name) this.actions.get(name)?.funct();
    else if (title && message) this.showError(title, message);
    else if (link) this.editor.graph.openLink(link);
  },

  setStatusText(value: string): void {
    const container = this.statusContainer;
    if (!container) return;
    // Whoever listens to the page doesn't have to hear of every save that goes by itself, only of those that fail.
    container.ariaLive = this.editor.autosave && !value.includes('geStatusAlert') ? 'off' : 'polite';
    const isFocused = container.contains(document.activeElement);
    container.innerHTML = Graph.sanitizeHtml(value);
    if (value && !container.querySelector('div')) container.replaceChildren(this.createStatusDiv(value));
    // The tooltip has the whole text, which is cut or gives way to its icon where there is little room.
    container.title = container.textContent ?? '';
    for (const element of container.querySelectorAll<HTMLElement>('[data-effect="fade"]')) fadeInAndOut(element);
    const buttons = [...container.querySelectorAll<HTMLElement>(pressable)];
    for (const button of buttons) {
      button.role = 'button';
      button.tabIndex = 0;
    }
    if (!isFocused) return;
    if (buttons.length) buttons[0].focus();
    else this.returnFocus();
  },

  /** One line that is cut at its end where there is no room. */
  createStatusDiv(value: string): HTMLElement {
    const element = document.createElement('div');
    element.className = 'geStatusText';
    element.title = value;
    element.innerHTML = Graph.sanitizeHtml(value);
    return element;
  },
});

type StatusBar = typeof statusBar;
declare module './EditorUi' {
  interface EditorUi extends StatusBar {}
}
extend(EditorUi, statusBar);
