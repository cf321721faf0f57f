/** What web pages show as buttons, by kind. */

export const WEB_ICON_SIDE = 56;

/**
 * One section of the palette: createIcons in web.ts makes a heading of it and then one square
 * shape for each title.
 */
export interface WebIcons {
  /** The heading above them. */
  section: string;
  /**
   * Becomes the fillColor of every icon in the section.
   */
  colour: string;
  /** Titles with their icons. */
  icons: string;
}

/**
 * readTitledIcons splits these strings at commas followed by white space, and each entry at the
 * colon with a space: "Zoom In: magnify-plus" gives the title "Zoom In", the name zoom_in and the
 * icon magnify-plus. A title can't contain either separator, and a comma with a space at the end
 * of a string would add an empty entry. The name comes from the title alone, so a changed title
 * also changes the shape that the palette asks for, and equal titles in two sections would share
 * one shape.
 */
export const webIcons: readonly WebIcons[] = [
  {
    section: 'Navigation',
    colour: '#3b7dd8',
    icons: `Home Page: home, Menu: menu, Search: magnify, Back: arrow-left, Forward: arrow-right, Up: arrow-up, Down: arrow-down, Reload: reload, Full Screen: fullscreen, Zoom In: magnify-plus, Zoom Out: magnify-minus, Settings: cog, Site Map: sitemap, External Link: open-in-new, Filter: filter, Sort: sort`,
  },
  {
    section: 'Content',
    colour: '#2f9e6e',
    icons: `Add: plus, Edit: pencil, Delete: delete, Save: content-save, Copy: content-copy, Download: download, Upload: upload, Print: printer, Attachment: paperclip, Link: link, Image: image, Gallery: image-multiple, Document: file-document, Folder: folder, Calendar: calendar-month, Tag: tag, Code: code-tags, Translation: translate`,
  },
  {
    section: 'Communication',
    colour: '#e07b28',
    icons: `Email: email, Phone: phone, Chat: chat, Comment: comment-text, Forum: forum, Share: share-variant, Like: thumb-up, Dislike: thumb-down, Favourite: heart, Rating: star, Bookmark: bookmark, News Feed: rss, Notification: bell, Newsletter: newspaper, Location: map-marker, Help: help-circle`,
  },
  {
    section: 'Media',
    colour: '#8b5bbf',
    icons: `Play: play, Pause: pause, Stop: stop, Record: record, Next: skip-next, Previous: skip-previous, Volume: volume-high, Mute: volume-off, Microphone: microphone, Camera: camera, Video: video, Music: music, Podcast: podcast, Subtitles: subtitles`,
  },
  {
    section: 'Shop',
    colour: '#c8445b',
    icons: `Shopping Cart: cart, Shopping Bag: shopping, Shop: storefront, Payment: credit-card, Wallet: wallet, Discount: sale, Gift: gift, Delivery: truck-delivery, Parcel: package-variant-closed, Invoice: receipt-text, Barcode: barcode, Guarantee: shield-check`,
  },
  {
    section: 'Account',
    colour: '#56677a',
    icons: `User: account, Users: account-group, Log In: login, Log Out: logout, Registration: account-plus, Password: lock, Key: key, Dashboard: view-dashboard, Statistics: chart-bar, Information: information, Warning: alert, Error: close-circle, Success: check-circle, Cookies: cookie, Accessibility: human, Dark Mode: theme-light-dark`,
  },
];
