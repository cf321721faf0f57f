/** Where Google Drive is the only place for documents, all others are taken away. */
Kestle.loadPlugin(ui => {
  Object.assign(ui, { oneDrive: null, dropbox: null, gitLab: null, gitHub: null, trello: null });
  // Nobody makes them later
  Object.assign(urlParams, { od: '0', db: '0', gl: '0', gh: '0', tr: '0' });
  Object.assign(globalThis, { OneDriveClient: null, DropboxClient: null, TrelloClient: null, isLocalStorage: false });
});
