const ABSOLUTE = ['data:image', 'http://', 'file://', 'https://', '//'];

/** Makes the relative addresses of images absolute, so that they also hold in an exported file. */
export class qzUrlConverter {
  enabled = true;
  /** The folder of the page, with the slash at its end. */
  baseUrl = '';
  /** The scheme and the host of the page. */
  baseDomain = '';

  constructor() {
    this.updateBaseUrl();
  }

  updateBaseUrl(): void {
    const { protocol, host, pathname } = window.location;
    this.baseDomain = `${protocol}//${host}`;
    this.baseUrl = this.baseDomain + pathname.slice(0, pathname.lastIndexOf('/') + 1);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(enabled: boolean): void {
    this.enabled = enabled;
  }

  getBaseUrl(): string {
    return this.baseUrl;
  }

  setBaseUrl(baseUrl: string): void {
    this.baseUrl = baseUrl;
  }

  getBaseDomain(): string {
    return this.baseDomain;
  }

  setBaseDomain(baseDomain: string): void {
    this.baseDomain = baseDomain;
  }

  isRelativeUrl(url: unknown): url is string {
    return typeof url === 'string' && !ABSOLUTE.some(start => url.startsWith(start));
  }

  convert<T extends string | null | undefined>(url: T): T | string {
    if (!this.isEnabled() || !this.isRelativeUrl(url)) return url;
    return (url.startsWith('/') ? this.getBaseDomain() : this.getBaseUrl()) + url;
  }
}
