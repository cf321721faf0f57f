import { defineActions } from '../../editor/ui/Actions/defineActions';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { requestSync } from './bridge';

/** Tells where the window stands, for the next one and for the next start. */
function reportPlace(): void {
  const { screenX: left, screenY: top, outerWidth: width, outerHeight: height } = window;
  desktop.sendMessage('windowPlaced', { left, top, width, height });
}

atStart({
  run: () => {
    reportPlace();
    // Pages don't hear that their window is moved.
    for (const event of ['resize', 'focus', 'blur', 'pagehide']) window.addEventListener(event, reportPlace);
  },
});

defineActions(() => ({
  /** As F11 does. Where the page asks for the whole screen itself, browsers lay out all of a large diagram for it anew. */
  fullscreen: {
    isSelected: () => matchMedia('(display-mode: fullscreen)').matches,
    run: () => void requestSync({ action: 'windowAction', method: 'toggleFullscreen' }),
  },
}));
