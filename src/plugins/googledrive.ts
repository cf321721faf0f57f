/** Where Google Drive is the only place for documents, all others are taken away. */
Kestle.loadPlugin(ui => {
  Object.assign(ui, { oneDrive: null, dropbox: null, gitLab: null, gitHub: null, trello: null });
  // Nobody makes them later
  Object.assign(globalThis, { OneDriveClient: null, DropboxClient: null, TrelloClient: null, isLocalStorage: false });
});
