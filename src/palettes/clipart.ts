import { registerPalettes, text } from '../editor/sidebar';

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
        items: [
          ...['Earth_globe', 'Empty_Folder', 'Full_Folder', 'Gear', 'Lock', 'Software', 'Virus', 'Email', 'Database'],
          ...['Router_Icon', 'iPad', 'iMac', 'Laptop', 'MacBook', 'Monitor_Tower', 'Printer', 'Server_Tower'],
          ...['Workstation', 'Firewall_02', 'Wireless_Router_N', 'Credit_Card', 'Piggy_Bank', 'Graph', 'Safe'],
          ...['Shopping_Cart', 'Suit1', 'Suit2', 'Suit3', 'Pilot1', 'Worker1', 'Soldier1', 'Doctor1', 'Tech1'],
          ...['Security1', 'Telesales1'],
        ],
        tags: {
          Wireless_Router_N: 'wireless router switch wap wifi access point wlan',
          Router_Icon: 'router switch',
        },
      },
    },
  ],
});
