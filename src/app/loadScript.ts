const loading = new Map<string, Promise<void>>();

/** Adds a script to the page, once. After a failure, the next call tries again. */
export function loadScript(url: string, attributes: Record<string, string> = {}): Promise<void> {
  const present = loading.get(url);
  if (present) return present;
  const script = document.createElement('script');
  script.src = url;
  for (const [name, value] of Object.entries(attributes)) script.setAttribute(name, value);
  const loaded = new Promise<void>((resolve, reject) => {
    script.addEventListener('load', () => resolve());
    script.addEventListener('error', () => {
      loading.delete(url);
      script.remove();
      reject(new Error(`Failed to load ${url}`));
    });
  });
  loading.set(url, loaded);
  document.head.append(script);
  return loaded;
}
