/*
 * Registers the clipart palette from one table of file names and titles. The path of a picture is
 * the prefix, the key and the postfix, so Gear becomes "clipart/Gear_128x128.png".
 */
import { registerPalettes, text } from '../editor/sidebar';

/** The pictures by their files, with their titles. */
const pictures = {
  Earth_globe: 'Globe',
  Empty_Folder: 'Empty Folder',
  Full_Folder: 'Full Folder',
  Gear: 'Gear',
  Lock: 'Lock',
  Software: 'Software',
  Virus: 'Virus',
  Email: 'Email',
  Database: 'Database',
  Router_Icon: 'Router',
  iPad: 'iPad',
  iMac: 'iMac',
  Laptop: 'Laptop',
  MacBook: 'MacBook',
  Monitor_Tower: 'Desktop Computer',
  Printer: 'Printer',
  Server_Tower: 'Server',
  Workstation: 'Workstation',
  Firewall_02: 'Firewall',
  Wireless_Router_N: 'Wireless Router',
  Credit_Card: 'Credit Card',
  Piggy_Bank: 'Piggy Bank',
  Graph: 'Chart',
  Safe: 'Safe',
  Shopping_Cart: 'Shopping Cart',
  Suit1: 'Man in Suit',
  Suit2: 'Woman in Suit',
  Suit3: 'Person in Suit',
  Pilot1: 'Pilot',
  Worker1: 'Worker',
  Soldier1: 'Soldier',
  Doctor1: 'Doctor',
  Tech1: 'Technician',
  Security1: 'Security Guard',
  Telesales1: 'Telesales',
};

// Items and titles are matched by position, which works because Object.keys and Object.values list
// a given object in the same order. The keys under tags must repeat those of the table exactly;
// after renaming a picture there, its extra search words would no longer belong to an item.
registerPalettes({
  id: 'clipart',
  operation: 'addClipartPalette',
  parameters: ['folder'],
  title: text('clipart'),
  group: 'other',
  palettes: [
    {
      title: text('clipart'),
      images: {
        prefix: 'clipart/',
        postfix: '_128x128.png',
        items: Object.keys(pictures),
        titles: Object.values(pictures),
        tags: {
          Wireless_Router_N: 'wireless router switch wap wifi access point wlan',
          Router_Icon: 'router switch',
        },
      },
    },
  ],
});
