/*
 * Lists logos by section and reads them into titles, stencil names, icons and colours. A section
 * keeps its logos in one string, which readWebLogos takes apart when the palette in web.ts creates
 * its entries. Title and colour are shown as written, while the stencil's name is derived from the
 * title and isn't stored anywhere. The rows, the separators in them and the reader therefore have
 * to change together.
 */
import { toStencilName } from '../parts/stencilNames.ts';

/** The logos of what web pages refer to, with their colours. */

export const WEB_LOGO_SIDE = 56;

/**
 * Has no colour for the section, unlike the web icons: a logo carries its own at the end of its
 * entry.
 */
interface WebLogos {
  /** The heading above them. */
  section: string;
  /**
   * Entries like "Slack: slack #4A154B", parted by a comma and white space. Line breaks and
   * indentation count as white space, so the strings can be wrapped after any comma between
   * entries.
   */
  logos: string;
}

/**
 * A logo as read from its entry; the palette uses all of it but the icon.
 */
interface WebLogo {
  title: string;
  /**
   * Made from the title by toName and used after the library in the shape's style, so it has to
   * match a stencil there. "Stack Overflow" becomes stack_overflow, "Node.js" becomes node_js and
   * ".NET" becomes dotnet; without the replacement of its dot the last would begin with an
   * underscore.
   */
  name: string;
  /**
   * Either a plain name, as "slack", or one with a prefix, as "brand:figma". It may differ from
   * the stencil's name: "Vue.js" has the icon brand:vuedotjs but the name vue_js.
   */
  icon: string;
  /**
   * Goes into the style as fillColor just as it is written, with its number sign.
   */
  colour: string;
}

/**
 * The order of sections and of the logos in them is the order of the palette. Names must differ
 * across all sections, because the style of a shape doesn't mention its section.
 */
export const webLogos: readonly WebLogos[] = [
  {
    section: 'Social Networks',
    logos: `Facebook: brand:facebook #0866FF, Instagram: brand:instagram #FF0069, X: brand:x #000000,
    Threads: brand:threads #000000, Bluesky: brand:bluesky #1185FE, Mastodon: brand:mastodon #6364FF,
    VK: brand:vk #0077FF, Odnoklassniki: brand:odnoklassniki #EE8208, TikTok: brand:tiktok #000000,
    Snapchat: brand:snapchat #FFFC00, Pinterest: brand:pinterest #BD081C, Reddit: brand:reddit #FF4500,
    Tumblr: brand:tumblr #36465D, Quora: brand:quora #B92B27, Medium: brand:medium #000000,
    Sina Weibo: brand:sinaweibo #E6162D, Xing: brand:xing #006567, LinkedIn: linkedin #0A66C2,
    Meetup: brand:meetup #ED1C40, Habr: brand:habr #65A3BE`,
  },
  {
    section: 'Messengers',
    logos: `WhatsApp: brand:whatsapp #25D366, Telegram: brand:telegram #26A5E4, Messenger: brand:messenger #0866FF,
    Signal: brand:signal #3B45FD, Viber: brand:viber #7360F2, WeChat: brand:wechat #07C160,
    LINE: brand:line #00C300, Discord: brand:discord #5865F2, Zoom: brand:zoom #0B5CFF,
    KakaoTalk: brand:kakaotalk #FFCD00, QQ: brand:qq #1EBAFC, Skype: skype #00AFF0, Slack: slack #4A154B,
    Microsoft Teams: microsoft-teams #5059C9`,
  },
  {
    section: 'Media and Leisure',
    logos: `YouTube: brand:youtube #FF0000, Vimeo: brand:vimeo #1AB7EA, Twitch: brand:twitch #9146FF,
    Spotify: brand:spotify #1ED760, SoundCloud: brand:soundcloud #FF5500, Apple Music: brand:applemusic #FA243C,
    Deezer: brand:deezer #A238FF, Netflix: brand:netflix #E50914, Steam: brand:steam #000000,
    Flickr: brand:flickr #0063DC, Behance: brand:behance #1769FF, Dribbble: brand:dribbble #EA4C89,
    DeviantArt: brand:deviantart #05CC47, Tripadvisor: brand:tripadvisor #34E0A1, Airbnb: brand:airbnb #FF5A5F,
    Uber: brand:uber #000000, Foursquare: brand:foursquare #3333FF, Wikipedia: brand:wikipedia #000000,
    Patreon: brand:patreon #000000, Kickstarter: brand:kickstarter #05CE78`,
  },
  {
    section: 'Web Services',
    logos: `Google: brand:google #4285F4, Gmail: brand:gmail #EA4335, Google Drive: brand:googledrive #4285F4,
    Google Maps: brand:googlemaps #4285F4, Google Play: brand:googleplay #414141,
    App Store: brand:appstore #0D96F6, iCloud: brand:icloud #3693F3, Dropbox: brand:dropbox #0061FF,
    Box: brand:box #0061D5, Evernote: brand:evernote #00A82D, Notion: brand:notion #000000,
    Trello: brand:trello #0052CC, Jira: brand:jira #0052CC, Confluence: brand:confluence #172B4D,
    Figma: brand:figma #F24E1E, Sketch: brand:sketch #F7B500, Feedly: brand:feedly #2BB24C,
    MailChimp: brand:mailchimp #FFE01B, HubSpot: brand:hubspot #FF7A59, Zendesk: brand:zendesk #03363D,
    DuckDuckGo: brand:duckduckgo #DE5833, Baidu: brand:baidu #2932E1, Yahoo: yahoo #5F01D1,
    Salesforce: salesforce #00A1E0`,
  },
  {
    section: 'Payment and Shops',
    logos: `PayPal: brand:paypal #002991, Visa: brand:visa #1A1F71, MasterCard: brand:mastercard #EB001B,
    Stripe: brand:stripe #635BFF, Apple Pay: brand:applepay #000000, Google Pay: brand:googlepay #4285F4,
    Bitcoin: brand:bitcoin #F7931A, Ethereum: brand:ethereum #3C3C3D, eBay: brand:ebay #E53238,
    Etsy: brand:etsy #F16521, Shopify: brand:shopify #7AB55C, AliExpress: brand:aliexpress #FF4747`,
  },
  {
    section: 'Browsers and Systems',
    logos: `Google Chrome: brand:googlechrome #4285F4, Firefox: brand:firefox #FF7139, Safari: brand:safari #006CFF,
    Opera: brand:opera #FF1B2D, Microsoft Edge: microsoft-edge #0078D7, Vivaldi: brand:vivaldi #EF3939,
    Brave: brand:brave #FB542B, Tor Browser: brand:torbrowser #7D4698, Apple: brand:apple #000000,
    Android: brand:android #3DDC84, Linux: brand:linux #FCC624, Ubuntu: brand:ubuntu #E95420,
    Debian: brand:debian #A81D33, Fedora: brand:fedora #51A2DA, Windows: microsoft-windows #0078D4,
    Microsoft: microsoft #737373`,
  },
  {
    section: 'Development',
    logos: `GitHub: brand:github #181717, GitLab: brand:gitlab #FC6D26, Bitbucket: brand:bitbucket #0052CC,
    Git: brand:git #F03C2E, Stack Overflow: brand:stackoverflow #F58025, HTML5: brand:html5 #E34F26,
    CSS: brand:css #663399, JavaScript: brand:javascript #F7DF1E, TypeScript: brand:typescript #3178C6,
    React: brand:react #61DAFB, Angular: brand:angular #0F0F11, Vue.js: brand:vuedotjs #4FC08D,
    Svelte: brand:svelte #FF3E00, jQuery: brand:jquery #0769AD, Bootstrap: brand:bootstrap #7952B3,
    Tailwind CSS: brand:tailwindcss #06B6D4, Sass: brand:sass #CC6699, Node.js: brand:nodedotjs #5FA04E,
    npm: brand:npm #CB3837, Python: brand:python #3776AB, OpenJDK: brand:openjdk #000000,
    Kotlin: brand:kotlin #7F52FF, Swift: brand:swift #F05138, PHP: brand:php #777BB4, Ruby: brand:ruby #CC342D,
    Go: brand:go #00ADD8, Rust: brand:rust #000000, .NET: brand:dotnet #512BD4, C#: language-csharp #68217A,
    WordPress: brand:wordpress #21759B, Drupal: brand:drupal #0678BE, Joomla: brand:joomla #5091CD,
    GraphQL: brand:graphql #E10098, Visual Studio Code: microsoft-visual-studio-code #007ACC`,
  },
  {
    section: 'Infrastructure',
    logos: `Docker: brand:docker #2496ED, Kubernetes: brand:kubernetes #326CE5, NGINX: brand:nginx #009639,
    Apache: brand:apache #D22128, MySQL: brand:mysql #4479A1, PostgreSQL: brand:postgresql #4169E1,
    MongoDB: brand:mongodb #47A248, Redis: brand:redis #FF4438, Elasticsearch: brand:elasticsearch #005571,
    Apache Kafka: brand:apachekafka #231F20, RabbitMQ: brand:rabbitmq #FF6600, Jenkins: brand:jenkins #D24939,
    Ansible: brand:ansible #EE0000, Terraform: brand:terraform #844FBA, Grafana: brand:grafana #F46800,
    Prometheus: brand:prometheus #E6522C, Cloudflare: brand:cloudflare #F38020,
    Google Cloud: brand:googlecloud #4285F4, DigitalOcean: brand:digitalocean #0080FF,
    Vercel: brand:vercel #000000, Netlify: brand:netlify #00C7B7, Firebase: brand:firebase #DD2C00,
    AWS: aws #FF9900, Microsoft Azure: microsoft-azure #0078D4`,
  },
];

/** "C#" and "C" would have one name otherwise. */
const toName = (title: string): string => toStencilName(title.replace('#', ' sharp').replace(/^\./, 'dot'));

/**
 * Reads one section's string from left to right and keeps its order. Nothing is checked on the
 * way: an entry without the colon and space has no drawing, and reading its parts throws.
 */
export const readWebLogos = (logos: string): WebLogo[] =>
  logos.split(/,\s+/).map(entry => {
    // The space after the colon matters. "Figma: brand:figma #F24E1E" is split once, into "Figma"
    // and "brand:figma #F24E1E", since the colon of the prefix has no space behind it.
    const [title, drawing] = entry.split(': ');
    // A single space stands between icon and colour. With two, the colour would be an empty
    // string; with none, it would be undefined and end up as that word in the style.
    const [icon, colour] = drawing.split(' ');
    // "C#" passes through toName as "C sharp" and gets the name c_sharp, while its title keeps the
    // sign for display.
    return { title, name: toName(title), icon, colour };
  });
