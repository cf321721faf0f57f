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
  const animator = new Animator(graph);
  const startAnimation = (): boolean => {
    const steps = getSteps(graph);
    if (steps.length > 0) animator.run(graph, steps, true);
    return steps.length > 0;
  };
  if (!startAnimation()) editor.addListener('fileLoaded', startAnimation);
});
