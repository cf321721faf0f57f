import { qzResources } from '../../../core/util/qzResources';
import type { EditorUi } from './EditorUi';
import { atStart } from './startSteps';

/** The parts of the window between which screen readers jump, with the keys of their names. */
const landmarks = {
  sidebarContainer: 'shapes',
  formatContainer: 'format',
  toolbarContainer: 'toolbar',
  tabContainer: 'pages',
} as const;

function nameLandmarks(ui: EditorUi): void {
  for (const [name, key] of Object.entries(landmarks)) {
    const element = ui[name as keyof typeof landmarks];
    if (!element) continue;
    element.role = 'region';
    element.ariaLabel = qzResources.get(key);
  }
  ui.menubarContainer.role = 'banner';
  // The canvas itself takes keys, as an application does, and so has a role of its own.
  const main = document.createElement('main');
  ui.diagramContainer.id ||= 'geDiagram';
  main.setAttribute('aria-owns', ui.diagramContainer.id);
  ui.container.append(main);
}

atStart({
  run: ui => {
    if (!ui.editor.isChromelessView()) nameLandmarks(ui);
  },
});
