import { requestSync } from './bridge';

/**
 * Addresses belong to the system's web browser, whatever target a link has: the editor never leaves its page. Blank
 * windows stay in the program, which writes previews and printouts into them.
 */
const openBlank = window.open.bind(window);

window.open = (address, ...options) => {
  if (!address || String(address).startsWith('about:blank')) return openBlank(address, ...options);
  requestSync({ action: 'openExternal', url: new URL(address, location.href).href }).catch(console.error);
  return null;
};
