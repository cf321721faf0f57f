import '../start/startParameters';

/**
 * What a deployment says of a storage service, by the mode of the service: the ids under which the editor is registered
 * there and the address that signs users in. Secrets stay on that server.
 */
export function readServiceSettings<T extends Record<string, unknown>>(
  mode: string,
  defaults: T,
  required: readonly (keyof T)[] = [],
): T {
  const settings = { ...defaults, ...globalThis.CORVANE_CONFIG?.services?.[mode] };
  const missing = required.filter(name => !settings[name]);
  if (missing.length) throw new Error(`settings missing: ${missing.join(', ')}`);
  return settings;
}
