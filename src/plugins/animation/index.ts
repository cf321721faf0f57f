import { addFlowStyle } from '../shared/flowEffect';
import { extendMenu } from '../shared/menus';
import { AnimationWindow } from './AnimationWindow';
import { Animator, getSteps } from './Animator';

/** Diagrams that are shown step by step: written in the editor, played by the viewer. */
Kestle.loadPlugin(ui => {
  const { editor } = ui;
  const { graph } = editor;
  addFlowStyle();

  let animation: AnimationWindow | null = null;
  const action = ui.actions.addAction('animation', () => {
    if (animation) {
      animation.window.setVisible(!animation.window.isVisible());
    } else {
      animation = new AnimationWindow(ui, (document.body.offsetWidth - 480) / 2, 120, 640, 480);
      animation.window.setVisible(true);
    }
  });
  action.setToggleAction(true);
  action.setSelectedCallback(() => animation?.window.isVisible() === true);
  extendMenu(ui, 'extras', 'animation');

  if (!editor.isChromelessView()) return;
  let animator: Animator | null = null;
  /** Each page has a script of its own, or none. That of the page before would hide what is shown now. */
  const startAnimation = (): void => {
    animator?.stop();
    const steps = getSteps(graph);
    animator = steps.length > 0 ? new Animator(graph) : null;
    animator?.run(graph, steps, true);
  };
  startAnimation();
  for (const name of ['fileLoaded', 'pageSelected']) editor.addListener(name, startAnimation);
});
