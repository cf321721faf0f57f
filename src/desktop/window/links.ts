import { requestSync } from './bridge';

const openWindow = window.open.bind(window);

/**
 * Addresses belong to the system's web browser, whatever target a link has: the editor never leaves its page. Blank
 * windows stay in the program, which writes previews and printouts into them. They look like its other windows, without
 * the tabs and the address field of a browser.
 */
window.open = (address, target, features) => {
  if (!address || String(address).startsWith('about:blank')) {
    return openWindow(address, target, features || `popup,width=${outerWidth},height=${outerHeight}`);
  }
  requestSync({ action: 'openExternal', url: new URL(address, location.href).href }).catch(console.error);
  return null;
};
