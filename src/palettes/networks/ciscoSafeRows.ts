import type { IconPalette } from './iconSet.ts';

const BLUE = '#0f7fb3';
const PURPLE = '#a153a0';
const GREEN = '#4d9e3a';
const RED = '#c8102e';
const DARK = '#282828';

const palette = (name: string, colour: string, form: IconPalette['form'], icons: string): IconPalette => ({
  name,
  set: `cisco_safe/${name.toLowerCase().replaceAll(' ', '_')}`,
  colour,
  icons,
  side: 50,
  form,
});

/** In the order of the sidebar. */
export const safePalettes: readonly IconPalette[] = [
  palette(
    'Architecture',
    BLUE,
    'cube',
    `Appliance: memory, Blade Server: view-column, Controller: state-machine, Distribution Switch: sitemap, Fabric Switch: checkerboard, Firewall: wall, Guest Switch: account-question, Intrusion Prevention: hand-back-right, L2 Switch: drawn:switching, L3 Switch: layers-triple, Load Balancer: scale-balance,
    Router: drawn:routing, Secure Server: server-security, Storage Server: database, Virtual Switch: vector-square, Wireless Controller: wifi, Email Security: email-lock, Web Security: web, Identity Server: badge-account, Nexus Switch: domain`,
  ),
  palette(
    'Business Icons',
    GREEN,
    'disc',
    `Branch: store, Campus: school, Cloud: cloud, Data Center: server-network, Edge: gate, WAN: earth, Compliance: clipboard-check, Management: tune-vertical, Segmentation: view-grid, Threat Defence: shield, Secure Services: lock, Security Intelligence: lightbulb-on, Payment: credit-card,
    Guest Access: account-question, Employee Access: badge-account, Partner Access: handshake, Remote Access: home-account, Customer Website: web, Email: email, Building Controls: thermostat`,
  ),
  palette(
    'Capability',
    BLUE,
    'disc',
    `Anti-Malware: bug, Anti-Virus: virus, Application Visibility: eye, Central Management: monitor-dashboard, Client-Based Security: laptop, Cloud Access Security: cloud-lock, DDoS Protection: shield-sync, Data Loss Prevention: file-lock, Disk Encryption: harddisk, DNS Security: dns, Email Encryption: email-lock, Email Security: email-alert, Firewall: wall,
    Flow Analytics: chart-line, Identity: fingerprint, Intrusion Detection: shield-search, Intrusion Prevention: hand-back-right, Load Balancer: scale-balance, Logging and Reporting: text-box, Mobile Device Management: cellphone-cog, Monitoring: pulse, Policy: clipboard-list, Posture Assessment: clipboard-check, Sandbox: flask, Tagging: tag, Time Synchronization: clock,
    TLS Encryption: lock, Threat Intelligence: brain, Video Encryption: video, Virtual Private Network: vpn, Vulnerability Management: bandage, Web Application Firewall: wall-fire, Web Filtering: filter, Web Reputation: web-check, Wireless Intrusion Prevention: wifi-lock, Wireless Rogue Detection: wifi-alert`,
  ),
  palette(
    'Design',
    PURPLE,
    'glyph',
    `Access Switch: drawn:switching, Router: drawn:routing, Firewall: wall, Wireless Access Point: access-point, Wireless Controller: wifi, Server: server, Storage: database, Load Balancer: scale-balance, Email Appliance: email, Web Appliance: web, Identity Services: badge-account, Monitoring: monitor-eye,
    Laptop: laptop, Phone: deskphone, Camera: cctv, Cloud: cloud, Building: office-building, User: account, Sensor: motion-sensor, Virtual Machine: monitor-multiple`,
  ),
  palette(
    'IoT Things Icons',
    DARK,
    'glyph',
    `Actuator: valve, Air Conditioner: air-conditioner, Alarm: alarm-light, Battery: battery, Camera: cctv, Car: car, Connected Bus: bus, Controller: memory, Door Lock: door, Drone: quadcopter, Elevator: elevator, Fan: fan, Fire Detector: smoke-detector, Fitness Tracker: watch, Gas Meter: meter-gas, Electricity Meter: meter-electric, Gateway: router-wireless,
    Industrial Robot: robot-industrial, Light: lightbulb, Motor: engine, Motion Sensor: motion-sensor, Parking Meter: parking, Pump: pump, RFID Tag: nfc-variant, Smoke Stack: factory, Solar Panel: solar-panel, Thermometer: thermometer, Thermostat: thermostat, Traffic Light: traffic-light, Train: train, Turbine: wind-turbine, Valve: pipe-valve, Vending Machine: fridge-variant, Water Level: waves`,
  ),
  palette(
    'Security Icons',
    BLUE,
    'tile',
    `Secure Cloud: cloud-lock, Secure Data Center: server-security, Secure Branch: store, Secure Campus: school, Secure Edge: gate, Secure WAN: earth, Certificate: certificate, Encryption: lock, Firewall: wall, Guard: shield-account, Key: key, Password: form-textbox-password, Quarantine: biohazard, Safe: safe, Secure Email: email-lock, Secure File: file-lock,
    Secure Folder: folder-lock, Secure Web: web-check, Secure Wireless: wifi-lock, Security Policy: clipboard-check, Shield: shield, Smart Card: smart-card, Surveillance: cctv, Two-Factor Authentication: two-factor-authentication`,
  ),
  palette(
    'Technology Icons',
    DARK,
    'glyph',
    `Application: application, Automation: cogs, Big Data: database, Bluetooth: bluetooth, Chip: chip, Cloud: cloud, Code: code-tags, Container: cube-outline, Desktop: desktop-tower-monitor, Document: file-document, Ethernet: ethernet, IP: ip-network, Laptop: laptop, Mobile: cellphone, Network: lan, Power over Ethernet: lightning-bolt, Printer: printer,
    Server: server, Software: package-variant, Storage: nas, Tablet: tablet, USB: usb, Video: video, Virtualization: layers-triple, Voice: phone, Web: web, Wi-Fi: wifi, Workflow: sitemap`,
  ),
  palette(
    'Threat',
    RED,
    'disc',
    `Advanced Threat: target, Attacker: incognito, Botnet: robot, Command and Control: remote, Cryptomining: pickaxe, Data Theft: database-export, Denial of Service: cancel, Exploit: bomb, Infected Device: bug, Insider: account-alert, Man in the Middle: account-switch, Phishing: hook, Privilege Escalation: stairs-up, Ransomware: lock-alert, Redirection: directions-fork,
    Rogue Access Point: wifi-alert, Spam: email-alert, Spyware: eye, Trojan: horse-variant, Unauthorized Access: door-open, Virus: virus, Worm: snake, Zero Day: calendar-alert`,
  ),
];

/** People, places and things: the names of their stencils are "icon1" and so on. */
export const PEOPLE = {
  name: 'People Places Things Icons',
  set: 'cisco_safe/people_places_things_icons',
  /** Titles, pictures and their proportions. */
  icons: [
    ['User', 'account', 0.93, 1],
    ['Users', 'account-group', 1, 0.82],
    ['Office Building', 'office-building', 1, 0.97],
    ['Operator', 'face-agent', 0.89, 1],
    ['Shop', 'store', 0.81, 1],
    ['Laptop', 'laptop', 1, 0.87],
    ['Factory', 'factory', 0.98, 1],
    ['Person', 'human-male', 0.39, 1],
    ['Car', 'car', 1, 0.9],
    ['House', 'home', 1, 0.99],
    ['Desktop Computer', 'desktop-classic', 0.95, 1],
  ],
  side: 50,
} as const;
