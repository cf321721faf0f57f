/*
 * Offers the commands that make code or links for other pages, and the menu that lists them. The
 * module that does the work is loaded when a command first runs.
 */
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import '../embedCodes/diagramLinks';

/**
 * A type import loads nothing at run time, so the module stays out of the start.
 */
type EmbedCodes = typeof import('../embedCodes');

/** Ways to show the diagram in other pages. */
defineActions(({ ui }) => {
  const run = (name: Exclude<keyof EmbedCodes, 'askForHtmlOptions' | 'askForImageOptions'>) => (): void => {
    // Text still being typed must reach the diagram before it is exported.
    ui.applyTypedText();
    import('../embedCodes').then(
      codes => codes[name](ui),
      error => ui.handleError(error),
    );
  };
  return {
    'exportHtml...': run('exportHtml'),
    'embedHtml...': run('embedHtml'),
    'embedPicture...': run('embedImage'),
    'embedSvg...': run('embedSvg'),
    'liveImage...': run('embedLiveImage'),
    'notion...': run('embedLink'),
    'googleSites...': globalThis.GADGET_URL ? run('embedGadget') : null,
  };
});

defineMenus(() => ({
  embed: [
    ...['embedHtml', 'embedPicture', 'embedSvg', 'liveImage', 'notion'],
    ...(globalThis.GADGET_URL ? ['googleSites'] : []),
  ],
}));
